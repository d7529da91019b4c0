#include "editor/energy/frmCustomContaimpulsi.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/WindowPos.h"
#include "editor/MeterQuestion.h"
#include "editor/energy/EnergyTable.h"
#include "objects/ServerEntry.h"
#include "objects/ValueLists.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Project.h"
#include "toolkit/Numbers.h"
#include "toolkit/TabPages.h"

#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayRemoveLinked = 2395; // A text for the user.

namespace TariffColumn {
enum { ID, Description, Family, Value, Currency, Count };
}
namespace InterfaceColumn {
enum { Address, Description, Unit, MagnitudeType, TariffID, Count };
}

EnergyTable::Choices families()
{
    EnergyTable::Choices choices;
    for (int family = Contaimpulsi::Energy; family <= Contaimpulsi::HotWater; ++family)
        choices.append({ValueLists::text(ValueLists::MeterFamily, family), family});
    return choices;
}

EnergyTable::Choices currencies()
{
    EnergyTable::Choices choices;
    for (int number = 1; !GetCurrencyCode(number).isEmpty(); ++number)
        choices.append({GetCurrencyCode(number), number});
    return choices;
}

/// Codes of the units in which the family is measured; a new interface gets the first one.
QList<int> unitsOf(int family)
{
    switch (family) {
    case Contaimpulsi::Energy:
        return {1};
    case Contaimpulsi::Gas:
        return {10};
    case Contaimpulsi::Heat:
        return {19};
    default:
        return {2, 3, 4, 5, 6, 7, 8, 9};
    }
}

/// Whether an object is linked to such a tariff. With `change` the links are taken away.
bool isLinked(SheetObject &object, const std::function<bool(int ID)> &isGone, bool change)
{
    if (auto *const load = qobject_cast<ElettroDLNK *>(&object)) {
        const bool wasLinked = load->ActuatorVerBTariff > 0 && isGone(load->ActuatorVerBTariff);
        if (wasLinked && change)
            load->setProperty("ActuatorVerBTariff", 0);
        return wasLinked;
    }
    auto *const meter = qobject_cast<Contaimpulsi *>(&object);
    if (!meter)
        return false;
    QList<MeterInterface> interfaces = meter->interfaces();
    bool wasLinked = false;
    for (MeterInterface &interface : interfaces) {
        if (interface.TariffID > 0 && isGone(interface.TariffID)) {
            interface.TariffID = 0;
            wasLinked = true;
        }
    }
    if (change)
        meter->setInterfaces(interfaces);
    return wasLinked;
}

bool areLinked(const Project &project, const SheetObject *except,
    const std::function<bool(int ID)> &isGone, bool change)
{
    bool result = false;
    for (SheetObject *object : project.objects())
        result = (object != except && isLinked(*object, isGone, change)) || result;
    return result;
}

QVariantList rowOf(const Tariff &tariff)
{
    return {tariff.ID, tariff.Description, tariff.TariffFamilies, NumText(tariff.TariffValue),
        tariff.TariffCurrency};
}

QVariantList rowOf(const MeterInterface &interface)
{
    return {interface.Address, interface.Description, interface.Unit, interface.MagnitudeType,
        interface.TariffID};
}

QString gatewayOf(const Contaimpulsi &meter)
{
    return meter.gateways().first().identity();
}
} // namespace

frmCustomContaimpulsi::frmCustomContaimpulsi(Project &project, Contaimpulsi &meter, QWidget *owner)
    : frmCustomContaimpulsi(project, meter.property("TariffFamilies").toInt(), &meter, owner)
{
}

frmCustomContaimpulsi::frmCustomContaimpulsi(Project &project, int family, QWidget *owner)
    : frmCustomContaimpulsi(project, family, nullptr, owner)
{
}

frmCustomContaimpulsi::frmCustomContaimpulsi(
    Project &project, int family, Contaimpulsi *meter, QWidget *owner)
    : QDialog(owner), m_project(project), lcFamily(family), lcMeter(meter)
{
    setObjectName(u"frmCustomContaimpulsi"_s);
    const QString familyText =
        GetLangString(family == Contaimpulsi::HotWater ? 2161 : 2156 + family);
    setWindowTitle(
        family == 0 ? GetLangString(2312) : GetLangString(2175).replace("%1"_L1, familyText));

    auto *const layout = new QVBoxLayout(this);
    QWidget *const tariffs = makeTariffs();
    if (meter) {
        auto *const tabs = new TabPages;
        tabs->setObjectName(u"TabStrip1"_s);
        tabs->addTab(tariffs, GetLangString(2147));
        tabs->addTab(makeInterfaces(), GetLangString(2148));
        connect(tabs, &QTabWidget::currentChanged, this, &frmCustomContaimpulsi::offerTariffs);
        layout->addWidget(tabs);
    } else {
        layout->addWidget(tariffs);
    }
    layout->addWidget(new ConfirmButtons(*this, 929, 928));
    resize(
        WithinScreen(*this, {fontMetrics().averageCharWidth() * 130, fontMetrics().height() * 20}));
}

