#include "settings/frmConfigMon.h"

#include "../MessageTest.h"
#include "common/AppConfig.h"
#include "common/FileDialogs.h"
#include "common/Language.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "project/Project.h"
#include "settings/ParameterGrid.h"
#include "toolkit/Members.h"

#include <QCheckBox>
#include <QComboBox>
#include <QFileInfo>
#include <QLineEdit>
#include <QMetaProperty>
#include <QPushButton>
#include <QTabWidget>
#include <QTest>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class frmConfigMonTest : public MessageTest
{
protected:
    frmConfigMonTest()
    {
        APPConfig.Target = u"BUILDING"_s;
        APPConfig.SetFunctionName(1, u"Lighting"_s);
        project.addSheet(u"Hall"_s);
        project.addSheet(u"Garden"_s);
        settings.fogliodefault = u"GARDEN"_s;
    }
    ~frmConfigMonTest() override
    {
        DialogAnswers::file = nullptr;
        APPConfig = {};
    }

    void open(bool isNew = false)
    {
        dialog.emplace(project, isNew, SheetSizeSelector::Surroundings{QSize(8, 50), 60});
        dialog->show();
    }
    template<typename Control> Control &find(const QString &name) const
    {
        return *dialog->findChild<Control *>(name);
    }
    void resize(int width, int height) const
    {
        find<QComboBox>(u"cmbDimArea"_s).setCurrentIndex(5);
        find<QLineEdit>(u"txtW"_s).setText(QString::number(width));
        find<QLineEdit>(u"txtH"_s).setText(QString::number(height));
    }
    ParameterGrid &grid() const { return find<ParameterGrid>(u"prpGen"_s); }
    void choose(const QString &parameter, const QVariant &value) const
    {
        grid().setCurrentIndex(grid().rows().indexOf(parameter));
        grid().setCurrentValue(value);
    }
    QVariantMap stored() const
    {
        QVariantMap values;
        for (int i = 0; i < settings.metaObject()->propertyCount(); ++i) {
            const QMetaProperty property = settings.metaObject()->property(i);
            values.insert(QLatin1StringView(property.name()), property.read(&settings));
        }
        return values;
    }

    Project project;
    ProjectSettings &settings = *project.settings();
    std::optional<frmConfigMon> dialog;
};

TEST_F(frmConfigMonTest, ConfirmsWhatItCannotShowAsItWas)
{
    settings.nomeprj = u"A name with more than twenty characters"_s;
    settings.fogliodefault = u"Gone"_s;
    settings.prj_w_h = 9;
    settings.to_wait = 75;
    settings.enable_delaysync = 7;
    settings.function_0 = 1;
    project.setProjectModified(false);
    const QVariantMap before = stored();
    open();
    dialog->accept();
    EXPECT_EQ(stored(), before);
    EXPECT_TRUE(project.ProjectModified());
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(frmConfigMonTest, StoresEachControlInItsSetting)
{
    open();
    EXPECT_EQ(find<QComboBox>(u"cmbFogli"_s).currentText(), u"Garden");
    find<QLineEdit>(u"txtNomePRJ"_s).setText(u"Villa"_s);
    find<QLineEdit>(u"txtPWD"_s).setText(u"1234"_s);
    find<QComboBox>(u"cmbFogli"_s).setCurrentIndex(0);
    for (const QString &name : {u"chkAbilPWD"_s, u"chkAutoRun"_s, u"chkFullScreen"_s, u"chkBeep"_s,
             u"OptProjectType1"_s, u"chkAbilQBL"_s, u"function_1"_s})
        find<QAbstractButton>(name).click();
    const std::pair<QString, QVariant> chosen[] = {{u"enable_alarmmanager"_s, false},
        {u"enable_delaysync"_s, 9999}, {u"enable_delaypresentation"_s, 300},
        {u"enable_presentationtoolbar"_s, true}, {u"enabled"_s, true}, {u"gateway"_s, true}};
    for (const auto &[parameter, value] : chosen)
        choose(parameter, value);
    dialog->accept();

    const std::pair<const char *, QVariant> expected[] = {{"nomeprj", u"Villa"_s},
        {"fogliodefault", u"Hall"_s}, {"abilpwd", true}, {"pwd", u"1234"_s}, {"abilautorun", 1},
        {"fullscreen", true}, {"beep", 0}, {"tipo_progetto", 1}, {"abilitato", false},
        {"function_1", 1}, {"enable_alarmmanager", false}, {"enable_delaysync", 9999},
        {"enable_delaypresentation", 300}, {"enable_presentationtoolbar", true}, {"enabled", true},
        {"gateway", true}, {"information", false}};
    for (const auto &[setting, value] : expected)
        EXPECT_EQ(settings.property(setting), value) << setting;
}

TEST_F(frmConfigMonTest, ANewPasswordTakesThePlaceOfTheOld)
{
    settings.pwd = u"old"_s;
    open();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&*dialog));
    find<QAbstractButton>(u"chkAbilPWD"_s).click();
    QTest::keyClick(dialog->focusWidget(), Qt::Key_Backspace);
    dialog->accept();
    EXPECT_THAT(messages, ElementsAre(GetLangString(972)));
    QTest::keyClicks(dialog->focusWidget(), "1234");
    dialog->accept();
    EXPECT_TRUE(settings.isProtected());
    EXPECT_EQ(settings.pwd, "1234");
}

