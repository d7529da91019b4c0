#pragma once

#include <QMap>
#include <QString>

/// A line of the text that describes a simulated installation: a kind, an address and options, as
/// in "light 25 level=70 group=5". What comes after a "#" that begins a word is a remark.
class DeviceSettings
{
public:
    explicit DeviceSettings(const QString &line);

    const QString &kind() const { return m_kind; }
    const QString &address() const { return m_address; }

    /// Takes an option out. What is left over in the end was misspelt, see error().
    QString take(const QString &name, const QString &otherwise = {});
    int takeNumber(const QString &name, int otherwise);
    bool has(const QString &name) const { return m_options.contains(name); }

    /// What is wrong with the line, or nothing.
    QString error() const;

private:
    QString m_kind;
    QString m_address;
    QMap<QString, QString> m_options;
    QString m_error;
};
