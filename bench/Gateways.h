#pragma once

#include <QCoreApplication>
#include <QProcess>

/// Simulated gateways in a process of their own, so that they don't count.
class Gateways : public QProcess
{
public:
    /// A file with their devices.
    explicit Gateways(const QString &description)
    {
        setStandardOutputFile(nullDevice());
        start(QCoreApplication::applicationDirPath() + QStringLiteral("/gateway"),
            {QStringLiteral("--search"), QStringLiteral("0"), description});
        waitForStarted();
    }
    ~Gateways() override
    {
        write("quit\n");
        waitForFinished();
    }
};
