#pragma once

#include <QSet>
#include <QStringList>

// The folders with the pictures of recordings, beside the clips that are made of them. They may lie
// on a network share, which others use too: all of this is work for a thread beside the main one.
namespace RecordingFolder {
/// Of clips and recordings, in small letters: clips of old end in ".AVI", and other systems don't
/// tell "Door" from "door".
QSet<QString> takenNames(const QString &clips);

struct Made
{
    QString path;
    QString reason; ///< Why there can be none.
};
/// For the next recording.
Made make(const QString &clips);
/// Enough for a recording and the clip that it becomes.
bool hasRoom(const QString &recording);
/// Removes the pictures when they are too few for a clip.
bool removeShort(const QString &recording);

QStringList allIn(const QString &clips);
struct Lost
{
    QString path; ///< Empty when nothing is left to recover.
    bool isInUse = false;
};
/// Makes a lost recording ready for its clip, unless somebody may still be recording it or making
/// the clip.
Lost takeOver(const QString &recording);
} // namespace RecordingFolder
