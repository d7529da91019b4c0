#include "editor/airconditioning/frmConfigIRSplit.h"

#include "../MessageTest.h"
#include "../OwnHome.h"
#include "common/FileDialogs.h"
#include "editor/PropertyWindows.h"
#include "objects/airconditioning/IrSplit.h"
#include "project/Project.h"

#include <QApplication>
#include <QComboBox>
#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTableWidget>
#include <QTest>
#include <QTimer>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

/// The dialog on a copy of the library that ships with the program.
class frmConfigIRSplitTest : public MessageTest
{
protected:
    frmConfigIRSplitTest()
    {
        QDir().mkpath(DocsFolder() + "/Data"_L1);
        const QString path = DocsFolder() + "/Data/IrSplit.mdb"_L1;
        EXPECT_TRUE(QFile::copy(
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/IrSplit.bck"_L1,
            path));
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
        DialogAnswers::name = [this](const QString &) { return name; };
    }
    ~frmConfigIRSplitTest() override
    {
        DialogAnswers::name = {};
        DialogAnswers::file = {};
    }

    static QPushButton &button(const QDialog &dialog, const char *name)
    {
        return *dialog.findChild<QPushButton *>(QString(name));
    }
    static QString shown(const QDialog &dialog)
    {
        return dialog.findChild<QLabel *>(u"lblModel"_s)->text();
    }
    /// The tools that can be used.
    static QStringList tools(const QDialog &dialog)
    {
        QStringList found;
        for (const char *name :
            {"btNew", "btSaveAs", "btDel", "btRename", "btImport", "btExport"}) {
            if (button(dialog, name).isEnabled())
                found.append(QString(name));
        }
        return found;
    }
    static QTableWidget &grid(const QDialog &dialog)
    {
        return *dialog.findChild<QTableWidget *>(u"GridIRSplit"_s);
    }

    OwnHome home;
    std::optional<QString> name = u"Büro's"_s;
};

} // namespace

TEST_F(frmConfigIRSplitTest, OwnModelsAreMadeChangedAndRemoved)
{
    frmConfigIRSplit dialog({});
    const QString first = dialog.GUID_Config();
    EXPECT_TRUE(shown(dialog).endsWith(u"(read only)"_s));
    EXPECT_THAT(tools(dialog), ElementsAre(u"btNew"_s, u"btSaveAs"_s, u"btImport"_s));
    EXPECT_FALSE(grid(dialog).item(0, 1)->flags().testFlag(Qt::ItemIsEnabled));

    button(dialog, "btSaveAs").click();
    EXPECT_EQ(shown(dialog), u"User - Büro's"_s);
    EXPECT_EQ(
        IrModelLibrary().model(dialog.GUID_Config())->modes, IrModelLibrary().model(first)->modes);
    button(dialog, "btNew").click();
    EXPECT_EQ(tools(dialog).size(), 6);
    QStringList modes;
    for (int row = 0; row < grid(dialog).rowCount(); ++row)
        modes.append(grid(dialog).item(row, 0)->text());
    EXPECT_THAT(modes, ElementsAre(u"Heating"_s, u"Cooling"_s, u"FAN"_s, u"Dry"_s, u"Automatic"_s));

    // Each cell is kept at once.
    grid(dialog).item(1, 4)->setText(u"18"_s);
    grid(dialog).item(1, 4)->setText(u"abc"_s);
    grid(dialog).item(1, 11)->setCheckState(Qt::Checked);
    EXPECT_THAT(messages, ElementsAre(u"Incorrectly entered data"_s));
    EXPECT_EQ(grid(dialog).item(1, 4)->text(), u"18"_s);
    name = u"Attic"_s;
    button(dialog, "btRename").click();
    dialog.reject();
    const auto kept = IrModelLibrary().model(dialog.GUID_Config());
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->DESCRI, u"Attic"_s);
    const cIrSplitConfig wanted{.LowestTemperature = 18, .SwingAvailable = 1};
    EXPECT_EQ(kept->modes.value(cIrSplitConfig::Cooling), wanted);
    EXPECT_EQ(kept->modes.value(cIrSplitConfig::Heating), cIrSplitConfig());

    button(dialog, "btDel").click();
    EXPECT_FALSE(IrModelLibrary().model(kept->ID_MODEL));
    EXPECT_EQ(dialog.GUID_Config(), IrModelLibrary().models().first().ID_MODEL);
}

