#include "app/UsableTools.h"

#include "app/Commands.h"
#include "app/toolbar/ToolbarControl.h"
#include "common/Program.h"

using namespace Qt::StringLiterals;

namespace {
/// When a tool can be used.
enum When {
    Edit, ///< While the objects can be changed.
    Design,
    Own, ///< In design, unless the project is made for another edition.
    Run,
    NoRun,
    Always,
};

/// What isn't named here changes the sheets.
const QHash<QString, When> &conditions()
{
    static const QHash<QString, When> conditions = [] {
        const std::pair<When, QString> lists[] = {
            {Design,
                u"btNew btApri mnufilecfg1 mnufilecfg2 mnufilecfg3 mnufilecfg4 mnuEsci btCopia "
                "mnuOpzioni btPuntatore btToolPrj btToolProp customize btLayer lang"_s},
            {Own, u"btSalva mnuSaveAs btConfigPRJ btconfigQBL btBlocca"_s},
            {Run, u"btStop btUpdQBL"_s},
            {NoRun, u"btRun validate"_s},
            {Always,
                u"mnuFile mnuModifica mnuInserisci mnuStrumenti mnuDisegno mnuInterazione language "
                "mnuHelp btHome mnuInfo mnuHomePage"_s},
        };
        QHash<QString, When> all;
        for (const auto &[when, keys] : lists) {
            for (const QString &key : keys.split(u' '))
                all.insert(key, when);
        }
        return all;
    }();
    return conditions;
}

bool holds(When when, bool isLocked, bool isReadOnly)
{
    const ProgramMode &mode = Program::mode();
    switch (when) {
    case Edit:
        return mode.isDesign() && !isLocked;
    case Design:
        return mode.isDesign();
    case Own:
        return mode.isDesign() && !isReadOnly;
    case Run:
        return mode.isRun();
    case NoRun:
        return !mode.isRun();
    case Always:
        break;
    }
    return true;
}
} // namespace

void enableTools(const ToolbarControl &ab, const Commands &commands, bool isLocked, bool isReadOnly)
{
    for (const Band &band : ab.allBands()) {
        for (const Tool &tool : band.tools()) {
            const bool isKnown = tool.hasPopup() || commands.has(tool.key());
            const When when = conditions().value(tool.key(), Edit);
            tool.setEnabled(isKnown && holds(when, isLocked, isReadOnly));
        }
    }
}
