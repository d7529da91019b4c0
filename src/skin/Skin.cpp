#include "skin/Skin.h"

#include "common/AppConfig.h"
#include "common/Folders.h"
#include "toolkit/PictureFile.h"

#include <QDir>

using namespace Qt::StringLiterals;

Skin &Skin::active()
{
    static Skin skin;
    return skin;
}

void Skin::forget()
{
    m_description.reset();
    m_default.reset();
    m_files.clear();
    m_pictures.clear();
}

void Skin::read(const QString &folder, const QString &defaultFolder)
{
    forget();
    for (const QString &each : {defaultFolder, folder}) {
        for (const QFileInfo &file : QDir(each).entryInfoList(QDir::Files))
            m_files.insert(file.fileName().toLower(), file.filePath());
    }
    m_description = std::make_shared<SkinDescription>(m_files.value(u"skin.xml"_s));
    m_folder = folder;
    m_defaultFolder = defaultFolder;
    if (m_files.value(u"skin.xml"_s) == defaultFolder + "/skin.xml"_L1)
        m_default = m_description; // It is large, and the start waits for it.
}

QList<SkinValue> Skin::values(const QString &key, const QString &program)
{
    if (!m_description)
        return {};
    const QList<SkinValue> &own = m_description->values(key, program);
    QList<SkinValue> values = own;
    for (const SkinValue &value : defaultSkin().values(key, program)) {
        if (std::ranges::find(own, value.objectId, &SkinValue::objectId) != own.end())
            continue;
        values.append(value);
        values.last().isOwn = false;
    }
    return values;
}

WindowSkin Skin::window(const QString &key)
{
    if (!m_description)
        return {};
    const std::optional<WindowSkin> &own = m_description->window(key, APPConfig.Target);
    if (own && isWhole(*own))
        return *own;
    return defaultSkin().window(key, APPConfig.Target).value_or(own.value_or(WindowSkin()));
}

bool Skin::isWhole(const WindowSkin &window) const
{
    const auto place = [this](const QString &picture) { return m_files.value(picture.toLower()); };
    const QString ground = place(window.picture);
    if (!ground.startsWith(m_defaultFolder + u'/'))
        return !ground.isEmpty();
    const auto isThere = [&](const WindowSkin::Value &value) {
        return SkinType(value.type) != SkinType::Picture || !place(value.text).isEmpty();
    };
    return std::ranges::all_of(window.controls,
        [&](const auto &control) { return std::ranges::all_of(control.values, isThere); });
}

SkinDescription &Skin::defaultSkin()
{
    if (!m_default)
        m_default = std::make_shared<SkinDescription>(m_defaultFolder + "/skin.xml"_L1);
    return *m_default;
}

QPixmap Skin::picture(const QString &fileName, double pixelRatio)
{
    const bool isDouble = pixelRatio > 1;
    if (std::exchange(m_isDouble, isDouble) != isDouble)
        m_pictures.clear();
    const QString name = fileName.toLower();
    const auto known = m_pictures.constFind(name);
    if (known != m_pictures.cend())
        return *known;
    QPixmap picture = read(m_files.value(name));
    if (picture.isNull()) // The skin's own one may be none.
        picture = read(FindFile(m_defaultFolder, fileName));
    return *m_pictures.insert(name, picture);
}

QPixmap Skin::read(const QString &path) const
{
    if (m_isDouble) {
        // From the same folder: that of the default skin may show something else.
        const QFileInfo file(path);
        QPixmap sharp =
            ReadPicture(FindFile(file.path(), file.completeBaseName() + "@2x."_L1 + file.suffix()));
        if (!sharp.isNull()) {
            sharp.setDevicePixelRatio(2);
            return sharp;
        }
    }
    return ReadPicture(path);
}
