/*
 * Looks for contradictions between sound sources whose gateways have the same place.
 * CheckSoundSystems() groups the sources by that place and has compare() look at them in pairs,
 * which asks sourceDifference() and roomDifference() for the details of two matrices. Both stop at
 * the first difference, so a pair yields at most one finding for the sources and one for the
 * rooms.
 */
#include "project/validation/SoundSystemCheck.h"

#include "common/Language.h"
#include "objects/sound/Sorgente.h"
#include "project/RunDevices.h"

#include <QSet>

namespace {

constexpr int SoundSource = 1599; // Texts for the user.

QString numbered(int text, int number)
{
    return GetLangString(text).replace(QStringLiteral("%1"), QString::number(number));
}

/// What the first source that differs has different; empty when all are equal.
QString sourceDifference(const Sorgente &a, const Sorgente &b)
{
    for (int i = 1; i <= Sorgente::MaxSorgentiMM; ++i) {
        const MMSource &own = *a.GetMMSource(i);
        const MMSource &other = *b.GetMMSource(i);
        // The order of these tests decides what is told: a source that differs in Enabled isn't
        // also told of its description.
        if (own.Enabled != other.Enabled)
            return numbered(2027, i);
        if (own.Descri != other.Descri)
            return numbered(2028, i);
        if (own.TypeSource != other.TypeSource)
            return numbered(2029, i);
    }
    return {};
}

QString roomDifference(const Sorgente &a, const Sorgente &b)
{
    for (int i = 1; i <= Sorgente::MaxAmbientiMM; ++i) {
        if (a.GetMMAmbiente(i) != b.GetMMAmbiente(i))
            return numbered(2031, i);
    }
    return {};
}

QList<ValidationIssue> compare(const Sorgente &source, const Sorgente &other)
{
    QList<ValidationIssue> issues;
    const auto add = [&](int description, const QString &detail) {
        issues.append(ValidationIssue::about(source, SoundSource, description, detail, &other));
    };
    // Different system types end the comparison: the pair gets this one finding, with the type of
    // the first as its detail.
    if (source.SystemType() != other.SystemType()) {
        add(2023, GetLangString(source.isMatrix() ? 2024 : 2025));
    } else if (source.isMatrix()) {
        if (const QString difference = sourceDifference(source, other); !difference.isEmpty())
            add(2026, difference);
        if (const QString difference = roomDifference(source, other); !difference.isEmpty())
            add(2030, difference);
    } else if (source.Canale == other.Canale && source.TipoSorgente != other.TipoSorgente) {
        // Only sources on the same channel must be of one type; the detail names that of the
        // first.
        add(2032, GetLangString(source.TipoSorgente == Sorgente::Radio ? 2033 : 2034));
    }
    return issues;
}

/// Whether another matrix of the system has the same sources.
bool hasTwin(const Sorgente &source, const QList<const Sorgente *> &system)
{
    return std::ranges::any_of(system, [&](const Sorgente *other) {
        // The source itself must be left out, as it would equal itself.
        return other != &source && other->isMatrix() && sourceDifference(source, *other).isEmpty();
    });
}

} // namespace

bool HasEnabledSource(const Sorgente &matrix)
{
    for (int i = 1; i <= Sorgente::MaxSorgentiMM; ++i) {
        if (matrix.GetMMSource(i)->Enabled)
            return true;
    }
    return false;
}

QList<ValidationIssue> CheckSoundSystems(const RunDevices &devices, const Sorgente *edited)
{
    QList<const Sorgente *> sources;
    QHash<QString, QList<const Sorgente *>> systems;
    for (const DeviceObject *device : devices.all()) {
        if (const auto *source = qobject_cast<const Sorgente *>(device)) {
            sources.append(source);
            systems[source->ownGateway().place()].append(source);
        }
    }

    QList<ValidationIssue> issues;
    // A contradiction between two sources is told once, of the first.
    QSet<const Sorgente *> reported;
    // Sources are told apart by address, so an edited one must be the project's own object; a copy
    // would be compared with its original.
    for (const Sorgente *source : edited ? QList{edited} : sources) {
        const QList<const Sorgente *> &system = systems[source->ownGateway().place()];
        for (const Sorgente *other : system) {
            // Once a source has findings, later ones skip it: with A unlike B and C, A reports
            // both pairs, and B and C are only compared with each other.
            if (other == source || reported.contains(other))
                continue;
            const QList<ValidationIssue> found = compare(*source, *other);
            if (!found.isEmpty())
                reported.insert(source);
            issues += found;
        }
        // A twin has the same Enabled flags, so it has no enabled source either.
        if (source->isMatrix() && !HasEnabledSource(*source) && hasTwin(*source, system))
            issues.append(ValidationIssue::about(*source, SoundSource, 2035));
    }
    return issues;
}
