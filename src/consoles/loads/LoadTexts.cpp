#include "consoles/loads/LoadTexts.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "consoles/energy/Measure.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"

using namespace Qt::StringLiterals;

QString loadName(const ElettroDLNK &load)
{
    const QString name = load.Etichetta.isEmpty() ? GetLangString(106) : load.Etichetta;
    return QString::number(load.ADDCarico()) + " - "_L1 + name;
}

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
    const Measure measure(Contaimpulsi::Energy, 1, tariff);
    const auto since = [](const QDateTime &start) {
        return GetLangString(2308).arg(
            start.isValid() ? screenDate(start, u"dd/MM/yyyy HH:mm"_s) : u"??"_s);
    };
    const QString used = measure.text(load.Energia());
    return {
        {GetLangString(2307), load.Energia() < 0 ? used : used + u' ' + measure.rate()},
        {since(load.DateContatore1()), {}},
        {GetLangString(2305).arg(measure.quantity()), measure.text(load.EContatore1())},
        {since(load.DateContatore2()), {}},
        {GetLangString(2306).arg(measure.quantity()), measure.text(load.EContatore2())},
    };
}

QString countersDate(const ElettroDLNK &load)
{
    const QDateTime read = load.DateUpdContatori();
    return read.isValid() ? GetLangString(2417).arg(screenDate(read, u"dd MMM yyyy HH:mm"_s))
                          : QString();
}
