#pragma once

#include "objects/DocumentRow.h"

#include <QHash>
#include <QString>

#include <functional>
#include <vector>

struct ObjectKind;
class QMetaObject;
class QObject;

/// The document rows of a class with the properties that they name, looked up once for all its
/// objects. They write an object into a document and read it back.
class BoundRows
{
public:
    /// Turns the name of a picture in the document into its path, or back.
    using PictureNames = std::function<QString(const QString &)>;

    BoundRows(const QMetaObject &type, DocumentRows rows);
    /// Of a kind that has a class, with the rows that old files may have for every kind.
    static const BoundRows &of(const ObjectKind &kind);

    void write(const QObject &object, DocumentLines &lines, const PictureNames &names) const;

    /// Selectors come first, then all others in the order of the document.
    void read(QObject &object, const DocumentElement &element, const PictureNames &paths) const;
    void readOne(QObject &object, const DocumentElement &element, const PictureNames &paths) const;

private:
    struct Row : DocumentRow
    {
        QString path;   ///< The property's name.
        int index = -1; ///< Of the property; -1 for a member of a member.
        int type = 0;
        int next = -1; ///< Another row of the same element.
    };

    static std::vector<Row> bind(const QMetaObject &type, DocumentRows rows);
    int find(QStringView element, size_t expected) const;

    void writeRow(const QObject &object, const Row &row, DocumentLines &lines,
        const PictureNames &names) const;
    void readRow(QObject &object, const Row &row, const DocumentElement &element,
        const PictureNames &paths) const;

    std::vector<Row> m_rows;
    QHash<QString, int> m_byName; ///< In small letters.
    bool m_hasSelectors = false;
};
