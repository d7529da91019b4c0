#pragma once

#include <QAbstractItemModel>

/// The rows of a PropertyGrid, in categories. Each has a key, a caption and a value. Who shows them
/// makes them from its data, as a whole, and makes them again when the data has changed.
class PropertyModel : public QAbstractItemModel
{
    Q_OBJECT

public:
    /// How the user changes the value.
    enum class Editor {
        None,
        Number, ///< Whole numbers.
        Text,
        List,
        Colour, ///< As stored, see toColour().
        Font,
        Button, ///< A window of its own; the value is the text beside the button.
    };

    struct Choice
    {
        QString caption;
        QVariant value;
        bool selectable = true;

        bool operator==(const Choice &) const = default;
    };

    struct Row
    {
        QString key;
        QString caption;
        Editor editor = Editor::None;
        QVariant value = {}; ///< Invalid: the cell is empty, and any value is another.
        QList<Choice> choices = {};
        int least = 0;
        int greatest = std::numeric_limits<int>::max(); ///< The length of a text.
        int step = 1;            ///< Of a number's arrows; any other number can be typed.
        QString characters = {}; ///< Those that a text may have, such as "0-9A-Z"; empty: all.
        bool enabled = true;
        bool masked = false;
        int indent = 0; ///< In pixels.

        /// It is changed in a window of its own, not in its cell.
        bool hasWindow() const { return editor >= Editor::Colour; }
        bool operator==(const Row &) const = default;
    };

    struct Category
    {
        QString caption;
        QList<Row> rows;

        bool operator==(const Category &) const = default;
    };

    using QAbstractItemModel::QAbstractItemModel;

    /// Takes the place of what is shown. Views only learn of the differences.
    void setRows(const QList<Category> &categories);
    const QList<Category> &categories() const { return m_categories; }
    /// The row at the index, or null for a category.
    const Row *row(const QModelIndex &index) const;
    const Row *row(const QString &key) const { return row(indexOf(key)); }
    /// The cell with the value.
    QModelIndex indexOf(const QString &key) const;
    QVariant value(const QString &key) const;

    /// Keeps the user from changing anything, while all can be read.
    void setReadOnly(bool readOnly);

    QModelIndex index(int row, int column, const QModelIndex &parent = {}) const override;
    QModelIndex parent(const QModelIndex &index) const override;
    int rowCount(const QModelIndex &parent = {}) const override;
    int columnCount(const QModelIndex & = {}) const override { return 2; }
    Qt::ItemFlags flags(const QModelIndex &index) const override;
    QVariant data(const QModelIndex &index, int role = Qt::DisplayRole) const override;
    /// Takes a value that is new and that the row allows, and tells of it with edited().
    bool setData(const QModelIndex &index, const QVariant &value, int role = Qt::EditRole) override;

signals:
    void edited(const QString &key, const QVariant &value);

private:
    void setRows(int category, const QList<Row> &rows);

    QList<Category> m_categories;
    bool m_readOnly = false;
};