TEST_F(frmConfigMonTest, ParametersCanBeChangedOnlyWhereTheyCount)
{
    open();
    const auto canChange = [this](const QString &parameter) {
        return grid().rows().row(parameter)->enabled;
    };
    const std::tuple<QString, QString, QVariant> cases[] = {
        {u"enable_presentationtoolbar"_s, u"enable_delaypresentation"_s, 5},
        {u"enable_bannerleft"_s, u"enable_bannercustom"_s, true},
        {u"information"_s, u"enabled"_s, true}};
    for (const auto &[parameter, condition, value] : cases) {
        EXPECT_FALSE(canChange(parameter)) << parameter.toStdString();
        choose(condition, value);
        EXPECT_TRUE(canChange(parameter)) << parameter.toStdString();
    }
    EXPECT_FALSE(canChange(u"enable_consolecommand"_s));

    dialog->accept(); // Details without any kind of them.
    EXPECT_THAT(messages, ElementsAre(GetLangString(2581)));
    EXPECT_TRUE(dialog->isVisible());
    EXPECT_EQ(find<QTabWidget>(u"TabStrip1"_s).currentIndex(), 4);
    EXPECT_FALSE(settings.enabled);
}

TEST_F(frmConfigMonTest, OnlyASizeOfOnesOwnCanBeTyped)
{
    for (const int entry : {1, 2, 6}) {
        settings.prj_w_h = entry;
        open();
        EXPECT_EQ(find<QLineEdit>(u"txtW"_s).isEnabled(), entry == 6) << entry;
    }
}

TEST_F(frmConfigMonTest, RefusesSheetsThatAreTooSmall)
{
    for (const auto &[width, height, isTaken] :
        {std::tuple(639, 480, false), {640, 479, false}, {0, 0, false}, {640, 480, true}}) {
        open();
        resize(width, height);
        dialog->accept();
        EXPECT_EQ(dialog->isVisible(), !isTaken) << width << " x " << height;
        EXPECT_EQ(settings.prj_w == width, isTaken);
    }
}

