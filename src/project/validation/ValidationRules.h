#pragma once

#include "objects/ValueLists.h"
#include "project/validation/ValidationIssue.h"

#include <span>

class GatewayRecord;
class Project;

// What the check of a project compares, as tables. Kinds are named by their arrays, several with
// blanks between; texts by their numbers.

/// What stands behind a finding: a text, a label, then what the object has.
struct IssueDetail
{
    int text = 0;
    const char *label = "";
    /// The properties shown, with blanks between. They fill the gaps "%1", "%2" of the text.
    const char *properties = "";
    const ValueList *values = nullptr; ///< What their numbers mean.
    int emptyText = 0;                 ///< Stands alone when the object has nothing to show.

    QString of(const DeviceObject &device) const;
};

/// A property that the clones of a master share with it.
struct CloneRule
{
    const char *kinds;
    const char *property;
    int text;
    ValidationIssue::Severity severity;
    IssueDetail detail;
    /// Whether the difference counts; null: always.
    bool (*counts)(const DeviceObject &clone, const DeviceObject &master) = nullptr;
};

/// An object in its turn.
struct CheckedObject
{
    DeviceObject &device;
    GatewayRecord *gateway; ///< Null when its first object has another password.
    const Project &project;
};

/// A fault of one object: in itself, or with what others have taken on its gateway.
struct ObjectRule
{
    /// Objects are gone through twice: first by their gateways, then with their clones.
    enum Turn { BeforeGateway, AtGateway, WithClones };

    const char *kinds;
    Turn turn;
    bool (*isBroken)(const CheckedObject &object);
    int text;
    IssueDetail detail = {};
    ValidationIssue::Severity severity = ValidationIssue::Error;
    /// The other objects of the kind on this sheet wait until the fault is mended.
    bool endsKind = false;
};

/// Two kinds that can't share a place on the bus.
struct ClashRule
{
    const char *kinds;
    const char *holder; ///< The kind that was there first.
    int text;
};

/// A kind in its turn, and what the findings call it there.
struct CheckedKind
{
    const char *kind;
    int type;
    int action = 0; ///< Told to the user while it lasts; 0: as before.
};

namespace ValidationRules {
std::span<const CloneRule> forClones();
std::span<const ObjectRule> forObjects();
std::span<const ClashRule> forPlaces();

// The order decides who is blamed for a contradiction: who comes later.
std::span<const CheckedKind> kindsOnAllSheets(); ///< First these, each on all sheets, …
std::span<const CheckedKind> kindsBySheet();     ///< … then these, sheet by sheet, …
std::span<const CheckedKind> kindsWithClones();  ///< … then all anew, sheet by sheet.
} // namespace ValidationRules
