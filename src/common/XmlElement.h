#pragma once

#include <QString>

#include <optional>
#include <vector>

/// A small XML document as a tree, for files that follow the rules of XML: skins, lists of models.
/// Documents without entities of their own, of bounded size and depth; anything else isn't read.
struct XmlElement
{
    static constexpr qint64 LargestDocument = 16 * 1024 * 1024;

    struct Attribute
    {
        QString name;
        QString value;
    };

    /// The document element of the file; an `error` tells what is wrong with it.
    static std::optional<XmlElement> load(const QString &path, QString *error = nullptr);
    static std::optional<XmlElement> parse(const QByteArray &document, QString *error = nullptr);

    bool is(QStringView wanted) const { return name.compare(wanted, Qt::CaseInsensitive) == 0; }
    /// "NAME*" stands for every name that begins so.
    bool matches(QLatin1StringView pattern) const;
    /// The first attribute of that name in any letter case.
    std::optional<QString> attribute(QStringView wanted) const;

    QString name;
    std::vector<Attribute> attributes;
    QString text; ///< Its own text, without blanks around it.
    std::vector<XmlElement> children;
};
