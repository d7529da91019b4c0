#pragma once

#include <QPixmap>

/// Every skin package is encrypted with it. Part of the format; it protects nothing.
constexpr auto SkinPackagePassword = "QURNSKAV";

/// The skin packages below a user's data folder: those installed, by file name, and the default
/// one.
class SkinPackages
{
public:
    explicit SkinPackages(const QString &dataFolder);

    /// Unpacks the default skin, from which the others take what they lack, unless it lies there as
    /// it is in its package. For the start of the program, before the first activation.
    bool restoreDefault();
    QString DefaultSkinName() const;

    struct Package
    {
        QString title;
        QString name; ///< By which it is activated.
        QPixmap preview;
    };
    /// All that this program can use, the default skin first.
    QList<Package> installed() const;

    /// Makes a skin the one in use, or the default skin when that one is missing, damaged or too
    /// new; `skinName` then becomes the default's. When that fails too, the present skin stays.
    bool ActivateSkin(QString &skinName, bool &usedDefault);

    /// Why a skin was refused, for the log.
    QString reason() const { return m_reason; }

private:
    /// The title of the skin of the package, which now lies in the folder; nothing, and the folder
    /// as it was, when it is no skin for this program or can't be unpacked.
    std::optional<QString> bring(const QString &package, const QString &folder);
    bool unpack(const QString &package, const QString &folder);

    const QString m_dataFolder;
    const QString m_defaultFolder; ///< Of the default skin, unpacked.
    QString m_defaultName;         ///< Known since restoreDefault().
    QString m_reason;
    bool m_lacksRoom = false; ///< That was the reason.
};
