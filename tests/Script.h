#pragma once

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

/// Writes a program that a shell runs. Gives its path.
inline QString writeScript(const QTemporaryDir &folder, const QByteArray &lines)
{
    QFile script(folder.filePath(QStringLiteral("script")));
    EXPECT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\n" + lines);
    script.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return script.fileName();
}
