#include "ConsoleAtWork.h"
#include "ExampleHouse.h"

#include "toolkit/GridPainter.h"
#include "toolkit/SkinnedLabel.h"

#include <QLoggingCategory>
#include <QTableWidget>

namespace {

QStringList missingControls; ///< As consoles report them, "frmListT has no control 13".

void noteMissing(QtMsgType, const QMessageLogContext &context, const QString &message)
{
    if (QLatin1StringView(context.category) == "quorvane.skin"_L1)
        missingControls.append(message);
}

/// The consoles of the example house in the default skin, with live data, in a language.
class ConsolesTest : public ExampleHouse, public testing::WithParamInterface<const char *>
{
protected:
    ConsolesTest()
    {
        EXPECT_TRUE(LoadLangLibrary(u"Dravolinex_0301"_s, QString(GetParam())));
        const RunDevices devices(*window.project());
        BindDevices(devices);
        askForStates();
        Program::mode().set(ProgramMode::Run);
        consoles.begin(*window.project(), devices);
        DialogAnswers::message = [](const QString &, int, const QString &) { return AnswerYes; };
        missingControls.clear();
        QLoggingCategory::setFilterRules(u"quorvane.skin.debug=true"_s);
        before = qInstallMessageHandler(noteMissing);
    }
    ~ConsolesTest() override
    {
        DialogAnswers::message = nullptr;
        qInstallMessageHandler(before);
        QLoggingCategory::setFilterRules({});
        consoles.end(false);
        LoadLangLibrary(u"Dravolinex_0301"_s, {});
    }

    DefaultSkin skin;
    ImpiantoQBL20 installation;
    RunConsoles consoles{window, window.sheetWindows(), installation};
    QtMessageHandler before;
};

/// The texts of the control that are written smaller than an operator can read from some steps
/// away, or cut.
QStringList smallTexts(const SkinnedControl &control)
{
    QStringList found;
    const auto look = [&found](const QString &text, double size) {
        constexpr double least = 8.5;
        if (!text.isEmpty() && size < least)
            found.append(u"\"%1\" at %2 points"_s.arg(text).arg(size));
    };
    if (const auto *label = qobject_cast<const SkinnedLabel *>(&control))
        look(label->Caption(), label->captionSize());
    else if (const auto *button = qobject_cast<const MyButton *>(&control))
        look(button->Caption(), button->captionSize());
    else if (const auto *grid = qobject_cast<const SkinnedGrid *>(&control)) {
        const auto &painter = *static_cast<const GridPainter *>(grid->table().itemDelegate());
        for (int row = 0; row < grid->Rows(); ++row) {
            for (int column = 0; column < grid->Cols(); ++column) {
                const QModelIndex cell = grid->table().model()->index(row, column);
                if (row < grid->FixedRows() || !grid->table().visualRect(cell).isEmpty())
                    look(grid->text(row, column), painter.textSize(cell));
            }
        }
    }
    return found;
}

/// What is wrong with what is seen of a console or a pane.
QStringList faults(const ConsoleFace &face)
{
    QStringList found;
    const auto controls = face.findChildren<SkinnedControl *>(Qt::FindDirectChildrenOnly);
    QSet<QString> names;
    for (auto one = controls.begin(); one != controls.end(); ++one) {
        const SkinnedControl &control = **one;
        if (!control.isShown())
            continue;
        const QString name = face.objectName() + u'.' + control.objectName();
        if (!face.rect().contains(control.geometry()))
            found.append(name + " reaches beyond its window"_L1);
        if (const auto *button = qobject_cast<const MyButton *>(&control)) {
            const QString spoken = button->accessibleName();
            if (spoken != (button->Caption().isEmpty() ? button->toolTip() : button->Caption()))
                found.append(name + " is called "_L1 + spoken);
            const QString told = button->Caption() + u'|' + button->toolTip();
            if (told == u'|' || names.contains(told))
                found.append(name + " has no name of its own: "_L1 + told);
            names.insert(told);
        }
        for (const QString &text : smallTexts(control))
            found.append(name + " writes "_L1 + text);
        for (auto other = std::next(one); other != controls.end(); ++other) {
            if ((*other)->isShown() && control.geometry().intersects((*other)->geometry()))
                found.append(name + " overlaps "_L1 + (*other)->objectName());
        }
    }
    return found;
}

QList<ConsoleFace *> faces(const ConsoleWindow &console)
{
    return console.findChildren<ConsoleFace *>(Qt::FindDirectChildrenOnly);
}

/// Looks at the console, clicks each of its buttons once, lets the devices answer and looks again.
QStringList tryOut(ConsoleWindow &console, const std::function<void()> &answer)
{
    QStringList found;
    QSet<QString> clicked;
    const auto look = [&] {
        for (const ConsoleFace *face : faces(console)) {
            if (face->isVisibleTo(&console))
                found += faults(*face);
        }
    };
    const QStringList closers{u"smbutton1"_s, u"smbutton3"_s};
    const auto next = [&]() -> MyButton * {
        for (const ConsoleFace *face : faces(console)) {
            for (auto *button : face->findChildren<MyButton *>()) {
                const QString name = face->objectName() + QString::number(button->WhatsThisHelpID);
                if (button->isVisible() && button->isEnabled() && !clicked.contains(name)
                    && !closers.contains(button->objectName())) {
                    clicked.insert(name);
                    return button;
                }
            }
        }
        return nullptr;
    };
    look();
    if (console.windowTitle().isEmpty())
        found.append(console.objectName() + " has no title"_L1);
    while (MyButton *button = next()) {
        emit button->clicked();
        answer();
        console.refresh();
        look();
    }
    found.removeDuplicates();
    return found;
}

} // namespace

/// A new console joins by itself as soon as a click on an object of the example house opens it.
TEST_P(ConsolesTest, HaveEveryControlAndShowItWhole)
{
    const auto tryShown = [this] {
        for (ConsoleWindow *console : consoles.all()) {
            if (!console->isVisible())
                continue;
            const QStringList found = tryOut(*console, [this] { deliver(); });
            EXPECT_TRUE(found.isEmpty()) << found.join(u'\n').toStdString();
            console->CloseMe();
        }
    };
    consoles.ShowTelecomando();
    tryShown();
    for (DeviceObject *object : consoles.runDevices().all()) {
        consoles.open(object);
        tryShown();
        consoles.openByLongPress(object);
        tryShown();
    }
    // What one variant of a console lacks, another may have.
    for (const ConsoleWindow *console : consoles.all()) {
        for (const ConsoleFace *face : faces(*console)) {
            for (const SkinnedControl *control : face->findChildren<SkinnedControl *>()) {
                missingControls.removeAll(
                    u"%1 has no control %2"_s.arg(face->objectName()).arg(control->code()));
            }
        }
    }
    missingControls.removeDuplicates();
    EXPECT_TRUE(missingControls.isEmpty()) << missingControls.join(u'\n').toStdString();
}

INSTANTIATE_TEST_SUITE_P(Languages, ConsolesTest,
    testing::Values("ENG", "ITA", "GER", "FRA", "SPA", "POR", "FIA", "RUS", "POL", "GRK", "HR",
        "SL", "HUN", "TUR", "ARA", "CHS", "CHT"));
