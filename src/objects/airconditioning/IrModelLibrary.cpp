/*
 * Stores models of air conditioners in a database: brands in ANA_BRAND, models in ANA_MODEL and
 * one row for each mode in ModeCapability. ModelsOf() collects the models that a set of objects
 * uses, and MergeIrSplitModels() compares such models with the library, asks the user and writes
 * through save() or saveModes(). ReloadModels() has the objects reload their configuration and
 * tells whether a model changed. Writes that need several statements run inside transact(), where
 * a failed statement ends the chain.
 */
#include "objects/airconditioning/IrModelLibrary.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/NameOrder.h"
#include "objects/airconditioning/IrSplit.h"
#include "toolkit/Clock.h"
#include "toolkit/FileWork.h"

#include <QUuid>

using namespace Qt::StringLiterals;

namespace {
constexpr int KeepNewModels = 2375; // Texts for the user.
constexpr int ModelsDiffer[] = {2376, 2377, 2378, 2379};

constexpr int longestAnswer = 1000; ///< Milliseconds.
// For this long userFile() repeats its last answer without asking again.
constexpr int answerCounts = 200;

// readModel() reads these columns by position, and model() appends its condition after the closing
// space.
const QString selectModels =
    u"SELECT ID_MODEL, ANA_MODEL.DESCRI, ID_BRAND, ANA_BRAND.DESCRI, PROTECT "
    "FROM ANA_MODEL JOIN ANA_BRAND USING (ID_BRAND) "_s;

IrModel readModel(const QSqlQuery &row)
{
    return {row.value(0).toString(), row.value(1).toString(), row.value(2).toString(),
        row.value(3).toString(), row.value(4).toBool()};
}

QString columnNames()
{
    // Reading and writing rely on the order of this list matching cIrSplitConfig::columns.
    QStringList names;
    for (const auto &column : cIrSplitConfig::columns)
        names.append(QLatin1StringView(column.name));
    return names.join(u", ");
}
} // namespace

QList<IrModel> ModelsOf(const QList<SheetObject *> &objects)
{
    QMap<QString, IrModel> models;
    for (const SheetObject *object : objects) {
        const auto *unit = qobject_cast<const IrSplit *>(object);
        // The key is the GUID in capitals, so the same model in another spelling is listed once;
        // the last object wins.
        if (unit && !unit->CollectioConfig().isEmpty())
            models.insert(unit->model().ID_MODEL.toUpper(), unit->model());
    }
    return models.values();
}

bool ReloadModels(const QList<SheetObject *> &objects)
{
    bool isChanged = false;
    for (SheetObject *object : objects) {
        auto *const unit = qobject_cast<IrSplit *>(object);
        const IrModel before = unit ? unit->model() : IrModel();
        // The operator |= doesn't short-circuit, so each unit is reloaded even after a change was
        // found.
        isChanged |= unit && unit->ReloadConfig(unit->GUID_Config) && unit->model() != before;
    }
    return isChanged;
}

IrModelLibrary::IrModelLibrary(const QString &path) : m_database(path) { }

QString IrModelLibrary::userFile()
{
    // The user may have his documents on a network share, which stops answering. Only the first who
    // asks waits for it; until it answers there is no library.
    static std::future<bool> answer;
    static std::pair<QString, qint64> last; // When it answered: each air conditioner asks.
    const QString path = DocsFolder() + "/Data/IrSplit.mdb"_L1;
    if (last.first == path && Clock::monotonic() - last.second < answerCounts)
        return path;
    // The call that starts the question waits up to a second; while it is pending, later calls
    // only poll and get an empty path.
    const int patience = answer.valid() ? 0 : longestAnswer;
    if (!answer.valid())
        answer = FileWork().ask([path] { return IrModelLibrary(path).isThere(); });
    if (answer.wait_for(std::chrono::milliseconds(patience)) != std::future_status::ready)
        return {};
    // Clearing the future lets a later call ask again.
    answer = {};
    last = {path, Clock::monotonic()};
    return path;
}

