#pragma once

#include <QList>
#include <QString>

struct XmlElement;

/// A configured device of a plant, as a document of dragged devices describes it.
class ImportedDevice
{
public:
    /// A configurator with its value, or a parameter of one.
    struct Entry
    {
        QString key;
        QString value;
        bool isParameter = false;
    };

    /// Reads the element OBJECT.
    explicit ImportedDevice(const XmlElement &object);

    QString description;
    int BUSLEVEL = 0;
    int I1 = 0;           ///< The interface's address: tens,
    int I2 = 0;           ///< and ones.
    QList<Entry> entries; ///< In their order.

    /// The value of a configurator; of several the last one, empty when there is none.
    QString value(QStringView key) const;
};
