/*
 * Checks the library of air conditioner models: reading, saving and removing them, and merging in
 * the models a project brings. Questions to the user go through a replaced dialog function that
 * notes each text and takes the next prepared answer. Merged models can be temporary, which shows
 * only after PurgeTempIrModels. The last tests look at a library whose file is absent or locked.
 */
#include "objects/airconditioning/IrModelLibrary.h"

#include "../OwnHome.h"
#include "../WaitUntil.h"
#include "common/Dialogs.h"
#include "common/Formats.h"
#include "objects/airconditioning/IrSplit.h"

#include <QCoreApplication>
#include <QScopedValueRollback>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

/// Works on a copy of the library that ships with the program.
class IrModelLibraryTest : public ::testing::Test
{
protected:
    IrModelLibraryTest()
    {
        // The function is global and refers to this fixture, so the destructor has to take it
        // away. A test must prepare one answer for each question it expects, as takeFirst needs a
        // list that isn't empty.
        DialogAnswers::message = [this](const QString &question, int, const QString &) {
            questions.append(question);
            return answers.takeFirst();
        };
    }
    ~IrModelLibraryTest() override { DialogAnswers::message = {}; }

    QString copyOfSeed() const
    {
        const QString path = folder.filePath(u"IrSplit.mdb"_s);
        EXPECT_TRUE(QFile::copy(
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/IrSplit.bck"_L1,
            path));
        // A copy takes over the permissions of its source, and a file installed as read-only
        // couldn't be saved to.
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
        return path;
    }

    static IrModel newModel(const QString &name)
    {
        return {NewGUID(), name, IrModelLibrary::UserBrand, u"CUSTOM"_s, false,
            {{cIrSplitConfig::Heating, {.HighestTemperature = 28}}, {cIrSplitConfig::Cooling, {}}}};
    }

    const QTemporaryDir folder;
    // The folder has to be declared before the library: it must exist when the copy is made and
    // outlast the library's use of the file.
    IrModelLibrary library{copyOfSeed()};
    QList<int> answers;
    QStringList questions;
};

TEST_F(IrModelLibraryTest, ShipsModelsThatCanBeUsed)
{
    const QList<IrModel> models = library.models();
    EXPECT_GE(models.size(), 6);
    for (const IrModel &listed : models) {
        // Identifiers are found whatever the case of their letters.
        const auto model = library.model(listed.ID_MODEL.toLower());
        ASSERT_TRUE(model) << qPrintable(listed.DESCRI);
        EXPECT_TRUE(model->PROTECT);
        EXPECT_EQ(model->modes.size(), 5);
        for (const cIrSplitConfig &mode : model->modes)
            EXPECT_LT(mode.LowestTemperature, mode.HighestTemperature);
    }
}

TEST_F(IrModelLibraryTest, KeepsTheModelsOfTheUser)
{
    // The apostrophe, the semicolon and the dashes have to come back as plain text of the name.
    IrModel model = newModel(u"Büro'; DROP TABLE ANA_MODEL; --"_s);
    ASSERT_TRUE(library.save(model));
    // Saving again replaces the whole set of modes, so the cooling stored the first time has to
    // disappear.
    model.modes.remove(cIrSplitConfig::Cooling);
    model.DescriBrand = u"another"_s;
    ASSERT_TRUE(library.save(model));

    const auto saved = library.model(model.ID_MODEL);
    ASSERT_TRUE(saved);
    EXPECT_EQ(saved->DESCRI, model.DESCRI);
    EXPECT_EQ(saved->DescriBrand, "CUSTOM") << "a brand keeps its name";
    EXPECT_FALSE(saved->PROTECT);
    EXPECT_EQ(saved->modes, model.modes);

    ASSERT_TRUE(library.remove(model.ID_MODEL));
    EXPECT_FALSE(library.model(model.ID_MODEL));
}

TEST_F(IrModelLibraryTest, KeepsNewModelsOfAProjectAsTheUserWishes)
{
    const IrModel office = newModel(u"Office"_s);
    const IrModel attic = newModel(u"Attic"_s);
    IrModel forged = newModel(u"Forged"_s);
    // Not a proper identifier, so this model is left out and isn't asked about.
    forged.ID_MODEL = u"x"_s;
    // No keeps the new models only until the next purge, yes keeps them for good.
    answers = {AnswerNo};
    library.MergeIrSplitModels({office, attic, forged});
    EXPECT_EQ(questions.size(), 1) << "one question for both";
    EXPECT_TRUE(library.model(office.ID_MODEL)) << "the project needs it";
    EXPECT_FALSE(library.model(forged.ID_MODEL));
    library.PurgeTempIrModels();
    EXPECT_FALSE(library.model(office.ID_MODEL));

    answers = {AnswerYes};
    library.MergeIrSplitModels({office});
    library.PurgeTempIrModels();
    EXPECT_TRUE(library.model(office.ID_MODEL));
    // No answer is left at this point, because an identical model must not raise a question.
    library.MergeIrSplitModels({office});
    EXPECT_EQ(questions.size(), 2) << "nothing new, nothing different";
}

