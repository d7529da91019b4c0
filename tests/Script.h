#pragma once

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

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