QWidget *frmCustomContaimpulsi::makeTariffs()
{
    using namespace TariffColumn;
    grdTariffe = new EnergyTable(u"grdTariffe"_s, 2151, Count);
    grdTariffe->hideColumn(ID);
    grdTariffe->setChoices(Family, families());
    grdTariffe->setChoices(Currency, currencies());
    grdTariffe->setNumbers(Value);
    grdTariffe->setReadOnly(
        lcFamily == 0 ? QSet<int>{Description, Family, Currency} : QSet<int>{Family});
    for (const Tariff &tariff : m_project.tariffs()) {
        if (lcFamily == 0 || tariff.TariffFamilies == lcFamily)
            grdTariffe->addRow(rowOf(tariff));
    }
    grdTariffe->setCurrentCell(0, lcFamily == 0 ? Value : Description);
    return lcFamily == 0 ? grdTariffe
                         : makePage(*grdTariffe, {}, &frmCustomContaimpulsi::addTariff,
                             &frmCustomContaimpulsi::removeTariff);
}

QWidget *frmCustomContaimpulsi::makeInterfaces()
{
    using namespace InterfaceColumn;
    grdInterface = new EnergyTable(u"grdInterface"_s, 2176, Count);
    EnergyTable::Choices units;
    for (const int unit : unitsOf(lcFamily))
        units.append({GetUnitLabel(unit), unit});
    grdInterface->setChoices(Unit, units);
    grdInterface->setChoices(MagnitudeType, {{GetLangString(2201), 1}, {GetLangString(2202), 2}});
    offerTariffs();
    for (const MeterInterface &interface : lcMeter->interfaces())
        grdInterface->addRow(rowOf(interface));
    return makePage(*grdInterface, u"Interface"_s, &frmCustomContaimpulsi::addInterface,
        &frmCustomContaimpulsi::removeInterface);
}

QWidget *frmCustomContaimpulsi::makePage(EnergyTable &table, const QString &suffix,
    void (frmCustomContaimpulsi::*add)(), void (frmCustomContaimpulsi::*remove)())
{
    auto *const page = new QWidget;
    auto *const layout = new QGridLayout(page);
    layout->addWidget(&table, 0, 0, 1, 3);
    layout->setColumnStretch(0, 1);
    const auto addButton = [&](int column, const QString &name, int text, auto slot) {
        auto *const button = new QPushButton(GetLangString(text));
        button->setObjectName(name + suffix);
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, slot);
        layout->addWidget(button, 1, column);
    };
    addButton(1, u"cmdAdd"_s, 2150, add);
    addButton(2, suffix.isEmpty() ? u"cmdDelete"_s : u"cmdDel"_s, 2162, remove);
    return page;
}

void frmCustomContaimpulsi::addTariff()
{
    // A number that the project still holds may be linked to from anywhere.
    const Tariffs shown = tariffs();
    int ID = 1;
    while (shown.Item(ID) || std::as_const(m_project).tariffs().Item(ID))
        ++ID;
    Tariff added;
    added.ID = ID;
    added.TariffFamilies = lcFamily;
    grdTariffe->addRow(rowOf(added));
    grdTariffe->setCurrentCell(grdTariffe->rowCount() - 1, TariffColumn::Description);
}

void frmCustomContaimpulsi::removeTariff()
{
    const int row = grdTariffe->currentRow();
    if (row < 0)
        return;
    const int ID = grdTariffe->value(row, TariffColumn::ID).toInt();
    const auto isRemoved = [ID](int other) { return other == ID; };
    if (areLinked(m_project, lcMeter, isRemoved, false) && !ask(GetLangString(MayRemoveLinked)))
        return;
    grdTariffe->removeRow(row);
    for (int i = 0; grdInterface && i < grdInterface->rowCount(); ++i) {
        if (grdInterface->value(i, InterfaceColumn::TariffID) == ID)
            grdInterface->setValue(i, InterfaceColumn::TariffID, 0);
    }
}

