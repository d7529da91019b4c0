#pragma once

#include <QByteArray>
#include <QTemporaryDir>

/// A shell script that takes the place of an installed program while it lives. It runs in a folder
/// of its own, for what it notes there.
class StandIn
{
public:
    StandIn(const QString &program, const QByteArray &script);
    ~StandIn();
    Q_DISABLE_COPY_MOVE(StandIn)

    /// What the script has written into a file of that name.
    QByteArray note(const QString &name) const;

private:
    const QTemporaryDir m_folder;
    const QByteArray m_path = qgetenv("PATH");
};
