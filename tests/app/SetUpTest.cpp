#include "ExampleHouse.h"

#include "editor/ObjectGrid.h"
#include "editor/energy/EnergyTable.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "objects/PictureSource.h"
#include "objects/PropertyRow.h"
#include "project/Project.h"
#include "skin/Skin.h"

#include <QApplication>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QTimer>

using ::testing::IsEmpty;

namespace {

/// An installer begins with an empty sheet and has only the toolbar and the property window.
class SetUpTest : public ExampleHouse
{
protected:
    SetUpTest()
    {
        auto project = std::make_unique<Project>();
        project->addSheet(u"New"_s);
        window.setProject(std::move(project));
        QCoreApplication::processEvents();
    }

    Sheet &sheet() const { return *sheets().current(); }

    /// Inserts an object with a tool; the property window shows it then.
    SheetObject *insert(const char *tool)
    {
        const qsizetype before = sheet().objects().size();
        window.commands.ab_ToolClick(window.ab.Tools(tool));
        auto *surface = sheets().currentWindow()->findChild<QWidget *>(u"DesignSurface"_s);
        QTest::mouseClick(surface, Qt::LeftButton, {}, QPoint(60, 60));
        QCoreApplication::processEvents();
        return sheet().objects().size() > before ? sheet().objects().first() : nullptr;
    }
    void edit(const QString &name, const QVariant &value)
    {
        rows.setCurrentIndex(rows.rows().indexOf(name));
        ASSERT_TRUE(rows.currentRow()) << qPrintable(name);
        ASSERT_TRUE(rows.currentRow()->enabled) << qPrintable(name);
        rows.setCurrentValue(value);
        QCoreApplication::processEvents();
        EXPECT_EQ(rows.rows().value(name), value) << qPrintable(name);
    }

    ObjectGrid &rows = *window.findChild<ObjectGrid *>(u"LwProp"_s);
};

}

TEST_F(SetUpTest, EveryKindOfDeviceWorksOnceItIsSetUp)
{
    const struct
    {
        const char *tool;
        QList<std::pair<QString, QVariant>> edits;
    } devicesToSetUp[] = {
        {"btAttuatoreQBL",
            {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 1}, {u"AttMode"_s, 2}}},
        {"btMovimentatore", {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 3}}},
        {"btCommandQBL", {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 2}}},
        {"btVelkIll", {{u"CaptionDown"_s, u"All off"_s}}},
        {"btOrologio", {{u"TimeRefresh"_s, 3}}},
        {"btCamera", {{u"ADDTelecamera"_s, 1}, {u"CameraPwd"_s, u"1234"_s}}},
        {"btAi", {{u"TagString"_s, u"House"_s}}},
        {"btElettroVerA", {{u"ADDCarico"_s, 1}}},
        {"btElettroVerB", {{u"ADDCarico"_s, 3}}},
        {"btPPTSTAT", {{u"NumContact"_s, 1}}},
        {"Btprobe", {{u"Configuratore_ZB"_s, 1}}},
        {"Btexternal", {{u"Configuratore_ZA"_s, 1}}},
        {"btCentrTermo", {{u"Etichetta"_s, u"Heating"_s}}},
        {"Btmono", {{u"TipoSorgente"_s, 1}, {u"Canale"_s, 1}}},
        {"Btpampl", {{u"Configuratore_A"_s, 1}, {u"Configuratore_PF"_s, 1}}},
        {"BtamplPot", {{u"Configuratore_A"_s, 9}, {u"Configuratore_PF"_s, 1}}},
        {"btclock", {{u"FormatTime"_s, 1}}},
        {"btLux", {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 7}}},
        {"btModScenari", {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 9}}},
        {"btSG", {{u"Configuratore_A3"_s, 1}}},
        {"btLMZone", {{u"Configuratore_Z"_s, 2}}},
        {"btCameraURL", {{u"URL"_s, u"https://camera.example"_s}}},
        {"btLabel", {{u"Caption"_s, u"Hall"_s}}},
        {"btForma", {{u"LinkType"_s, 1}}},
        {"btLinea", {{u"BorderWidth"_s, 3}}},
        {"btImmagine", {{u"Stretch"_s, true}}},
    };
    QSet<const ObjectKind *> kinds;
    for (const auto &[tool, edits] : devicesToSetUp) {
        SheetObject *const object = insert(tool);
        ASSERT_TRUE(object) << tool;
        ASSERT_EQ(rows.targets(), Targets{object}) << tool;
        kinds.insert(&object->kind());
        for (const auto &[name, value] : edits)
            edit(name, value);

        askForStates();
        EXPECT_THAT(unanswered, IsEmpty()) << tool << unanswered.join(u' ').toStdString();
        const auto *const picture = dynamic_cast<const PictureSource *>(object);
        const bool isUnknown = picture && picture->shownPicture().look == Look::Unknown;
        EXPECT_FALSE(isUnknown && qobject_cast<DeviceObject *>(object)) << tool;
        sheet().remove(object);
        QCoreApplication::processEvents();
    }
    EXPECT_EQ(kinds.size(), ObjectKind::all().size() - 2)
        << "Meters below; air conditioners later.";
}

TEST_F(SetUpTest, AMeterCountsOnceItHasAnInterface)
{
    auto *const meter = qobject_cast<DeviceObject *>(insert("btContaElett"));
    ASSERT_TRUE(meter);
    QTimer::singleShot(0, [] {
        QWidget &dialog = *QApplication::activeModalWidget();
        for (const char *button : {"cmdAdd", "cmdAddInterface"})
            dialog.findChild<QPushButton *>(QString(button))->click();
        dialog.findChild<EnergyTable *>(u"grdInterface"_s)->setValue(0, 4, 1);
        dialog.findChild<QPushButton *>(u"cmdOk"_s)->click();
    });
    emit rows.buttonPressed(u"CUSTOMCONTAIMPULSI"_s);
    meter->GetDiagnostic();
    EXPECT_FALSE(said.isEmpty()) << "The meter on the bus has answered.";
}

/// The picture chooser shows it beside the one that takes its place.
TEST_F(SetUpTest, EveryStateHasAPictureOfTheSkin)
{
    Skin::active().read(EXAMPLES "/../assets/skin/DEFAULT", {});
    for (const ObjectKind &kind : ObjectKind::all()) {
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const auto *const source = dynamic_cast<const PictureSource *>(object.get());
        for (const PropertyRow &row : kind.maker.propertyRows().appearance) {
            const bool isButton = qstrcmp(row.name, "PictureACTStop") == 0;
            if (!source || isButton || !std::holds_alternative<Edit::Picture>(row.editor))
                continue;
            EXPECT_FALSE(source->skinPicture(QString(row.name)).isEmpty())
                << kind.className() << ' ' << row.name;
        }
    }
    Skin::active().forget();
}

TEST_F(SetUpTest, ACommandCountsWhatIsStillBeingTyped)
{
    SheetObject *const label = insert("btLabel");
    rows.setCurrentIndex(rows.rows().indexOf(u"Caption"_s));
    QTest::keyClicks(&rows, "K");
    QTest::keyClicks(rows.viewport()->findChild<QLineEdit *>(), "itchen");
    emit window.ab.ToolClick(window.ab.Tools(u"btInFront"_s));
    EXPECT_EQ(label->property("Caption").toString(), u"Kitchen"_s);
}