TEST_F(IrModelLibraryTest, AsksWhichSettingsOfAModelCount)
{
    const IrModel own = newModel(u"Office"_s);
    library.save(own);
    IrModel brought = own;
    // One setting differs in a mode both have, and Dry is a mode only the project has.
    brought.modes[cIrSplitConfig::Heating].SwingAvailable = 1;
    brought.modes.insert(cIrSplitConfig::Dry, {});

    // Yes keeps the settings of the library, no takes those of the project.
    answers = {AnswerYes, AnswerNo};
    library.MergeIrSplitModels({brought});
    EXPECT_THAT(questions.value(0).toStdString(), HasSubstr("\nOffice"));
    EXPECT_EQ(library.model(own.ID_MODEL)->modes, own.modes);

    library.MergeIrSplitModels({brought});
    // Dry is removed before comparing, since the merge changes Heating but must not add a mode the
    // library lacks.
    brought.modes.remove(cIrSplitConfig::Dry);
    EXPECT_EQ(library.model(own.ID_MODEL)->modes, brought.modes) << "only the modes of both";
}

TEST_F(IrModelLibraryTest, DecidesByItselfWhenNobodyIsThere)
{
    const IrModel own = newModel(u"Office"_s);
    const IrModel attic = newModel(u"Attic"_s);
    library.save(own);
    IrModel brought = own;
    brought.modes[cIrSplitConfig::Heating].SwingAvailable = 1;
    // Puts the switch back at the end of the test, even when an assertion leaves early.
    const QScopedValueRollback alone(Unattended::isOn, true);
    library.MergeIrSplitModels({brought, attic});
    EXPECT_THAT(questions, IsEmpty());
    EXPECT_EQ(library.model(own.ID_MODEL)->modes, own.modes) << "known ones stay";
    EXPECT_TRUE(library.model(attic.ID_MODEL));
    library.PurgeTempIrModels();
    EXPECT_FALSE(library.model(attic.ID_MODEL)) << "a new one came for its project alone";
    // Emptied while reading, as the list is shared with other tests. Only the model with differing
    // settings earns a warning, not the new one.
    const auto warnings = std::exchange(Unattended::warnings, {});
    ASSERT_EQ(warnings.size(), 1);
    EXPECT_EQ(warnings.first().detail, u"Office");
}

TEST(IrModelLibraryWithoutFile, FindsAndSavesNothing)
{
    const QTemporaryDir folder;
    IrModelLibrary library(folder.filePath(u"IrSplit.mdb"_s));
    EXPECT_THAT(library.models(), IsEmpty());
    EXPECT_FALSE(library.save({}));
    // Purging must not create an empty database where there was none.
    library.PurgeTempIrModels();
    EXPECT_FALSE(QFile::exists(folder.filePath(u"IrSplit.mdb"_s)));
}

TEST(IrModelLibraryWithoutFile, WhatTheProjectBroughtCountsWhileAShareDoesNotAnswer)
{
    const OwnHome home;
    const QString file = DocsFolder() + "/Data/IrSplit.mdb"_L1;
    ASSERT_TRUE(QFile::copy(DataFolder() + "/system/IrSplit.bck"_L1, file));
    Database other(file);
    // The transaction stays open on a second connection and locks out readers until the COMMIT
    // below.
    ASSERT_TRUE(other.run(u"BEGIN EXCLUSIVE"_s).isActive()); // Nobody gets an answer now.
    IrSplit unit;
    IrModel brought;
    brought.ID_MODEL = u"{A}"_s;
    // The unit itself now holds a setting for {A}, which it can fall back on while the library is
    // silent; {B} is known to neither.
    unit.SetSingleConfig(brought, cIrSplitConfig::Heating, {});
    EXPECT_TRUE(unit.ReloadConfig(u"{a}"_s));
    EXPECT_FALSE(unit.ReloadConfig(u"{B}"_s));
    EXPECT_FALSE(IrModelLibrary().isThere());

    ASSERT_TRUE(other.run(u"COMMIT"_s).isActive());
    // Asks a new library object each time until the file answers again.
    EXPECT_TRUE(waitUntil([] { return IrModelLibrary().isThere(); }));
    // Once the library answers, its word counts over what the project brought, so the call that
    // succeeded before now fails.
    EXPECT_FALSE(unit.ReloadConfig(u"{a}"_s)) << "the library doesn't know it";
}
