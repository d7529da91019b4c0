#pragma once

#include "common/AppConfig.h"
#include "common/Folders.h"

#include <gmock/gmock.h>

#include <QTemporaryDir>

/// While it lives, the user has a home of his own with empty folders.
class OwnHome
{
public:
    OwnHome()
    {
        qputenv("HOME", home.path().toUtf8());
        APPConfig.WORKING_FOLDER = QStringLiteral("Work");
        APPConfig.DOCS_FOLDER = QStringLiteral("Docs");
        EXPECT_TRUE(SetUserDataFolder(QStringLiteral("Quorvane_0301")));
    }
    ~OwnHome()
    {
        qputenv("HOME", before);
        SetUserDataFolder(QStringLiteral("Quorvane_0301")); // Later tests need folders too.
        APPConfig = {};
    }
    Q_DISABLE_COPY_MOVE(OwnHome)

private:
    const QByteArray before = qgetenv("HOME");
    QTemporaryDir home;
};
