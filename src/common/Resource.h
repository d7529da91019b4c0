#pragma once

#include <QHash>
#include <QString>

#include <optional>

/// A language library: the numbered texts of one language. It is a table file that lies in the
/// folder "languages" beside the program.
class Resource
{
public:
    /// The library of that name, "Dravolinex_0301ENG"; nothing when it can't be read.
    static std::optional<Resource> load(const QString &name);
    /// The installed libraries whose names begin with the prefix, in name order.
    static QStringList installed(const QString &prefix);

    /// The text as the table holds it, "NOSTRING" without one.
    QString GetString(int id) const;
    bool contains(int id) const { return m_texts.contains(id); }
    /// Every text shows its number in front: "102-Attention".
    bool MakeLang = false;

    /// The language's name for itself.
    QString Language() const { return m_language; }
    QString Version() const;

private:
    void readLine(QStringView key, const QString &text);

    QHash<int, QString> m_texts;
    QString m_language;
    int m_version[3] = {};
};
