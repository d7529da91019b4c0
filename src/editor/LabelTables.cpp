#include "editor/LabelTables.h"

#include "common/Language.h"
#include "editor/frmPRPPage.h"
#include "objects/climate/CentraleT.h"
#include "objects/sound/Sorgente.h"

using namespace Qt::StringLiterals;
using Row = PropertyModel::Row;
using Category = PropertyModel::Category;

namespace {
QString numbered(int text, int number)
{
    return GetLangString(text).replace("%1"_L1, QString::number(number));
}

Row textRow(const QString &key, const QString &caption, const QString &value, int length)
{
    return {key, caption, PropertyModel::Editor::Text, value, {}, 0, length};
}

QString labelKey(int type, int number)
{
    return u"%1_%2"_s.arg(type).arg(number);
}

Category labelRows(const CentraleT &unit, int type)
{
    const bool isProgram = type <= ProgramLabels::CoolingPrograms;
    Category rows{GetLangString(isProgram ? 2060 : 2061), {}};
    for (int number = 1; number <= ProgramLabels::count(type); ++number) {
        QString label;
        unit.GetPRGLabels(type, number, label);
        const QString caption = numbered(isProgram ? 2056 : 2057, number);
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

QList<Category> sourceRows(const Sorgente &system)
{
    using enum PropertyModel::Editor;
    QList<Category> rows;
    for (int number = 1; number <= Sorgente::MaxSorgentiMM; ++number) {
        const MMSource &source = *system.GetMMSource(number);
        rows.append({numbered(2004, number),
            {{sourceKey(number, "ENABLED"), GetLangString(2013), List, source.Enabled,
                 {{GetLangString(2014), false}, {GetLangString(2015), true}}},
                textRow(sourceKey(number, "DESCRI"), GetLangString(2016), source.Descri, 30),
                {sourceKey(number, "TYPE"), GetLangString(2017), List, source.TypeSource,
                    {{GetLangString(2018), 2}, {GetLangString(2019), 1}}}}});
    }
    return rows;
}

QList<Category> roomRows(const Sorgente &system)
{
    Category rows{GetLangString(2020), {}};
    for (int number = 1; number <= Sorgente::MaxAmbientiMM; ++number) {
        const QString room = system.GetMMAmbiente(number).value_or(QString());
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
            return 2021;
        isOver = isOver || !isEnabled;
    }
    return page.value(sourceKey(1, "ENABLED")).toBool() ? 0 : 2022;
}
} // namespace

bool editProgramLabels(const QList<CentraleT *> &units, QWidget *owner)
{
    const CentraleT &shown = *units.first();
    QList<int> types{ProgramLabels::HeatingPrograms, ProgramLabels::CoolingPrograms};
    if (shown.TermoType() == CentraleT::For99Zones)
        types << ProgramLabels::HeatingScenarios << ProgramLabels::CoolingScenarios;
    QList<frmPRPPage::Page> pages{{2062, {}}, {2063, {}}}; // Heating in winter, cooling in summer.
    for (qsizetype i = 0; i < types.size(); ++i)
        pages[i % 2].rows.append(labelRows(shown, types[i]));

    frmPRPPage page(2064, pages, owner);
    if (page.exec() != QDialog::Accepted)
        return false;
    for (const int type : types) {
        for (int number = 1; number <= ProgramLabels::count(type); ++number) {
            for (CentraleT *unit : units)
                unit->SetPRGLabels(type, number, page.value(labelKey(type, number)).toString());
        }
    }
    return true;
}

bool editSources(const QList<Sorgente *> &systems, QWidget *owner)
{
    const Sorgente &shown = *systems.first();
    frmPRPPage page(2006, {{2007, sourceRows(shown)}, {2008, roomRows(shown)}}, owner);
    page.check = checkSources;
    if (page.exec() != QDialog::Accepted)
        return false;
    for (Sorgente *system : systems) {
        for (int number = 1; number <= Sorgente::MaxSorgentiMM; ++number) {
            system->SetMMSource(number, page.value(sourceKey(number, "ENABLED")).toBool(),
                page.value(sourceKey(number, "DESCRI")).toString(),
                page.value(sourceKey(number, "TYPE")).toInt());
        }
        for (int number = 1; number <= Sorgente::MaxAmbientiMM; ++number)
            system->SetMMAmbiente(number, page.value(roomKey(number)).toString());
    }
    return true;
}
