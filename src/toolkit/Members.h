#pragma once

#include <QVariant>

#include <optional>

class QObject;

// Members by name, in any letter case. Skins, project documents, the clipboard and the property
// windows reach properties and methods this way. Underneath are Qt's own properties and invokable
// methods; "Font.Bold" reaches a member of a member. A member with indexes, such as Cell, is a pair
// of methods: Cell(indexes...) and setCell(indexes..., value).

std::optional<QVariant> GetProp(
    const QObject *object, QStringView name, const QVariantList &indexes = {});

/// Converts the value to the member's type. What cannot be converted changes nothing and gives
/// false.
bool LetProp(
    QObject *object, QStringView name, const QVariant &value, const QVariantList &indexes = {});

/// Arguments that the call leaves out are 0 or empty.
std::optional<QVariant> CallMember(
    QObject *object, QStringView name, const QVariantList &arguments = {});
