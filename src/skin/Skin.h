#pragma once

#include "skin/SkinDescription.h"

#include <QGuiApplication>
#include <QPixmap>

/// The skin in use: its description and its pictures, each read once and shared by all that show
/// them. What it lacks comes from the default skin.
class Skin
{
public:
    static Skin &active();

    /// The folders of the unpacked skins. Forgets what was read, so call it after each activation.
    void read(const QString &folder, const QString &defaultFolder);
    /// The same ones, in which somebody works on a skin.
    void readAgain() { read(m_folder, m_defaultFolder); }
    void forget();

    /// A node that the skin doesn't have is the default skin's, and so is an item of the banner.
    QList<SkinValue> values(const QString &key, const QString &program);
    /// A window that the skin doesn't have is the default skin's; one that neither has is empty.
    WindowSkin window(const QString &key);
    /// For screens with smaller pixels in double size, "NAME@2x.gif", if the skin has it so.
    QPixmap picture(const QString &fileName, double pixelRatio = qGuiApp->devicePixelRatio());

private:
    SkinDescription &defaultSkin();
    /// A window may count on pictures that only an earlier default skin had. Nobody could operate
    /// it without them.
    bool isWhole(const WindowSkin &window) const;
    QPixmap read(const QString &path) const;

    std::shared_ptr<SkinDescription> m_description;
    std::shared_ptr<SkinDescription> m_default; ///< Read when it is needed.
    QString m_folder;
    QString m_defaultFolder;
    /// Paths by name in small letters. Nothing else can be opened.
    QHash<QString, QString> m_files;
    QHash<QString, QPixmap> m_pictures;
    bool m_isDouble = false; ///< How they were read.
};
