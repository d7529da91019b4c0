#pragma once

#include "common/XmlElement.h"
#include "skin/SkinValue.h"
#include "skin/WindowSkin.h"

#include <QHash>
#include <QList>

/// The description of a skin, "skin.xml". It is parsed once, and the values of each node are
/// gathered once, however many objects ask for them.
class SkinDescription
{
public:
    /// Without a readable document every node is empty.
    explicit SkinDescription(const QString &path);

    /// The values of the node that a key such as "//synoptic/actuator" selects, in document order.
    /// `program` chooses among elements for several programs.
    const QList<SkinValue> &values(const QString &key, const QString &program = {});

    /// The same node as a console or a pane sees it; nothing when the skin doesn't have it.
    const std::optional<WindowSkin> &window(const QString &key, const QString &program);

    QString name() const;
    /// Whether this program knows the format of the description.
    bool fits() const;

private:
    const XmlElement *node(const QString &key, const QString &program) const;

    std::optional<XmlElement> m_document;
    QHash<QString, QList<SkinValue>> m_values;
    QHash<QString, std::optional<WindowSkin>> m_windows;
};

/// Whether the file is a skin description that this program knows; `skinName` receives its name.
bool CheckSkinVersion(const QString &path, QString &skinName);
