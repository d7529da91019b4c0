#include "common/Cipher.h"

#include <QFile>

#include <cstdio>

using namespace Qt::StringLiterals;

// Enciphers and deciphers the system's files: cifra [-l] E|D KEY <input >output
// With -l each line stands by itself, and an empty one stays empty.

namespace {

int fail(const char *reason)
{
    std::fprintf(stderr, "cifra: %s\n", reason);
    return 1;
}

std::optional<QString> translated(const QString &text, const QString &key, const QString &mode)
{
    // Enciphered files may be broken into lines.
    return CifraStringa(mode == u"D" ? text.simplified().remove(u' ') : text, key, mode);
}

std::optional<QString> translatedLines(const QString &text, const QString &key, const QString &mode)
{
    QStringList lines = text.split(u'\n');
    for (QString &line : lines) {
        if (line.endsWith(u'\r'))
            line.chop(1);
        const auto result = translated(line, key, mode);
        if (!result)
            return {};
        line = *result;
    }
    return lines.join(u'\n');
}

} // namespace

int main(int argc, char **argv)
{
    QStringList arguments;
    for (int i = 1; i < argc; ++i)
        arguments.append(QString::fromLocal8Bit(argv[i]));
    const bool byLine = arguments.removeAll(u"-l"_s) > 0;
    if (arguments.size() != 2)
        return fail("use: cifra [-l] E|D KEY <input >output");

    QFile input;
    QFile output;
    if (!input.open(stdin, QFile::ReadOnly) || !output.open(stdout, QFile::WriteOnly))
        return fail("no input or output");
    const QByteArray bytes = input.readAll();
    const QString text = QString::fromUtf8(bytes);
    if (text.toUtf8() != bytes)
        return fail("the input is not UTF-8");

    const auto result =
        (byLine ? translatedLines : translated)(text, arguments.at(1), arguments.at(0));
    if (!result)
        return fail("the input, the key or the mode is wrong");
    const QByteArray translation = result->toUtf8();
    return output.write(translation) == translation.size() && output.flush() ? 0
                                                                             : fail("cannot write");
}
