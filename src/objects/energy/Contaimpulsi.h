#pragma once

#include "objects/LabelledDevice.h"
#include "objects/energy/MeterHistory.h"
#include "objects/energy/MeterInterface.h"

/// The meters of one family behind a gateway: energy, gas, heat, water or hot water. They are
/// numbered from 1.
class Contaimpulsi : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int TariffFamilies MEMBER TariffFamilies NOTIFY edited)
    Q_PROPERTY(QString PictureUNKNOWN MEMBER PictureUnknow NOTIFY edited)

public:
    explicit Contaimpulsi(QObject *parent = nullptr);

    /// Values of the property TariffFamilies.
    enum Family { Energy = 1, Gas, Heat, Water, HotWater };
    int family() const { return TariffFamilies; }

    int GetInterfaceNumber() const { return int(m_meters.size()); }
    /// Null for a number that doesn't exist.
    const MeterInterface *GetInterface(int IdInterface) const;
    /// Adds a meter.
    void SetInterface(const MeterInterface &interface);
    void EraseInterface();
    QList<MeterInterface> interfaces() const;
    void setInterfaces(const QList<MeterInterface> &interfaces);

    enum View { DayView = 1, MonthView, YearView };
    /// Asks a meter for the day, the month, or the twelve months up to the month of the date.
    void RefreshData(int IndexInterface, int WhichView, const QDate &DateRef);
    /// Today has no values yet. They aren't asked for.
    void beginToday(int IndexInterface);
    /// Asks for the present value of what tells none by itself.
    void RefreshV_Ist_NoElett(int IndexInterface);
    /// Ends the present values that a request for today has started, and forgets them.
    void ResetAutoUpdate();

    // What has arrived; null for a meter that doesn't exist.
    const MeterHistory::Day *GetData_D(int IndexInterface) const;
    const MeterHistory::Month *GetData_M(int IndexInterface) const;
    const MeterHistory::Year *GetData_Y(int IndexInterface) const;

    /// Asks every meter.
    void GetDiagnostic() override;
    QString GetDiagnosticValue(int IndexInterface) const;

    QList<AddressPart> addressParts() const override;
    void renumberTariffs(const std::function<int(int)> &newNumber) override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void gatewayOnline() override;
    void forgetState(Loss reason) override;
    QString skinState(Look look) const override;

private:
    struct Meter
    {
        MeterInterface interface;
        MeterHistory history = {};
        QString DiagnosticValue = {};

        QString where() const { return u'5' + QString::number(interface.Address); }
    };
    const Meter *meter(int number) const;
    Meter *meter(int number);

    /// "*#18*where*dimension##".
    static QString question(const Meter &meter, const QString &dimension);
    void askFor(const Meter &meter, const QString &dimension);
    /// Sends "*18*what*where##", by which meters are asked for series.
    void askForSeries(const Meter &meter, int what, const QString &period);
    void askForMonth(const Meter &meter, const QDate &date);
    void refreshDay(Meter &meter, const QDate &date);
    void refreshMonth(Meter &meter, const QDate &date);
    void refreshYear(Meter &meter, const QDate &date);

    int TariffFamilies = Energy;

    std::vector<Meter> m_meters;
};
