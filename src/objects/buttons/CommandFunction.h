#pragma once

#include <QList>
#include <QString>

/// What a stored command is for: lights, shutters, scenarios and so on. The command editor has a
/// tab for each, and property lists name it.
struct CommandFunction
{
    QLatin1StringView key;
    int caption; ///< The text of its tab.
    int name;    ///< The text in property lists.
    QList<QLatin1StringView> who;
    bool isForHomes = false; ///< The edition for buildings leaves it out.
    int kinds = 1372;        ///< What the tab calls its kinds of buttons.

    /// In the order of the tabs. The last one takes every command, as text.
    static const QList<CommandFunction> &all();
    static const CommandFunction *find(QStringView key);
    /// Air conditioners share the frames of scenarios; the parameter tells them apart.
    static const CommandFunction &of(const QString &command, int Param1);

    bool isOffered() const;
};