void frmCustomContaimpulsi::addInterface()
{
    grdInterface->addRow(rowOf({.Address = 1,
        .Description = GetLangString(2203),
        .Unit = unitsOf(lcFamily).first(),
        .MagnitudeType = 1}));
    grdInterface->setCurrentCell(grdInterface->rowCount() - 1, InterfaceColumn::Address);
}

void frmCustomContaimpulsi::removeInterface()
{
    grdInterface->removeRow(grdInterface->currentRow());
}

void frmCustomContaimpulsi::offerTariffs()
{
    EnergyTable::Choices choices{{GetLangString(2204), 0}};
    for (const Tariff &tariff : tariffs())
        choices.append({tariff.Description, tariff.ID});
    grdInterface->setChoices(InterfaceColumn::TariffID, choices);
}

Tariffs frmCustomContaimpulsi::tariffs() const
{
    using namespace TariffColumn;
    Tariffs result;
    for (int row = 0; row < grdTariffe->rowCount(); ++row) {
        Tariff tariff;
        tariff.ID = grdTariffe->value(row, ID).toInt();
        if (const Tariff *known = std::as_const(m_project).tariffs().Item(tariff.ID))
            tariff = *known;
        tariff.Description = grdTariffe->value(row, Description).toString();
        tariff.TariffFamilies = grdTariffe->value(row, Family).toInt();
        tariff.TariffCurrency = grdTariffe->value(row, Currency).toInt();
        tariff.TariffValue = LeadingNumber(grdTariffe->value(row, Value).toString());
        result.Add(tariff);
    }
    return result;
}

QList<MeterInterface> frmCustomContaimpulsi::interfaces() const
{
    using namespace InterfaceColumn;
    QList<MeterInterface> result;
    for (int row = 0; row < grdInterface->rowCount(); ++row) {
        result.append({grdInterface->value(row, Address).toInt(),
            grdInterface->value(row, Description).toString(),
            grdInterface->value(row, Unit).toInt(), grdInterface->value(row, MagnitudeType).toInt(),
            grdInterface->value(row, TariffID).toInt()});
    }
    return result;
}

frmCustomContaimpulsi::Refusal frmCustomContaimpulsi::refusal() const
{
    using namespace InterfaceColumn;
    QSet<int> foreign;
    for (const SheetObject *object : m_project.objects()) {
        const auto *const other = qobject_cast<const Contaimpulsi *>(object);
        if (!other || other->property("TariffFamilies") == lcFamily
            || gatewayOf(*other) != gatewayOf(*lcMeter))
            continue;
        for (const MeterInterface &interface : other->interfaces())
            foreign.insert(interface.Address);
    }
    QSet<int> used;
    int row = 0;
    for (const MeterInterface &interface : interfaces()) {
        if (interface.TariffID == 0)
            return {2205, row, TariffID};
        if (interface.Address < 1 || interface.Address > 255)
            return {2206, row, Address};
        if (used.contains(interface.Address))
            return {2207, row, Address};
        if (foreign.contains(interface.Address))
            return {2396, row, Address};
        used.insert(interface.Address);
        ++row;
    }
    return {};
}

void frmCustomContaimpulsi::accept()
{
    if (const Refusal refused = lcMeter ? refusal() : Refusal(); refused.text != 0) {
        tell(GetLangString(refused.text));
        findChild<QTabWidget *>()->setCurrentWidget(grdInterface->parentWidget());
        return grdInterface->enterCell(refused.row, refused.column);
    }

    Tariffs before;
    m_project.tariffs().CopyTo(before, lcFamily);
    if (before != tariffs()) {
        Tariffs all = m_project.tariffs();
        all.UnionTo(tariffs(), lcFamily);
        m_project.setTariffs(all);
        // In a run only the values change, and meters would forget what they have counted.
        if (lcFamily != 0)
            areLinked(
                m_project, lcMeter, [&all](int ID) { return !all.Item(ID); }, true);
    }
    if (lcMeter) {
        const QList<MeterInterface> old = lcMeter->interfaces();
        QList<MeterInterface> edited = interfaces();
        edited.removeIf([&old](const MeterInterface &each) { return old.contains(each); });
        lcMeter->setInterfaces(interfaces());
        SetMeterInterfaces(m_project, {lcMeter}, edited, askAboutMeters);
    }
    QDialog::accept();
}
