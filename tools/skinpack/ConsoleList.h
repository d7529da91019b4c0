#pragma once

#include <QHash>
#include <QSize>
#include <QStringList>
#include <QXmlStreamWriter>

/// Turns the lists of consoles, one control a line (see STYLE.md beside the skin), into elements of
/// the skin's description, and gathers the pictures that these name.
class ConsoleList
{
public:
    /// The drawings that a line may name.
    ConsoleList(QIODevice *description, const QStringList &drawings);

    /// An unknown word ends the program with its line.
    void add(const QString &file, const QString &text);

    /// Background of a window: a panel, on consoles with a dark strip for the title.
    struct Panel
    {
        QSize size;
        bool hasStrip = false;
    };
    /// A drawing in the size that its control has room for.
    struct Icon
    {
        QString drawing;
        int size = 0;
        QByteArray ink;
    };
    // By the names of their files, without the end.
    const QHash<QString, Panel> &panels() const { return m_panels; }
    const QHash<QString, Icon> &icons() const { return m_icons; }

private:
    void writeLine(const QStringList &words);
    void beginWindow(const QStringList &words);
    void endWindow();
    void writeControl(const QStringList &words);
    /// What all controls of a kind have in common, unless their lines say otherwise.
    void writeStyle(char16_t kind, const QStringList &words);
    /// What it draws is as high as the room.
    void writeWord(const QString &word, int room);
    bool writeGridWord(const QString &name, const QStringList &items);
    void writeLook(const QStringList &words);
    void writePicture(const QStringList &words);
    void writePointers(const QStringList &items);
    void writeValue(const QString &name, const QString &text);
    void write(const QString &name, int type, const QString &text);
    void write(const QString &name, int type, const QString &text, const QString &attribute,
        const QString &value);
    /// The name of the file with this drawing.
    QString icon(const QString &drawing, int size);
    QPair<int, int> pair(const QString &text, QChar between) const;
    int number(const QString &text) const;
    [[noreturn]] void fail(const QString &word) const;

    QXmlStreamWriter m_xml;
    QStringList m_drawings;
    /// Of each window its first line and the others, for windows that are like it.
    QHash<QString, QList<QStringList>> m_lines;
    QStringList m_window; ///< The elements around the controls; empty before the first window.
    bool m_hasStrip = false;
    bool m_isInStrip = false; ///< The control.
    QString m_place;          ///< File and line, for messages.
    QHash<QString, Panel> m_panels;
    QHash<QString, Icon> m_icons;
};
