/*
 * Gives consoles one view of two kinds of source: an object of its own, with number 0, and a
 * numbered source inside a matrix. The readers choose between both by number and use system
 * without a test, so callers must first check that the source has one.
 */
#include "consoles/sound/SoundSource.h"

#include "common/Formats.h"
#include "common/Language.h"

QList<SoundSource> SoundSource::of(const QList<Sorgente *> &systems)
{
    QList<SoundSource> sources;
    for (Sorgente *system : systems) {
        if (!system->isMatrix())
            sources.append({system});
        for (int number = 1; system->isMatrix() && number <= Sorgente::MaxSorgentiMM; ++number) {
            // Sources of a matrix that aren't enabled are left out, so the numbers in the list may
            // have gaps.
            if (system->GetMMSource(number)->Enabled)
                sources.append({system, number});
        }
    }
    return sources;
}

QString SoundSource::name() const
{
    return number > 0 ? inMatrix().Descri : system->Etichetta;
}

bool SoundSource::isRadio() const
{
    return (number > 0 ? inMatrix().TypeSource : system->TipoSorgente) == Sorgente::Radio;
}

const Tuner &SoundSource::tuner() const
{
    return number > 0 ? inMatrix().tuner : system->tuner();
}

QString SoundSource::frequency() const
{
    if (tuner().frequency <= 0)
        return {};
    const QString text = screenNumber(tuner().megahertz(), 2);
    // One leading zero is cut off: "098.50" becomes "98.50".
    return text.startsWith(u'0') ? text.sliced(1) : text;
}

QString SoundSource::band() const
{
    static const QList<int> texts{1576, 1578, 1579, 1580};
    const int first = number > 0 ? 1 : 0; // A matrix counts its bands from 1.
    // Band 1 of a matrix and band 0 of a single source both give the first text. A band outside
    // the list gives 0 and so an empty name.
    const int text = texts.value(tuner().band - first);
    return text == 0 ? QString() : GetLangString(text);
}

int SoundSource::memoryPages() const
{
    return 1 + (number > 0 ? inMatrix().NumRadioChannels : system->NumRadioChannels());
}
