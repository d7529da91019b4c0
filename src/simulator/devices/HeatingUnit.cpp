#include "simulator/DeviceKind.h"

#include <QMap>

using namespace Qt::StringLiterals;

namespace {

/// The unit that regulates the zones: "heating", or with a number one of several for 4 zones each,
/// "heating 12".
class HeatingUnit : public Device
{
public:
    explicit HeatingUnit(DeviceSettings &settings)
        : m_where(settings.address().isEmpty() ? u"#0"_s : "#0#"_L1 + settings.address()),
          m_diagnosticWhere(settings.address().isEmpty() ? m_where : settings.address())
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1004") {
            if (request.where() != m_diagnosticWhere)
                return {};
            return {diagnosis(request, m_diagnosticWhere, "0041", "0000")};
        }
        if (request.where() != m_where)
            return {};
        if (dimension.isEmpty())
            return {frame("4", 21, m_where), frame("4", m_operation, m_where)};
        if (const QString values = m_values.value(dimension); !values.isEmpty())
            return {frame("#4", m_where, dimension, values)};
        return {};
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_where)
            return;
        if (command.hasDimension())
            write(command);
        else
            obey(command);
    }

private:
    void write(const VelkFrame &command)
    {
        const QString dimension = command.dimension().mid(1).toString();
        if (dimension == u"14") {
            work("110#"_L1 + command.value(0).toString());
            return;
        }
        QStringList values;
        for (int index = 0; index < command.count() - 4; ++index)
            values.append(command.value(index).toString());
        m_values.insert(dimension, values.join(u'*'));
        report(frame("#4", m_where, dimension, m_values.value(dimension)));
    }

    void obey(const VelkFrame &command)
    {
        // What the unit reports otherwise than it was told.
        static const QMap<int, QString> reports = {{302, u"102"_s}, {303, u"103"_s}};
        const QString what = command.what().toString();
        const int code = command.whatPiece(0).toInt();
        if (code == 315) { // A day of holiday, then a program.
            m_program = command.whatPiece(1).toString();
            work("115#"_L1 + m_program);
        } else if (code >= 33000) { // So many days.
            m_program = command.whatPiece(1).toString();
            work(QString::number(code - 20000));
        } else if (code == 3000) {
            report(command.text());
            work(m_program);
        } else if (code == 3100) {
            work(m_program);
        } else if (code == 3200) {
            work(m_scenario);
        } else {
            if (code > 1000)
                (code / 100 % 10 == 1 ? m_program : m_scenario) = what;
            work(reports.value(code, what));
        }
    }

    void work(const QString &operation)
    {
        m_operation = operation;
        report(frame("4", m_operation, m_where));
    }

    const QString m_where;
    const QString m_diagnosticWhere;
    QString m_program = u"1101"_s;
    QString m_scenario = u"1201"_s;
    QString m_operation = m_program;
    /// End of the holiday (date 30, time 31), length of the manual mode (32).
    QMap<QString, QString> m_values = {
        {u"30"_s, u"01*01*2026"_s}, {u"31"_s, u"00*00"_s}, {u"32"_s, u"0*0"_s}};
};

const DeviceKind::Entry<HeatingUnit> entry("heating", {4});

} // namespace
