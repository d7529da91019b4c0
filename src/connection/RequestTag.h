#pragma once

#include <QString>

#include <optional>

/// Tells the questions of the request cycle apart, whose answers come in any order. As the tag of a
/// frame it reads "ILL,3,7".
struct RequestTag
{
    QString key;    ///< What is asked for: a system of the installation, "KO" or "MODEL".
    int number = 0; ///< From 1; each question has its own.
    int object = 0; ///< The object that it is asked for; 0 or less: none in particular.

    QString text() const;
    /// None for the tags of others.
    static std::optional<RequestTag> read(const QString &text);
};
