#include "editor/LabelTables.h"

#include "common/Language.h"
#include "editor/frmPRPPage.h"
#include "objects/climate/CentraleT.h"
#include "objects/sound/Sorgente.h"

using namespace Qt::StringLiterals;
using Row = PropertyModel::Row;
using Category = PropertyModel::Category;

namespace {
constexpr int GapInSources = 2021; // Texts for the user.
constexpr int NoSource = 2022;

QString numbered(int text, int number)
{
    return GetLangString(text).replace("%1"_L1, QString::number(number));
}

/// What all of them have, or an invalid value for an empty cell. Left alone, it changes nobody.
template<typename Object> QVariant shared(const QList<Object *> &objects, const auto &valueOf)
{
    const QVariant first = valueOf(*objects.first());
    const bool isShared = std::ranges::all_of(
        objects, [&](const Object *object) { return valueOf(*object) == first; });
    return isShared ? first : QVariant();
}

Row textRow(const QString &key, const QString &caption, const QVariant &value, int length)
{
    return {key, caption, PropertyModel::Editor::Text, value, {}, 0, length};
}

QString labelKey(int type, int number)
{
    return u"%1_%2"_s.arg(type).arg(number);
}

bool isProgram(int type)
{
    return type <= ProgramLabels::CoolingPrograms;
}

/// A unit for four zones has no scenarios.
QList<CentraleT *> unitsWith(int type, QList<CentraleT *> units)
{
    units.removeIf([type](const CentraleT *unit) {
        return !isProgram(type) && unit->TermoType() != CentraleT::For99Zones;
    });
    return units;
}

Category labelRows(const QList<CentraleT *> &units, int type)
{
    Category rows{GetLangString(isProgram(type) ? 2060 : 2061), {}};
    for (int number = 1; number <= ProgramLabels::count(type); ++number) {
        const QVariant label = shared(units, [type, number](const CentraleT &unit) {
            QString text;
            unit.GetPRGLabels(type, number, text);
            return text;
        });
        const QString caption = numbered(isProgram(type) ? 2056 : 2057, number);
        rows.rows.append(textRow(labelKey(type, number), caption, label, 22));
    }
    return rows;
}

QString sourceKey(int number, const char *what)
{
    return u"SOURCE_%1_%2"_s.arg(number).arg(QLatin1StringView(what));
}

QString roomKey(int number)
{
    return u"AMBIENTE_%1"_s.arg(number);
}

QList<Category> sourceRows(const QList<Sorgente *> &systems)
{
    using enum PropertyModel::Editor;
    QList<Category> rows;
    for (int number = 1; number <= Sorgente::MaxSorgentiMM; ++number) {
        const auto value = [&systems, number](auto member) {
            return shared(systems, [number, member](const Sorgente &system) {
                return (*system.GetMMSource(number)).*member;
            });
        };
        rows.append({numbered(2004, number),
            {{sourceKey(number, "ENABLED"), GetLangString(2013), List, value(&MMSource::Enabled),
                 {{GetLangString(2014), false}, {GetLangString(2015), true}}},
                textRow(
                    sourceKey(number, "DESCRI"), GetLangString(2016), value(&MMSource::Descri), 30),
                {sourceKey(number, "TYPE"), GetLangString(2017), List, value(&MMSource::TypeSource),
                    {{GetLangString(2018), 2}, {GetLangString(2019), 1}}}}});
    }
    return rows;
}

QList<Category> roomRows(const QList<Sorgente *> &systems)
{
    Category rows{GetLangString(2020), {}};
    for (int number = 1; number <= Sorgente::MaxAmbientiMM; ++number) {
        const QVariant room = shared(systems, [number](const Sorgente &system) {
            return system.GetMMAmbiente(number).value_or(QString());
        });
        rows.rows.append(textRow(roomKey(number), numbered(2005, number), room, 30));
    }
    return {rows};
}

/// Sources are numbered from the first one on without a gap.
int checkSources(const frmPRPPage &page)
{
    bool isOver = false;
    for (int number = 1; number <= Sorgente::MaxSorgentiMM; ++number) {
        const bool isEnabled = page.value(sourceKey(number, "ENABLED")).toBool();
        if (isEnabled && isOver)
            return GapInSources;
        isOver = isOver || !isEnabled;
    }
    return page.value(sourceKey(1, "ENABLED")).toBool() ? 0 : NoSource;
}
} // namespace

bool editProgramLabels(const QList<CentraleT *> &units, QWidget *owner)
{
    using enum ProgramLabels::Type;
    constexpr ProgramLabels::Type types[] = {
        HeatingPrograms, CoolingPrograms, HeatingScenarios, CoolingScenarios};
    QList<frmPRPPage::Page> pages{{2062, {}}, {2063, {}}}; // Heating in winter, cooling in summer.
    for (const int type : types) {
        const bool isHeating = type == HeatingPrograms || type == HeatingScenarios;
        if (const QList<CentraleT *> having = unitsWith(type, units); !having.isEmpty())
            pages[isHeating ? 0 : 1].rows.append(labelRows(having, type));
    }
    frmPRPPage page(2064, pages, owner);
    if (page.exec() != QDialog::Accepted)
        return false;
    for (const int type : types) {
        for (CentraleT *unit : unitsWith(type, units)) {
            for (int number = 1; number <= ProgramLabels::count(type); ++number) {
                if (const QVariant label = page.value(labelKey(type, number)); label.isValid())
                    unit->SetPRGLabels(type, number, label.toString());
            }
        }
    }
    return true;
}

bool editSources(const QList<Sorgente *> &systems, QWidget *owner)
{
    frmPRPPage page(2006, {{2007, sourceRows(systems)}, {2008, roomRows(systems)}}, owner);
    page.check = checkSources;
    if (page.exec() != QDialog::Accepted)
        return false;
    const auto given = [&page](const QString &key, const QVariant &own) {
        const QVariant value = page.value(key);
        return value.isValid() ? value : own;
    };
    for (Sorgente *system : systems) {
        for (int number = 1; number <= Sorgente::MaxSorgentiMM; ++number) {
            const MMSource own = *system->GetMMSource(number);
            system->SetMMSource(number, given(sourceKey(number, "ENABLED"), own.Enabled).toBool(),
                given(sourceKey(number, "DESCRI"), own.Descri).toString(),
                given(sourceKey(number, "TYPE"), own.TypeSource).toInt());
        }
        for (int number = 1; number <= Sorgente::MaxAmbientiMM; ++number) {
            const QString own = system->GetMMAmbiente(number).value_or(QString());
            system->SetMMAmbiente(number, given(roomKey(number), own).toString());
        }
    }
    return true;
}
