#include "Console.h"

#include "simulator/SearchResponder.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QFile>

using namespace Qt::StringLiterals;

namespace {

int fail(const QString &message)
{
    QTextStream(stderr) << message << Qt::endl;
    return 1;
}

/// Switches every gateway on; gives what went wrong, or nothing.
QString start(const SimulatedInstallation &installation, int activity, SearchResponder &responder)
{
    for (const auto &gateway : installation.gateways()) {
        if (!gateway->listen())
            return u"%1:%2 is taken"_s.arg(gateway->address().toString()).arg(gateway->port());
        gateway->setActivity(activity);
        if (gateway->systemAddress() > 0)
            responder.gateways.append({gateway->systemAddress(), gateway->address()});
    }
    return {};
}

} // namespace

/// Simulated gateways, to try the program without an installation.
int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QCommandLineOption activity(u"activity"_s,
        u"Changes a second that happen by themselves on each gateway."_s, u"N"_s, u"0"_s);
    const QCommandLineOption search(u"search"_s,
        u"Port on which searches for system addresses are answered."_s, u"port"_s,
        QString::number(SearchMessage::DefaultPort));
    QCommandLineParser parser;
    parser.setApplicationDescription(u"Simulated gateways on this computer.\n\n"_s + Console::Help);
    parser.addHelpOption();
    parser.addOptions({activity, search});
    parser.addPositionalArgument(u"file"_s, u"The gateways and their devices."_s);
    parser.process(application);
    if (parser.positionalArguments().size() != 1)
        parser.showHelp(1);

    QFile file(parser.positionalArguments().first());
    if (!file.open(QIODevice::ReadOnly))
        return fail(file.fileName() + ": "_L1 + file.errorString());
    SimulatedInstallation installation;
    if (const QString error = installation.read(QString::fromUtf8(file.readAll()));
        !error.isEmpty())
        return fail(file.fileName() + ", "_L1 + error);

    SearchResponder responder;
    if (const QString error = start(installation, parser.value(activity).toInt(), responder);
        !error.isEmpty())
        return fail(error);
    if (!responder.gateways.isEmpty()
        && !responder.listen(QHostAddress::LocalHost, parser.value(search).toUShort()))
        return fail(u"the port for searches is taken"_s);

    const Console console(installation);
    return application.exec();
}
