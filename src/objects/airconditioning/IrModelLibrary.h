#pragma once

#include "common/Database.h"
#include "objects/airconditioning/IrModel.h"

#include <optional>

class SheetObject;

/// The models of the air conditioners among some objects, each once.
QList<IrModel> ModelsOf(const QList<SheetObject *> &objects);
/// The air conditioners take their models as the user's library has them now. True when one was
/// another.
bool ReloadModels(const QList<SheetObject *> &objects);

/// The user's library of air conditioners. Open one for as long as an operation takes. Without a
/// library, reading finds nothing and writing fails.
class IrModelLibrary
{
public:
    /// Models that the user makes belong to this brand.
    static constexpr QLatin1StringView UserBrand{"{54B134A6-C85D-49E2-B106-6B2E4F02C139}"};

    explicit IrModelLibrary(const QString &path = userFile());
    bool isThere() const;

    /// Without their modes, by brand and name.
    QList<IrModel> models();
    /// A model that has modes and a brand.
    std::optional<IrModel> model(const QString &ID_MODEL);

    /// Adds the model, or replaces the one with its identity. A brand keeps the name it has. A
    /// temporary model goes with the next purge.
    bool save(const IrModel &model, bool isTemporary = false);
    bool remove(const QString &ID_MODEL);
    bool rename(const QString &ID_MODEL, const QString &DESCRI);
    /// Takes over the modes of a model, which is added when it is new. A known one keeps its name,
    /// its brand, its protection and its other modes.
    bool import(const IrModel &model);

    /// Takes over the models that came with a project; the user is asked about those that are new
    /// and those that differ. True when the library goes on with other settings than they brought:
    /// the project is stored with these from then on.
    bool MergeIrSplitModels(const QList<IrModel> &brought);
    /// Removes the models that the user didn't want to keep beyond their project.
    void PurgeTempIrModels();

private:
    static QString userFile();
    bool run(const QString &statement, const QVariantList &values = {});
    QMap<int, cIrSplitConfig> modes(const QString &ID_MODEL);
    bool saveModes(const IrModel &model);
    void addNew(const QList<IrModel> &models);
    bool updateChanged(const QList<IrModel> &models);

    Database m_database;
};
