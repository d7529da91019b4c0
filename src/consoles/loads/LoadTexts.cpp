#include "consoles/loads/LoadTexts.h"

#include "common/Formats.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Tariffs.h"

using namespace Qt::StringLiterals;

QString forcingTime(double steps)
{
    const int minutes = int(steps) * 10;
    const QString text = GetLangString(minutes < 60 ? 2310 : 2309);
    return QString(text)
        .replace("%1"_L1, QString::number(minutes / 60))
        .replace("%2"_L1, QString::number(minutes % 60));
}

QList<QStringList> consumptionTexts(const ElettroDLNK &load, const Tariff *tariff)
{
    const double price = tariff ? tariff->TariffValue : 1;
    const QString currency = tariff ? GetCurrencyCode(tariff->TariffCurrency) : QString();
    const QString power = tariff ? currency + "/h"_L1 : GetUnitLabel(1);
    const QString energy = tariff ? currency : GetUnitLabel(1) + u'h';
    const auto value = [price](double watts) {
        return watts < 0 ? u"??"_s : screenNumber(watts / 1000 * price, 2);
    };
    const auto since = [](const QDateTime &start) {
        return GetLangString(2308).arg(
            start.isValid() ? screenDate(start, u"dd/MM/yyyy HH:mm"_s) : u"??"_s);
    };
    const QString used = value(load.Energia());
    return {
        {GetLangString(2307), load.Energia() < 0 ? used : used + u' ' + power},
        {since(load.DateContatore1()), {}},
        {GetLangString(2305).arg(energy), value(load.EContatore1())},
        {since(load.DateContatore2()), {}},
        {GetLangString(2306).arg(energy), value(load.EContatore2())},
    };
}

QString countersDate(const ElettroDLNK &load)
{
    const QDateTime read = load.DateUpdContatori();
    return read.isValid() ? GetLangString(2417).arg(screenDate(read, u"dd MMM yyyy HH:mm"_s))
                          : QString();
}