bool IrModelLibrary::isThere() const
{
    return m_database.hasTable(u"ANA_MODEL"_s);
}

bool IrModelLibrary::run(const QString &statement, const QVariantList &values)
{
    // A query is active once its statement was executed successfully.
    return m_database.run(statement, values).isActive();
}

QList<IrModel> IrModelLibrary::models()
{
    QList<IrModel> result;
    QSqlQuery row = m_database.run(selectModels);
    while (row.next())
        result.append(readModel(row));
    std::ranges::sort(result, NameOrder(),
        [](const IrModel &model) { return QString(model.DescriBrand + u' ' + model.DESCRI); });
    return result;
}

std::optional<IrModel> IrModelLibrary::model(const QString &ID_MODEL)
{
    QSqlQuery row = m_database.run(selectModels + "WHERE ID_MODEL = ?"_L1, {ID_MODEL});
    if (!row.next())
        return {};
    IrModel model = readModel(row);
    model.modes = modes(ID_MODEL);
    // A model without modes counts as not found.
    return model.modes.isEmpty() ? std::nullopt : std::optional(model);
}

// An unknown model gives an empty map, which MergeIrSplitModels() takes as new.
QMap<int, cIrSplitConfig> IrModelLibrary::modes(const QString &ID_MODEL)
{
    QMap<int, cIrSplitConfig> result;
    QSqlQuery row = m_database.run(
        "SELECT Id_Mode, "_L1 + columnNames() + " FROM ModeCapability WHERE ID_MODEL = ?"_L1,
        {ID_MODEL});
    while (row.next()) {
        cIrSplitConfig &mode = result[row.value(0).toInt()];
        // Column 0 is the mode's number, so the settings start at 1.
        int position = 0;
        for (const auto &column : cIrSplitConfig::columns)
            mode.set(column, row.value(++position).toInt());
    }
    return result;
}

bool IrModelLibrary::saveModes(const IrModel &model)
{
    // Two fixed placeholders and one per column: three columns would give (?, ?, ?, ?, ?).
    const QString statement = "INSERT OR REPLACE INTO ModeCapability (ID_MODEL, Id_Mode, "_L1
        + columnNames() + ") VALUES (?, ?"_L1
        + u", ?"_s.repeated(std::size(cIrSplitConfig::columns)) + u')';
    for (const auto &[number, mode] : model.modes.asKeyValueRange()) {
        QVariantList values = {model.ID_MODEL, number};
        for (const auto &column : cIrSplitConfig::columns)
            values.append(mode.*column.value);
        if (!run(statement, values))
            return false;
    }
    return true;
}

// A known brand keeps its name while the model is replaced. The old modes are deleted first;
// otherwise a mode that the new version lacks would stay.
bool IrModelLibrary::save(const IrModel &model, bool isTemporary)
{
    return m_database.transact([&] {
        return run(u"INSERT OR IGNORE INTO ANA_BRAND (ID_BRAND, DESCRI) VALUES (?, ?)"_s,
                   {model.ID_BRAND, model.DescriBrand})
            && run(u"INSERT OR REPLACE INTO ANA_MODEL (ID_MODEL, DESCRI, ID_BRAND, PROTECT, "
                   u"TEMPORARY) "
                   "VALUES (?, ?, ?, ?, ?)"_s,
                {model.ID_MODEL, model.DESCRI, model.ID_BRAND, model.PROTECT, isTemporary})
            && run(u"DELETE FROM ModeCapability WHERE ID_MODEL = ?"_s, {model.ID_MODEL})
            && saveModes(model);
    });
}

bool IrModelLibrary::remove(const QString &ID_MODEL)
{
    return m_database.transact([&] {
        return run(u"DELETE FROM ANA_MODEL WHERE ID_MODEL = ?"_s, {ID_MODEL})
            && run(u"DELETE FROM ModeCapability WHERE ID_MODEL = ?"_s, {ID_MODEL});
    });
}

