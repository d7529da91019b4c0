#pragma once

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

/// The last line of a program that goes on. It outlasts the test also on a busy machine, and holds
/// no output for which somebody would wait.
inline const QByteArray GoesOn = "exec sleep 20 >/dev/null 2>&1\n";

/// Writes a program that a shell runs. Gives its path.
inline QString writeScript(const QTemporaryDir &folder, const QByteArray &lines,
    const QString &name = QStringLiteral("script"))
{
    QFile script(folder.filePath(name));
    EXPECT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\n" + lines);
    script.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return script.fileName();
}
