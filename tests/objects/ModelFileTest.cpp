/*
 * Imports air conditioner models from XML into a copy of the installed model library and looks up
 * what arrived. Models are stored one after another, so those before a faulty one stay, and the
 * result names the last one stored beside any error. Importing a known model again merges it with
 * the stored one.
 */
#include "objects/airconditioning/ModelFile.h"

#include "objects/airconditioning/IrModelLibrary.h"

#include <QCoreApplication>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {
const QByteArray office = "0a000000-0000-4000-8000-000000000001";
const QByteArray attic = "0a000000-0000-4000-8000-000000000002";
const QByteArray brand = R"(<BRAND name="Own" guid="0b000000-0000-4000-8000-000000000001"/>)";

QByteArray model(const QByteArray &GUID, const QByteArray &modes, const QByteArray &name = "x")
{
    return "<Model Guid=\"" + GUID + "\" Name=\"" + name + "\">" + brand + "<ModeCaps>" + modes
        + "</ModeCaps></Model>";
}

// The library looks models up by their GUID in braces, while the file has it without.
QString identity(const QByteArray &GUID)
{
    return u'{' + QString::fromLatin1(GUID) + u'}';
}
} // namespace

TEST(ModelFileTest, ModelsAreTakenOverOneByOne)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"IrSplit.mdb"_s);
    ASSERT_TRUE(QFile::copy(
        QCoreApplication::applicationDirPath() + "/../share/quorvane/system/IrSplit.bck"_L1, path));
    // The copy may inherit a read-only state from the installed file, and the import has to write
    // to it.
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
    IrModelLibrary library(path);
    const QByteArray good = model(office, R"(<ModeCap Id="1" LOWTEMP="18"/><ModeCap Id="3"/>)");

    // All rows share one library, so those that store nothing must come first: an empty last model
    // also means that the office isn't known yet.
    const struct
    {
        QByteArray models;
        QByteArray last; ///< The one that the import ends with.
        bool isFaulty;
    } cases[] = {
        {{}, {}, false},
        {model(office, {}), {}, false},
        {model(office, R"(<ModeCap Id="3"/>)"), {}, false},
        {model(office, R"(<ModeCap Enabled="1" Id="1"/>)"), {}, true},
        {model(office, R"(<ModeCap Id="1" HighTemp="warm"/>)"), {}, true},
        {model("office", R"(<ModeCap Id="1"/>)"), {}, true},
        {good + model(attic, {}), office, false},
        {good + model(attic, R"(<ModeCap Id="x"/>)"), office, true},
    };
    for (const auto &c : cases) {
        // Element and attribute names are accepted in either case, as EXPORT here and Export
        // below.
        const ModelFile::Import result =
            ModelFile::import("<EXPORT version=\"1.0\">" + c.models + "</EXPORT>", library);
        EXPECT_EQ(result.lastModel, c.last.isEmpty() ? QString() : identity(c.last))
            << c.models.constData();
        EXPECT_EQ(!result.error.isEmpty(), c.isFaulty) << c.models.constData();
        EXPECT_EQ(library.model(identity(office)).has_value(), !c.last.isEmpty());
        // The attic never arrives: without modes it is passed over silently, and with a bad Id it
        // ends the import with an error.
        EXPECT_FALSE(library.model(identity(attic)));
    }
    // The version is compared as text, so 1.00 isn't 1.0 and even a good model is left out.
    EXPECT_TRUE(ModelFile::import("<Export Version=\"1.00\">" + good + "</Export>", library)
                    .lastModel.isEmpty());

    // A known model keeps its name and what the file doesn't say.
    ModelFile::import("<Export Version=\"1.0\">"
            + model(office, R"(<ModeCap Id="1" HighTemp="25"/><ModeCap Id="0"/>)", "Other")
            + "</Export>",
        library);
    const IrModel known = *library.model(identity(office));
    EXPECT_EQ(known.DESCRI, u"x"_s);
    // 18 comes from the first import and 25 from the second, which doesn't mention the lower
    // limit.
    const cIrSplitConfig cooling{.LowestTemperature = 18, .HighestTemperature = 25};
    EXPECT_EQ(known.modes.value(cIrSplitConfig::Cooling), cooling);
    // The imports named the Ids 1, 3 and 0 between them, yet two modes are kept.
    EXPECT_EQ(known.modes.size(), 2);
}
