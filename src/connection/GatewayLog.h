#pragma once

#include <QStringListModel>

/// The activity log of the gateways: a file a day, and the latest lines for a window to show.
class GatewayLog : public QStringListModel
{
    Q_OBJECT

public:
    static constexpr int MaxLines = 300;

    bool isOn = true; ///< Off: neither file nor list takes a line.

    void add(const QString &line);
    void clear() { setStringList({}); }
};