TEST_F(frmConfigIRSplitTest, AClickSetsTheCursorInACellThatTheUserHasOpened)
{
    frmConfigIRSplit dialog({});
    button(dialog, "btNew").click();
    dialog.setVisible(true);
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    QTableWidget &cells = grid(dialog);
    const QPoint cell = cells.visualItemRect(cells.item(1, 4)).center();
    const std::function<void()> ways[] = {
        [&] { QTest::mouseDClick(cells.viewport(), Qt::LeftButton, {}, cell); },
        [&] { QTest::keyClick(&cells, Qt::Key_F2); }};
    for (const auto &open : ways) {
        cells.item(1, 4)->setText(u"1"_s);
        QTest::mouseClick(cells.viewport(), Qt::LeftButton, {}, cell);
        open();
        auto *const field = qobject_cast<QLineEdit *>(QApplication::focusWidget());
        ASSERT_TRUE(field);
        QTest::mouseClick(field, Qt::LeftButton, {}, field->rect().center());
        QCoreApplication::processEvents();
        QTest::keyClick(field, Qt::Key_8);
        QTest::keyClick(field, Qt::Key_Return);
        EXPECT_EQ(cells.item(1, 4)->text(), u"18"_s);
    }
}

TEST_F(frmConfigIRSplitTest, ModelsTravelInFiles)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"a.b.sdb"_s);
    DialogAnswers::file = [&](const FileDialog &, bool) { return path; };
    frmConfigIRSplit dialog({});
    button(dialog, "btNew").click();
    const QString GUID = dialog.GUID_Config();
    grid(dialog).item(0, 5)->setText(u"27"_s);
    button(dialog, "btExport").click();
    button(dialog, "btDel").click();
    button(dialog, "btImport").click();
    EXPECT_EQ(dialog.GUID_Config(), GUID);
    EXPECT_EQ(grid(dialog).item(0, 5)->text(), u"27"_s);

    ASSERT_TRUE(QFile::resize(path, 100));
    button(dialog, "btImport").click();
    EXPECT_THAT(messages,
        ElementsAre(u"File exported successfully"_s, u"Do you want delete the configuration?"_s,
            u"File imported successfully"_s,
            testing::ResultOf(
                [](const QString &text) { return text.startsWith(u"Unable to import file"_s); },
                true)));
}

TEST_F(frmConfigIRSplitTest, UnitsTakeTheModelThatIsConfirmed)
{
    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    auto *const unit = new IrSplit;
    auto *const other = new IrSplit;
    sheet.add(unit);
    sheet.add(other);
    const PropertyWindow open = propertyWindow({2156, "CUSTOMIRSPLIT", Edit::Window()});
    ASSERT_TRUE(open);
    const auto end = [&](bool confirm) {
        QTimer::singleShot(0, [confirm] {
            auto *const dialog = qobject_cast<QDialog *>(qApp->activeModalWidget());
            dialog->findChild<QComboBox *>(u"cmbMarca"_s)->setCurrentIndex(1);
            confirm ? dialog->accept() : void(dialog->close());
        });
        open(project, {unit}, {}, nullptr);
    };
    end(false);
    EXPECT_EQ(unit->GUID_Config, QString());
    end(true);
    EXPECT_EQ(unit->GUID_Config, IrModelLibrary().models().at(1).ID_MODEL);
    EXPECT_EQ(unit->CollectioConfig().size(), 5);
    EXPECT_EQ(other->GUID_Config, QString());

    // A look gives the model that is shown to all that have none.
    auto *const third = new IrSplit;
    sheet.add(third);
    const auto look = [&](const Targets &units) {
        QTimer::singleShot(0, [] { qobject_cast<QDialog *>(qApp->activeModalWidget())->accept(); });
        open(project, units, {}, nullptr);
    };
    look({other, unit, third});
    EXPECT_EQ(unit->GUID_Config, IrModelLibrary().models().at(1).ID_MODEL);
    EXPECT_EQ(other->GUID_Config, IrModelLibrary().models().at(0).ID_MODEL);
    EXPECT_EQ(third->GUID_Config, other->GUID_Config);
    third->GUID_Config.clear();
    look({unit, other, third});
    EXPECT_EQ(other->GUID_Config, IrModelLibrary().models().at(0).ID_MODEL);
    EXPECT_EQ(third->GUID_Config, unit->GUID_Config);

    // A change of a model in use belongs to the project too, even if nothing is confirmed.
    IrModel model = *IrModelLibrary().model(unit->GUID_Config);
    model.modes.first().HighestTemperature = 27;
    project.setProjectModified(false);
    end(false);
    EXPECT_FALSE(project.ProjectModified());
    QTimer::singleShot(0, [&] {
        IrModelLibrary().save(model);
        qobject_cast<QDialog *>(qApp->activeModalWidget())->close();
    });
    open(project, {unit}, {}, nullptr);
    EXPECT_TRUE(project.ProjectModified());
}

TEST_F(frmConfigIRSplitTest, WithoutALibraryThereIsNothingToChoose)
{
    QFile::remove(DocsFolder() + "/Data/IrSplit.mdb"_L1);
    frmConfigIRSplit dialog({});
    EXPECT_EQ(shown(dialog), u" (read only)"_s);
    button(dialog, "btSaveAs").click();
    dialog.accept();
    EXPECT_EQ(dialog.result(), QDialog::Rejected);
    EXPECT_THAT(messages, ElementsAre(u"You must select a configuration"_s));
}
