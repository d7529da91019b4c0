#pragma once

#include <QStringList>

class StopGo;

QString nameOf(const StopGo &breaker);

// What the console says of a breaker, in rows of texts under a first row of headings.

/// What each part of it does, and why it is open.
QList<QStringList> stateTexts(const StopGo &breaker);
QList<QStringList> counterTexts(const StopGo &breaker);
QList<QStringList> resistanceTexts(const StopGo &breaker);
/// When counters and resistances were asked for.
QString informationDate(const StopGo &breaker);
