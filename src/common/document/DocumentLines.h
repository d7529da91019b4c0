#pragma once

#include <QByteArray>
#include <QList>
#include <QStringView>

#include <utility>

/// Builds a project document line by line, in ISO-8859-1. Whatever the texts hold, it stays well
/// formed and reads back as it was.
class DocumentLines
{
public:
    using Attributes = QList<std::pair<QByteArray, QByteArray>>;

    /// `<name>` or `<name a="1" b="2">`. The values are escaped already.
    void open(QByteArrayView name, const Attributes &attributes = {});
    void close(QByteArrayView name);

    // `<name>value</name>`
    void text(QByteArrayView name, QStringView value);
    void hex(QByteArrayView name, QStringView value);
    void number(QByteArrayView name, int value, const Attributes &attributes = {});
    void decimal(QByteArrayView name, double value);
    /// The value is escaped already.
    void element(QByteArrayView name, QByteArrayView value, const Attributes &attributes = {});
    /// `<name a="1" b="2" ></name>`
    void attributes(QByteArrayView name, const Attributes &attributes);

    /// Lines that another writer has made.
    void append(const QByteArray &lines) { m_document += lines; }

    static QByteArray escaped(QStringView text);
    static QByteArray decimal(double value);

    const QByteArray &document() const { return m_document; }

private:
    void startTag(QByteArrayView name, const Attributes &attributes);

    QByteArray m_document;
};