TEST_F(frmConfigMonTest, ObjectsStayOnSheetsOfAnotherSize)
{
    auto *const label = new SheetLabel;
    auto *const line = new SheetLine;
    project.sheets()[1]->add(label);
    project.sheets()[1]->add(line);
    label->setBounds({1400 * 15, 750 * 15, 100 * 15, 20 * 15});
    line->setEnds({750 * 15, 0}, {1500 * 15, 300 * 15});
    auto *const inside = new SheetLabel;
    project.sheets()[1]->add(inside);
    inside->setTop(202 * 15);
    const QRectF before = label->bounds();
    const QString question = GetLangString(117) + u'\n' + GetLangString(119);

    open();
    resize(1501, 1000);
    answer = AnswerNo;
    dialog->accept();
    EXPECT_TRUE(dialog->isVisible());
    EXPECT_EQ(settings.prj_w, 1500);
    answer = AnswerYes;
    dialog->accept();
    EXPECT_THAT(messages, ElementsAre(question, question));
    EXPECT_EQ(label->bounds(), before) << "it fits";
    EXPECT_EQ(QSize(settings.prj_w, settings.prj_h), QSize(1501, 1000));

    messages.clear();
    open();
    resize(750, 500);
    DialogAnswers::message = [this](const QString &prompt, int, const QString &) {
        messages.append(prompt);
        return prompt == GetLangString(2241) ? answer : AnswerYes;
    };
    answer = AnswerNo;
    dialog->accept();
    EXPECT_EQ(label->bounds(), before);
    answer = AnswerYes;
    dialog->accept();
    EXPECT_THAT(
        messages, ElementsAre(question, GetLangString(2241), question, GetLangString(2241)));
    EXPECT_EQ(label->bounds(), QRectF(650 * 15, 375 * 15, 100 * 15, 20 * 15)) << "at the edge";
    EXPECT_EQ(inside->Top(), 101 * 15) << "on no grid";
    EXPECT_EQ(QPointF(line->X2(), line->Y2()), QPointF(745 * 15, 150 * 15));
}

TEST_F(frmConfigMonTest, TheSettingsOfANewProjectCanOnlyBeConfirmed)
{
    open(true);
    EXPECT_FALSE(find<QPushButton>(u"cmdCancel"_s).isEnabled());
    dialog->reject();
    dialog->close();
    EXPECT_TRUE(dialog->isVisible());
    resize(800, 600);
    dialog->accept();
    EXPECT_FALSE(dialog->isVisible());
    EXPECT_THAT(messages, IsEmpty());
    EXPECT_EQ(settings.prj_h, 600);
}

TEST_F(frmConfigMonTest, TakesPicturesForTheBannerThatCanBeRead)
{
    const QString picture = project.folder() + "/logo.new.bmp"_L1;
    QImage(4, 4, QImage::Format_RGB32).save(picture);
    settings.enable_bannercustom = 1;
    settings.enable_bannerright = u"Old"_s;
    settings.enable_bannerrightfile = u"old.img"_s;
    open();
    DialogAnswers::file = [&](const FileDialog &, bool) { return picture; };
    emit grid().buttonPressed(u"enable_bannerleft"_s);
    DialogAnswers::file = [](const FileDialog &, bool) { return u"/no/such/picture.bmp"_s; };
    emit grid().buttonPressed(u"enable_bannerright"_s);
    EXPECT_EQ(messages, QStringList(GetLangString(InvalidFile)));
    EXPECT_EQ(grid().rows().value(u"enable_bannerleft"_s), u"logo.new"_s);
    const QString lost = project.folder() + "/lost.bmp"_L1;
    QFile::copy(picture, lost);
    DialogAnswers::file = [&](const FileDialog &, bool) { return lost; };
    emit grid().buttonPressed(u"enable_bannerright"_s);
    QFile::remove(lost);
    dialog->accept();
    EXPECT_EQ(messages.last(), CannotSaveText(lost, u"No such file or directory"_s));
    EXPECT_EQ(settings.enable_bannerleft, u"logo.new");
    EXPECT_TRUE(QFileInfo::exists(project.folder() + u'/' + settings.enable_bannerleftfile));
    EXPECT_EQ(settings.enable_bannerright, u"Old");
    EXPECT_EQ(settings.enable_bannerrightfile, u"old.img");
}

} // namespace
