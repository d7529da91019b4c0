#pragma once

#include <QString>

#include <optional>
#include <utility>

/// An IP address: four numbers of up to three digits. Those above 255 pass, since stored projects
/// have them.
bool isAddress(const QString &text);
/// The text without zeros in front of the numbers of an address with which it begins, also as a web
/// page: Qt would take such numbers for octal ones. Whatever becomes an address passes here.
QString withoutZeros(QString text);
/// The address that somebody has typed, maybe with the comma that many keyboards have beside their
/// block of numbers.
QString typedAddress(const QString &text);

/// The address of a light point as frames carry it: "15" for area 1 and point 5, "0112" for 1
/// and 12.
QString BuildAddrAPL(int A, int PL);
/// Area and point of such an address.
std::optional<std::pair<int, int>> ReadAddrAPL(QStringView address);

/// The number that configurators show when they stand in a row: 0, 1 and 2 give 12. -1 when it is
/// none or too large.
int JoinDigits(std::initializer_list<int> configurators);
