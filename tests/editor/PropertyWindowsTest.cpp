#include "editor/PropertyWindows.h"

#include "../MessageTest.h"
#include "common/Language.h"
#include "editor/LabelTables.h"
#include "editor/energy/EnergyTable.h"
#include "editor/energy/frmCustomContaimpulsi.h"
#include "editor/frmGruppi.h"
#include "editor/frmSelIMG.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/CentraleT.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "toolkit/PropertyGrid.h"

#include <QApplication>
#include <QComboBox>
#include <QFileSystemModel>
#include <QImage>
#include <QImageReader>
#include <QLabel>
#include <QLineEdit>
#include <QListView>
#include <QPushButton>
#include <QSpinBox>
#include <QTabBar>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>
#include <QTreeView>

using namespace Qt::StringLiterals;

namespace {

class PropertyWindowsTest : public MessageTest
{
protected:
    /// Does it in the next dialog that opens, which must be closed by it.
    static void inDialog(const std::function<void(QDialog &)> &use)
    {
        QTimer::singleShot(0, [use] { use(*qobject_cast<QDialog *>(qApp->activeModalWidget())); });
    }
    static void click(QWidget &dialog, const char *name)
    {
        dialog.findChild<QPushButton *>(QString(name))->click();
    }
    static void set(QDialog &dialog, const QString &key, const QVariant &value)
    {
        for (PropertyGrid *grid : dialog.findChildren<PropertyGrid *>()) {
            if (!grid->rows().row(key))
                continue;
            grid->setCurrentIndex(grid->rows().indexOf(key));
            grid->setCurrentValue(value);
        }
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
};

}

TEST_F(PropertyWindowsTest, GroupsAreNumbersThatDiffer)
{
    frmGruppi dialog(u"|3|7|"_s);
    const auto box = [&](int i) { return dialog.findChild<QSpinBox *>(u"txtGruppo%1"_s.arg(i)); };
    dialog.show();
    EXPECT_EQ(box(1)->value(), 7);
    QTest::keyClicks(box(0), "300");
    EXPECT_EQ(box(0)->value(), 255);
    box(1)->setFocus();
    QTest::keyClick(box(1), Qt::Key_Enter);
    EXPECT_EQ(dialog.focusWidget(), box(2));
    box(9)->setFocus();
    QTest::keyClick(box(9), Qt::Key_Enter);
    EXPECT_EQ(dialog.focusWidget(), box(0));

    box(4)->setValue(7);
    click(dialog, "cmdOk");
    EXPECT_EQ(messages, QStringList(GetLangString(1851)));
    EXPECT_TRUE(dialog.isVisible());
    box(4)->setValue(12);
    box(1)->selectAll();
    for (const Qt::Key key : {Qt::Key_Delete, Qt::Key_Enter})
        QTest::keyClick(box(1), key);
    click(dialog, "cmdOk");
    EXPECT_EQ(dialog.groups(), u"|255|12|"_s);
}

TEST_F(PropertyWindowsTest, APictureIsOneThatCanBeShown)
{
    const QTemporaryDir folder;
    QImage(60, 20, QImage::Format_RGB32).save(folder.filePath(u"a.png"_s));
    QFile broken(folder.filePath(u"b.png"_s));
    ASSERT_TRUE(broken.open(QIODevice::WriteOnly) && broken.write("no picture"));
    broken.close();

    frmSelIMG chooser(QPixmap(), {50, 50});
    auto *const folders = chooser.findChild<QTreeView *>(u"Dir1"_s);
    auto *const files = chooser.findChild<QListView *>(u"File1"_s);
    const auto index = [](QAbstractItemView *view, const QString &path) {
        return qobject_cast<QFileSystemModel *>(view->model())->index(path);
    };
    const auto canConfirm = [&] {
        return chooser.findChild<QPushButton *>(u"cmdOk"_s)->isEnabled();
    };
    folders->setCurrentIndex(index(folders, folder.path()));
    EXPECT_TRUE(chooser.FileSel().isEmpty());
    EXPECT_FALSE(canConfirm());
    files->setCurrentIndex(index(files, broken.fileName()));
    EXPECT_FALSE(canConfirm());
    auto *const preview = chooser.findChild<QLabel *>(u"ingAnte"_s);
    EXPECT_EQ(preview->text(), GetLangString(InvalidFile));
    chooser.accept(); // By a double click.
    EXPECT_EQ(chooser.result(), QDialog::Rejected);

    files->setCurrentIndex(index(files, folder.filePath(u"a.png"_s)));
    EXPECT_TRUE(canConfirm());
    EXPECT_FALSE(preview->pixmap().isNull());
    folders->setCurrentIndex(index(folders, u"/"_s));
    EXPECT_FALSE(canConfirm());
    EXPECT_EQ(preview->text(), u"");
    folders->setCurrentIndex(index(folders, folder.path()));
    EXPECT_FALSE(files->selectionModel()->hasSelection());
    files->setCurrentIndex(index(files, folder.filePath(u"a.png"_s)));
    answer = AnswerNo;
    chooser.accept();
    EXPECT_EQ(messages, QStringList(GetLangString(2588)));
    EXPECT_EQ(chooser.result(), QDialog::Rejected);
    answer = AnswerYes;
    chooser.accept();
    EXPECT_EQ(chooser.result(), QDialog::Accepted);
    EXPECT_EQ(chooser.FileSel(), folder.filePath(u"a.png"_s));
}

TEST_F(PropertyWindowsTest, AFolderThatWasLookedIntoIsNoPicture)
{
    const QTemporaryDir folder;
    ASSERT_TRUE(QDir(folder.path()).mkdir(u"inner"_s));
    QImage(6, 2, QImage::Format_RGB32).save(folder.filePath(u"a.png"_s));
    ASSERT_TRUE(QFile::copy(folder.filePath(u"a.png"_s), folder.filePath(u"never-read.svgz"_s)));
    frmSelIMG chooser(QPixmap(), {50, 50});
    auto *const folders = chooser.findChild<QTreeView *>(u"Dir1"_s);
    const auto *const files = chooser.findChild<QListView *>(u"File1"_s);
    const auto shown = [&] {
        QStringList names;
        for (int row = 0; row < files->model()->rowCount(files->rootIndex()); ++row)
            names.append(files->model()->index(row, 0, files->rootIndex()).data().toString());
        return names;
    };
    for (const QString &path : {folder.path(), folder.filePath(u"inner"_s), folder.path()})
        folders->setCurrentIndex(qobject_cast<QFileSystemModel *>(folders->model())->index(path));
    EXPECT_TRUE(QTest::qWaitFor([&] { return shown().contains(u"a.png"_s); }));
    EXPECT_EQ(shown(), QStringList(u"a.png"_s));
}

TEST_F(PropertyWindowsTest, PicturesAreLookedForWhereTheLastOneWas)
{
    const QTemporaryDir folder;
    ASSERT_TRUE(QDir(folder.path()).mkpath(u"a/b"_s));
    const auto shown = [](const frmSelIMG &chooser) {
        auto *const folders = chooser.findChild<QTreeView *>(u"Dir1"_s);
        return qobject_cast<QFileSystemModel *>(folders->model())
            ->filePath(folders->currentIndex());
    };
    {
        frmSelIMG chooser(QPixmap(), {50, 50});
        auto *const folders = chooser.findChild<QTreeView *>(u"Dir1"_s);
        folders->setCurrentIndex(
            qobject_cast<QFileSystemModel *>(folders->model())->index(folder.filePath(u"a/b"_s)));
    }
    EXPECT_EQ(shown(frmSelIMG(QPixmap(), {50, 50})), folder.filePath(u"a/b"_s));
    QDir(folder.filePath(u"a"_s)).removeRecursively();
    EXPECT_EQ(shown(frmSelIMG(QPixmap(), {50, 50})), folder.path());
}

TEST_F(PropertyWindowsTest, APlanIsShrunkToTheSheetThatItIsTheBackgroundOf)
{
    const QTemporaryDir folder;
    const struct
    {
        const char *format;
        bool isStretched; // It fills the sheet and needs all that is to be seen in it.
        QSize size;
    } plans[] = {
        {"png", false, {1500, 10}}, {"jpeg", false, {1500, 10}}, {"png", true, {3000, 20}}};
    for (const auto &[format, isStretched, size] : plans) {
        sheet.Stretch = isStretched;
        const QString plan = folder.filePath(u"plan."_s + format);
        ASSERT_TRUE(QImage(3000, 20, QImage::Format_RGB32).save(plan));
        inDialog([&](QDialog &dialog) {
            const auto choose = [&](const QString &list, const QString &path) {
                auto *const view = dialog.findChild<QAbstractItemView *>(list);
                view->setCurrentIndex(qobject_cast<QFileSystemModel *>(view->model())->index(path));
            };
            choose(u"Dir1"_s, folder.path());
            choose(u"File1"_s, plan);
            dialog.accept();
        });
        const PropertyRow &row = *propertyRow(sheet, u"Picture");
        EXPECT_TRUE(propertyWindow(row)(project, {&sheet}, row.name, nullptr));
        EXPECT_EQ(QImage(sheet.Picture).size(), size);
        EXPECT_EQ(QImageReader::imageFormat(sheet.Picture), format);
        EXPECT_EQ(QImage(plan).width(), 3000) << "the user's own stays as it is";
    }
    EXPECT_THAT(messages, testing::IsEmpty());
}

TEST_F(PropertyWindowsTest, TellsThatACommandIsNotForAllButtons)
{
    SendVelk first;
    SendVelk second;
    SendVelk third;
    for (SendVelk *button : {&first, &second, &third})
        button->setVELKCMDdwn(u"*1*1*11##"_s);
    second.SingleIP = false;
    inDialog([](QDialog &dialog) {
        dialog.findChild<QAbstractButton *>(u"chkRegDWN"_s)->click();
        click(dialog, "cmdOk");
    });
    const PropertyRow &row = *propertyRow(first, u"COMANDOVELK");
    EXPECT_TRUE(propertyWindow(row)(project, {&first, &second, &third}, row.name, nullptr));
    EXPECT_EQ(messages, QStringList(GetLangString(2559)));
    EXPECT_FALSE(second.property("EnableRegDWN").toBool());
    EXPECT_TRUE(third.property("EnableRegDWN").toBool());
}

TEST_F(PropertyWindowsTest, ALookAtTheFirstChangesNoneThatHasItsOwn)
{
    SendVelk lights;
    SendVelk shutters;
    SendVelk without;
    lights.setVELKCMDdwn(u"*1*0*0##"_s);
    lights.setVELKCMDUp(u"##"_s); // Of an older project: it is stored otherwise now.
    shutters.setVELKCMDdwn(u"*2*1*0##"_s);
    for (SendVelk *button : {&lights, &shutters}) {
        auto gateway = std::make_shared<cServerData>();
        gateway->RemoteIP = button == &lights ? u"10.0.0.1"_s : u"10.0.0.2"_s;
        button->ServerDataSet(gateway);
    }
    for (const QLatin1StringView name : {"COMANDOVELK"_L1, "CUSTOMMULTIIP"_L1}) {
        inDialog([](QDialog &dialog) { click(dialog, "cmdOk"); });
        propertyWindow({0, name.data(), Edit::Window()})(
            project, {&lights, &shutters, &without}, name, nullptr);
    }
    EXPECT_EQ(shutters.VELKCMDdwn(), u"*2*1*0##"_s);
    EXPECT_EQ(shutters.ServerDataGetAll().first()->RemoteIP, u"10.0.0.2"_s);
    ASSERT_EQ(without.ServerDataGetAll().size(), 1);
    EXPECT_EQ(without.ServerDataGetAll().first()->RemoteIP, u"10.0.0.1"_s);
}

TEST_F(PropertyWindowsTest, AUnitForFourZonesKeepsItsScenarios)
{
    CentraleT large;
    CentraleT small;
    small.setTermoType(CentraleT::For4Zones);
    small.SetPRGLabels(ProgramLabels::HeatingScenarios, 1, u"kept"_s);
    small.SetPRGLabels(ProgramLabels::HeatingPrograms, 3, u"its own"_s);
    const auto name = [](QDialog &dialog) {
        set(dialog, u"1_2"_s, u"Night"_s);
        set(dialog, u"3_1"_s, u"Party"_s);
        click(dialog, "cmdOk");
    };
    const auto label = [](const CentraleT &unit, int type, int number) {
        QString text;
        unit.GetPRGLabels(type, number, text);
        return text;
    };
    inDialog(name);
    EXPECT_TRUE(editProgramLabels({&small, &large}, nullptr));
    EXPECT_EQ(label(small, 1, 2), u"Night"_s);
    EXPECT_EQ(label(large, 1, 2), u"Night"_s);
    EXPECT_EQ(label(small, 3, 1), u"kept"_s);
    EXPECT_EQ(label(small, 1, 3), u"its own"_s) << "They differ, and nobody touched the cell.";
    inDialog(name);
    EXPECT_TRUE(editProgramLabels({&large}, nullptr));
    EXPECT_EQ(label(large, 3, 1), u"Party"_s);
    inDialog([](QDialog &dialog) {
        set(dialog, u"1_2"_s, u"Day"_s);
        dialog.reject();
    });
    EXPECT_FALSE(editProgramLabels({&large}, nullptr));
    EXPECT_EQ(label(large, 1, 2), u"Night"_s);
}

TEST_F(PropertyWindowsTest, SourcesAreNumberedWithoutAGap)
{
    Sorgente matrix;
    inDialog([this](QDialog &dialog) {
        for (const int number : {1, 2, 3, 4})
            set(dialog, u"SOURCE_%1_ENABLED"_s.arg(number), false);
        click(dialog, "cmdOk");
        set(dialog, u"SOURCE_2_ENABLED"_s, true);
        click(dialog, "cmdOk");
        EXPECT_EQ(messages, (QStringList{GetLangString(2022), GetLangString(2021)}));
        set(dialog, u"SOURCE_1_ENABLED"_s, true);
        set(dialog, u"SOURCE_2_TYPE"_s, 1);
        set(dialog, u"AMBIENTE_8"_s, u"Bath"_s);
        click(dialog, "cmdOk");
    });
    EXPECT_TRUE(editSources({&matrix}, nullptr));
    EXPECT_TRUE(matrix.GetMMSource(2)->Enabled);
    EXPECT_EQ(matrix.GetMMSource(2)->TypeSource, 1);
    EXPECT_EQ(matrix.GetMMAmbiente(8), u"Bath"_s);
}

TEST_F(PropertyWindowsTest, APriceTypedAtOnceAfterTheClickGoesIntoTheMarkedCell)
{
    Tariffs tariffs;
    tariffs.Add({.ID = 1, .Description = u"Bought"_s, .TariffValue = 0.32});
    tariffs.Add({.ID = 2, .Description = u"Sold"_s, .TariffValue = 0.08});
    project.setTariffs(tariffs);
    frmCustomContaimpulsi dialog(project, Contaimpulsi::Energy);
    auto &shown = *dialog.findChild<EnergyTable *>(u"grdTariffe"_s);
    shown.setCurrentCell(0, 3);
    dialog.show();
    QTest::mouseClick(
        shown.viewport(), Qt::LeftButton, {}, shown.visualItemRect(shown.item(0, 3)).center());
    auto *const editor = shown.viewport()->findChild<QLineEdit *>();
    ASSERT_TRUE(editor);
    QTest::mouseDClick(editor, Qt::LeftButton);
    QTest::keyClicks(editor, u"0.5"_s);
    QTest::keyClick(editor, Qt::Key_Return);
    QCoreApplication::processEvents();
    EXPECT_EQ(shown.value(0, 3), u"0.5"_s);
    EXPECT_EQ(shown.value(1, 3), u"0.08"_s);
    EXPECT_TRUE(dialog.isVisible()) << "Enter was for the cell.";

    shown.setCurrentCell(0, 1);
    QTest::keyClick(&shown, Qt::Key_Tab);
    EXPECT_EQ(shown.currentColumn(), 3) << "The family can't be changed.";

    const QVariant currency = shown.value(0, 4);
    QTest::mouseClick(
        shown.viewport(), Qt::LeftButton, {}, shown.visualItemRect(shown.item(0, 4)).center());
    auto *const list = shown.viewport()->findChild<QComboBox *>();
    ASSERT_TRUE(list);
    EXPECT_TRUE(dialog.findChild<QListView *>()->isVisible()) << "One click offers the entries.";
    QTest::keyClicks(list, u"Doubloons"_s);
    QTest::keyClick(list, Qt::Key_Return);
    EXPECT_EQ(messages, QStringList(GetLangString(WrongEntry)));
    EXPECT_EQ(shown.value(0, 4), currency);

    shown.enterCell(1, 3);
    auto *const price = qobject_cast<QLineEdit *>(shown.indexWidget(shown.currentIndex()));
    ASSERT_TRUE(price);
    QTest::mouseClick(price, Qt::LeftButton);
    QCoreApplication::processEvents();
    EXPECT_EQ(price->selectedText(), u"0.08"_s) << "It has opened by itself.";
    QTest::keyClicks(price, u"0.x"_s);
    QTest::keyClick(price, Qt::Key_Tab);
    EXPECT_EQ(messages.size(), 2);
    EXPECT_EQ(shown.currentIndex(), shown.model()->index(1, 3)) << "It is typed anew there.";
}

TEST_F(PropertyWindowsTest, ARefusedPriceIsTypedAnewOnItsPage)
{
    Tariffs tariffs;
    tariffs.Add({.ID = 1, .TariffValue = 0.32});
    project.setTariffs(tariffs);
    auto *const meter = new Contaimpulsi;
    sheet.add(meter);
    frmCustomContaimpulsi dialog(project, *meter);
    dialog.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    dialog.findChild<EnergyTable *>(u"grdTariffe"_s)->enterCell(0, 3);
    QTest::keyClicks(QApplication::focusWidget(), u"0.x"_s);

    const auto &tabs = *dialog.findChild<QTabBar *>();
    const QPoint other = tabs.tabRect(1).center();
    const QPoint mouse = QCursor::pos();
    QCursor::setPos(tabs.mapToGlobal(other));
    QTest::mouseClick(dialog.windowHandle(), Qt::LeftButton, {}, tabs.mapTo(&dialog, other));
    QCoreApplication::processEvents();
    QCursor::setPos(mouse);
    EXPECT_EQ(tabs.currentIndex(), 0);
    const auto *const price = qobject_cast<QLineEdit *>(QApplication::focusWidget());
    ASSERT_TRUE(price);
    EXPECT_EQ(price->selectedText(), u"0.32"_s);

    messages.clear();
    QTest::keyClicks(QApplication::focusWidget(), u"0.x"_s);
    const auto &cancel = *dialog.findChild<QPushButton *>(u"cmdCancel"_s);
    QTest::mouseClick(
        dialog.windowHandle(), Qt::LeftButton, {}, cancel.mapTo(&dialog, cancel.rect().center()));
    EXPECT_FALSE(dialog.isVisible());
    EXPECT_EQ(messages, QStringList()) << "Who cancels corrects nothing.";
}

TEST_F(PropertyWindowsTest, MetersAndTariffsAreCheckedBeforeAnyIsWritten)
{
    Tariffs tariffs;
    tariffs.Add({.ID = 1, .Description = u"Gas"_s, .TariffFamilies = Contaimpulsi::Gas});
    tariffs.Add({.ID = 2, .Description = u"Day"_s});
    project.setTariffs(tariffs);
    auto *const load = new ElettroDLNK;
    load->ActuatorVerBTariff = 2;
    auto *const gas = new Contaimpulsi;
    gas->setProperty("TariffFamilies", Contaimpulsi::Gas);
    gas->SetInterface({.Address = 9, .TariffID = 1});
    auto *const meter = new Contaimpulsi;
    for (SheetObject *object : QList<SheetObject *>{load, gas, meter})
        sheet.add(object);
    project.setProjectModified(false);
    {
        frmCustomContaimpulsi unchanged(project, *gas);
        unchanged.accept();
        EXPECT_EQ(unchanged.result(), QDialog::Accepted);
        EXPECT_FALSE(project.ProjectModified());
    }

    frmCustomContaimpulsi dialog(project, *meter);
    auto &shown = *dialog.findChild<EnergyTable *>(u"grdTariffe"_s);
    auto &interfaces = *dialog.findChild<EnergyTable *>(u"grdInterface"_s);
    ASSERT_EQ(shown.rowCount(), 1);
    shown.setCurrentCell(0, 1);
    click(dialog, "cmdDelete");
    click(dialog, "cmdAdd");
    EXPECT_EQ(shown.value(0, 0), 3) << "The load is still linked to number 2.";
    shown.setValue(0, 3, u"0,25"_s);
    for (const QString &price : {u"0.30 €"_s, u"1.250,50"_s, u""_s}) {
        shown.setValue(0, 3, price);
        EXPECT_EQ(shown.value(0, 3), u"0.25"_s);
        EXPECT_EQ(messages.takeLast(), GetLangString(2344));
    }
    click(dialog, "cmdAddInterface");
    click(dialog, "cmdAddInterface");
    EXPECT_EQ(interfaces.currentRow(), 1);
    dialog.accept();
    EXPECT_EQ(interfaces.currentRow(), 0) << "the one that lacks a tariff";
    interfaces.setValue(0, 4, 3);
    interfaces.setValue(1, 4, 3);
    interfaces.setValue(0, 0, 300);
    dialog.accept();
    interfaces.setValue(0, 0, 1);
    dialog.accept();
    interfaces.setValue(0, 0, 9);
    dialog.accept();
    EXPECT_EQ(messages,
        (QStringList{GetLangString(2395), GetLangString(2205), GetLangString(2206),
            GetLangString(2207), GetLangString(2396)}));
    EXPECT_FALSE(project.ProjectModified());

    interfaces.setValue(0, 0, 2);
    dialog.accept();
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    EXPECT_EQ(std::as_const(project).tariffs().Item(3)->TariffValue, 0.25);
    EXPECT_TRUE(project.tariffs().Item(1));
    EXPECT_EQ(load->ActuatorVerBTariff, 0);
    EXPECT_EQ(meter->GetInterfaceNumber(), 2);

    auto *const other = new Contaimpulsi;
    other->setInterfaces(meter->interfaces());
    sheet.add(other);
    frmCustomContaimpulsi again(project, *meter);
    again.findChild<EnergyTable *>(u"grdInterface"_s)->setValue(0, 1, u"Pool"_s);
    QTimer::singleShot(0, &again, [] {
        if (QWidget *const question = QApplication::activeModalWidget())
            question->close();
    });
    again.accept();
    EXPECT_EQ(other->GetInterface(1)->Description, u"Pool") << "without a question";
}
