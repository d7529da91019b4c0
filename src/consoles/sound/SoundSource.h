#pragma once

#include "objects/sound/Sorgente.h"

#include <QPointer>

/// A source as consoles show it: one that plays in the whole house, or one of those of a matrix.
/// Without a system it is none.
struct SoundSource
{
    QPointer<Sorgente> system;
    int number = 0; ///< In the matrix; 0 for a source with an object of its own.

    /// The sources of one gateway, by their masters.
    static QList<SoundSource> of(const QList<Sorgente *> &systems);

    explicit operator bool() const { return !system.isNull(); }
    bool operator==(const SoundSource &) const = default;

    QString name() const;
    bool isRadio() const;
    const Tuner &tuner() const;
    /// "98.50", or nothing while it isn't known.
    QString frequency() const;
    QString band() const;
    int memoryPages() const;
    /// The rooms in which it plays, bit 0 for room 1.
    int rooms() const { return number > 0 ? inMatrix().RoomMask : 0; }

private:
    const MMSource &inMatrix() const { return *system->GetMMSource(number); }
};
