#include "../MessageTest.h"
#include "../OwnHome.h"

#include "app/MDIForm1.h"
#include "app/project/frmPWD.h"
#include "common/FileDialogs.h"
#include "common/Language.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "objects/airconditioning/IrSplit.h"
#include "project/ProjectFile.h"

#include <QApplication>
#include <QLineEdit>
#include <QProxyStyle>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>
#include <QTreeWidget>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// As under Plasma.
class OneClickStyle : public QProxyStyle
{
public:
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
        QStyleHintReturn *answer) const override
    {
        return hint == SH_ItemView_ActivateItemOnSingleClick
            || QProxyStyle::styleHint(hint, option, widget, answer);
    }
};

/// Answers the dialogs that come up while a command runs.
class ImportCommandsTest : public MessageTest
{
protected:
    ImportCommandsTest()
    {
        auto project = std::make_unique<Project>();
        project->addSheet(u"Hall"_s);
        window.setProject(std::move(project));
        DialogAnswers::file = [this](const FileDialog &, bool) { return chosen; };
        QObject::connect(&timer, &QTimer::timeout, [this] {
            if (auto *prompt = qobject_cast<frmPWD *>(QApplication::activeModalWidget())) {
                prompt->findChild<QLineEdit *>()->setText(password);
                prompt->accept();
            }
        });
        timer.start(1);
    }
    ~ImportCommandsTest() override { DialogAnswers::file = nullptr; }

    QString write(const QString &name, const QByteArray &content) const
    {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
        return file.fileName();
    }
    /// Opens the window, loads the chosen project and gives the window to the user.
    void importSheets(const std::function<void(QDialog &)> &use)
    {
        QTimer::singleShot(0, &window, [use] {
            auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget());
            dialog->findChild<QPushButton *>(u"cmdPrj"_s)->click();
            use(*dialog);
            dialog->reject();
        });
        window.commands.ab_ToolClick(window.ab.Tools(u"btImportSheet"_s));
    }

    OwnHome home;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    QString chosen;
    QString password;
    QTimer timer;
};

TEST_F(ImportCommandsTest, WhatCantBeReadGetsAClearWord)
{
    Project guarded;
    guarded.addSheet(u"Safe"_s);
    guarded.settings()->abilpwd = true;
    guarded.settings()->abilautorun = 1;
    guarded.settings()->pwd = u"secret"_s;
    const QString safe = folder.filePath(u"safe.qvr"_s);
    ASSERT_EQ(ProjectFile::save(guarded, safe), QString());
    const QByteArray newer =
        "<root><signature>DRAVOLINEX</signature><version>4.0.0</version></root>";
    const struct
    {
        QString file;
        int text;
    } cases[] = {
        {write(u"damaged.qvr"_s, "PK\3\4 nothing more"), 423},
        {write(u"foreign.xml"_s, "<html><body/></html>"), 423},
        {write(u"newer.xml"_s, newer), 1944},
        {safe, 320},
    };
    for (const auto &[file, text] : cases) {
        chosen = file;
        messages.clear();
        importSheets([](const QDialog &dialog) {
            EXPECT_EQ(dialog.findChild<QTreeWidget *>(u"TWPrjImport"_s)->topLevelItemCount(), 0);
        });
        EXPECT_THAT(messages, ElementsAre(GetLangString(text))) << file.toStdString();
    }
}

TEST_F(ImportCommandsTest, OlderDevicesNeedASheet)
{
    const Tool command = window.ab.Tools(u"MnuImportKavro"_s);
    EXPECT_TRUE(command.isEnabled());
    window.setProject(std::make_unique<Project>());
    EXPECT_FALSE(command.isEnabled());
    Sheet *const sheet = window.project()->addSheet(u"Hall"_s);
    EXPECT_TRUE(command.isEnabled());
    window.project()->removeSheet(sheet);
    EXPECT_FALSE(command.isEnabled());
}

TEST_F(ImportCommandsTest, ConfirmBringsTheSheetsIn)
{
    IrModel model{u"{00000000-0000-4000-8000-000000000001}"_s, u"Split"_s,
        IrModelLibrary::UserBrand, u"CUSTOM"_s, false, {{1, {}}}};
    Project other;
    auto *const unit = new IrSplit;
    unit->GUID_Config = model.ID_MODEL;
    unit->SetSingleConfig(model, 1, {});
    other.addSheet(u"Hall"_s)->add(unit);
    chosen = folder.filePath(u"other.qvr"_s);
    ASSERT_EQ(ProjectFile::save(other, chosen), QString());
    ASSERT_TRUE(QFile::copy(
        DataFolder() + "/system/IrSplit.bck"_L1, DocsFolder() + "/Data/IrSplit.mdb"_L1));
    model.modes.first().HighestTemperature = 27;
    ASSERT_TRUE(IrModelLibrary().save(model));
    window.project()->setProjectModified(false);
    const auto restore =
        qScopeGuard([style = QApplication::style()->name()] { QApplication::setStyle(style); });
    QApplication::setStyle(new OneClickStyle);
    importSheets([this](const QDialog &dialog) {
        auto *theirs = dialog.findChild<QTreeWidget *>(u"TWPrjImport"_s);
        const QPoint sheet = theirs->visualItemRect(theirs->topLevelItem(0)->child(0)).center();
        for (int click = 0; click < 2; ++click) // It only marks.
            QTest::mouseClick(theirs->viewport(), Qt::LeftButton, {}, sheet);
        QTest::mouseDClick(theirs->viewport(), Qt::LeftButton, {}, sheet);
        EXPECT_FALSE(window.project()->ProjectModified());
        dialog.findChild<QPushButton *>(u"cmdConfirm"_s)->click();
    });
    ASSERT_EQ(window.project()->sheets().size(), 2);
    const auto isAboutModel = [&](const QString &text) { return text.endsWith(model.DESCRI); };
    EXPECT_EQ(window.project()->sheets().last()->Caption(), u"-Hall");
    EXPECT_THAT(messages, ElementsAre(GetLangString(2290), testing::Truly(isAboutModel)))
        << "which settings of the air conditioner count";
}
} // namespace