// An unknown model also gives true, since an UPDATE that matches no row succeeds.
bool IrModelLibrary::rename(const QString &ID_MODEL, const QString &DESCRI)
{
    return run(u"UPDATE ANA_MODEL SET DESCRI = ? WHERE ID_MODEL = ?"_s, {DESCRI, ID_MODEL});
}

// Unlike save(), this keeps an existing model's name and protection and those of its modes that
// aren't brought; brought modes overwrite.
bool IrModelLibrary::import(const IrModel &model)
{
    return m_database.transact([&] {
        return run(u"INSERT OR IGNORE INTO ANA_BRAND (ID_BRAND, DESCRI) VALUES (?, ?)"_s,
                   {model.ID_BRAND, model.DescriBrand})
            && run(u"INSERT OR IGNORE INTO ANA_MODEL (ID_MODEL, DESCRI, ID_BRAND, PROTECT, "
                   u"TEMPORARY) VALUES (?, ?, ?, ?, ?)"_s,
                {model.ID_MODEL, model.DESCRI, model.ID_BRAND, false, false})
            && saveModes(model);
    });
}

// True when the user keeps his own settings or a brought mode was left out; added models don't
// count towards it.
bool IrModelLibrary::MergeIrSplitModels(const QList<IrModel> &brought)
{
    if (!isThere())
        return false;
    QList<IrModel> added;
    QList<IrModel> changed;
    for (const IrModel &model : brought) {
        // Text that is no GUID parses to the null QUuid; such models are skipped.
        if (QUuid(model.ID_MODEL).isNull() || QUuid(model.ID_BRAND).isNull())
            continue;
        // Only brought modes count: with 1 and 2 in the library and an equal 1 brought, nothing
        // differs.
        const QMap<int, cIrSplitConfig> known = modes(model.ID_MODEL);
        if (known.isEmpty())
            added.append(model);
        else if (std::any_of(
                     model.modes.keyValueBegin(), model.modes.keyValueEnd(), [&](const auto &mode) {
                         const auto own = known.constFind(mode.first);
                         return own == known.cend() || *own != mode.second;
                     }))
            changed.append(model);
    }
    if (!added.isEmpty())
        addNew(added);
    return !changed.isEmpty() && updateChanged(changed);
}

void IrModelLibrary::addNew(const QList<IrModel> &models)
{
    // In either case the library gets them: the open project needs them.
    const bool isTemporary = !ask(GetLangString(KeepNewModels));
    // PurgeTempIrModels() removes what was saved as temporary.
    for (const IrModel &model : models)
        save(model, isTemporary);
}

bool IrModelLibrary::updateChanged(const QList<IrModel> &models)
{
    QStringList question;
    for (const int text : ModelsDiffer)
        question.append(GetLangString(text));
    QStringList names;
    for (const IrModel &model : models)
        names.append(model.DESCRI);
    Unattended::keep(question.first(), names.join(u", "));
    question += names;
    if (ask(question.join(u'\n'), MsgQuestion, true))
        return true; // The user's own settings stay.
    bool isOther = false;
    // A copy, because modes the library lacks are dropped before saving. With 1 and 2 known and 1
    // and 3 brought, 1 is overwritten, 2 stays, 3 is dropped and the result is true.
    for (IrModel model : models) {
        const QMap<int, cIrSplitConfig> known = modes(model.ID_MODEL);
        isOther |=
            model.modes.removeIf([&](const auto &mode) { return !known.contains(mode.key()); }) > 0;
        m_database.transact([&] { return saveModes(model); });
    }
    return isOther;
}

void IrModelLibrary::PurgeTempIrModels()
{
    // The models go first: the second statement finds leftover modes by the missing model.
    m_database.transact([this] {
        return run(u"DELETE FROM ANA_MODEL WHERE TEMPORARY"_s)
            && run(u"DELETE FROM ModeCapability "
                   "WHERE ID_MODEL NOT IN (SELECT ID_MODEL FROM ANA_MODEL)"_s);
    });
}
