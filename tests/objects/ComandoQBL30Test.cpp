#include "objects/buttons/ComandoQBL30.h"

#include "DeviceTest.h"
#include "common/Program.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ComandoQBL30Test : public DeviceTest
{
protected:
    ComandoQBL30Test()
    {
        Program::mode().set(ProgramMode::Run);
        button->setSize({1200, 1000});
        QObject::connect(button.get(), &CommandButton::Error,
            [this](int, const QString &message) { errors.append(message); });
    }
    ~ComandoQBL30Test() override { Program::mode().set(ProgramMode::Design); }

    struct Numbers
    {
        int SPE;
        int M;
        int A;
        int PL;
    };
    void configure(const Numbers &numbers)
    {
        LetProp(button.get(), u"Configuratore_SPE", numbers.SPE);
        LetProp(button.get(), u"Configuratore_M", numbers.M);
        LetProp(button.get(), u"Configuratore_A", numbers.A);
        LetProp(button.get(), u"Configuratore_PL", numbers.PL);
    }
    void setLevel(int level, int interface)
    {
        LetProp(button.get(), u"LivelloQBL", level);
        LetProp(button.get(), u"AddInterFaceQBL", interface);
    }

    /// All that a press, a release and the click after it send.
    QStringList use(CommandButton::Side side)
    {
        button->pressButton(side);
        button->releaseButton(side);
        button->clickButton(side);
        return takeSent();
    }

    std::unique_ptr<ComandoQBL30> button = make<ComandoQBL30>();
    QStringList errors;
};

TEST_F(ComandoQBL30Test, ConfiguratorsSelectWhatIsSent)
{
    const struct
    {
        Numbers numbers;
        QStringList down;
        QStringList up = {};
    } cases[] = {
        {{0, 0, 3, 4}, {"*1*1*34##"}},
        {{0, 8, 3, 4}, {"*1*18*34##"}},
        {{0, 9, 12, 0}, {"*1*0*0##"}, {"*1*1*0##"}},
        {{0, 9, 15, 2}, {"*9*0*2##"}, {"*9*1*2##"}},
        {{0, 10, 13, 5}, {"*1*1*#5##"}},
        {{0, 12, 14, 5}, {"*2*2*5##"}, {"*2*1*5##"}},
        {{0, 12, 15, 5}, {"*9*5*5##"}, {"*9*4*5##"}},
        {{0, 13, 3, 4}, {"*2*2*34##", "*2*0*34##"}, {"*2*1*34##", "*2*0*34##"}},
        {{0, 13, 15, 4}, {"*9*5*4##", "*9*3*4##"}, {"*9*4*4##", "*9*3*4##"}},
        {{0, 14, 3, 0}, {"*15*07*30##"}},
        {{0, 15, 3, 4}, {"*1*1*34##", "*1*0*34##"}},
        {{1, 3, 3, 4}, {"*14*0*34##"}, {"*14*1*34##"}},
        {{1, 6, 15, 4}, {"*9*8*4##"}},
        {{2, 0, 3, 4}, {"*1*20*34##"}},
        {{3, 9, 3, 4}, {"*1*10*34##"}},
        {{4, 3, 0, 7}, {"*0*3*07##"}},
    };
    LetProp(button.get(), u"NumPulsante", 7);
    for (const auto &[numbers, down, up] : cases) {
        SCOPED_TRACE(testing::Message() << "SPE " << numbers.SPE << " M " << numbers.M);
        configure(numbers);
        EXPECT_EQ(use(CommandButton::Down), down);
        EXPECT_EQ(button->layout().up.isEmpty(), up.isEmpty());
        button->PressUp();
        EXPECT_EQ(takeSent().isEmpty(), up.size() != 1);
        if (!up.isEmpty()) {
            EXPECT_EQ(use(CommandButton::Up), up);
        }
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ComandoQBL30Test, WrongConfigurationsReportAndSendNothing)
{
    const Numbers wrong[] = {{0, 0, 0, 0}, {0, 0, 16, 1}, {0, 0, 11, 1}, {0, 1, 15, 1},
        {0, 16, 3, 4}, {1, 4, 3, 4}, {1, 7, 3, 4}, {2, 10, 3, 4}, {3, 0, 3, 4}, {4, 0, 3, 4},
        {5, 0, 3, 4}, {4, 1, 15, 4}};
    for (const Numbers &numbers : wrong) {
        SCOPED_TRACE(testing::Message() << "SPE " << numbers.SPE << " M " << numbers.M);
        configure(numbers);
        button->clickButton(CommandButton::Down);
        EXPECT_EQ(std::exchange(errors, {}).size(), 1);
    }
    EXPECT_THAT(takeSent(), IsEmpty());

    configure({0, 0, 15, 2});
    setLevel(4, 0);
    button->PressDwn();
    EXPECT_EQ(errors.size(), 1) << "auxiliary channels aren't on level 4";
}

TEST_F(ComandoQBL30Test, AddressNamesLevelAndInterface)
{
    configure({0, 13, 3, 4});
    setLevel(2, 5);
    EXPECT_THAT(use(CommandButton::Up), ElementsAre("*2*1*34#2#05##", "*2*0*34#2#05##"));
    setLevel(4, 0);
    EXPECT_THAT(use(CommandButton::Up), ElementsAre("*2*1*34##", "*2*0*34##"));
    configure({0, 13, 15, 4});
    setLevel(2, 5);
    EXPECT_THAT(use(CommandButton::Up), ElementsAre("*9*4*4##", "*9*3*4##"))
        << "held channels are always addressed plainly";
}

TEST_F(ComandoQBL30Test, TogglingFollowsTheLight)
{
    configure({0, 0, 3, 4});
    const auto next = [this] {
        button->PressDwn();
        return takeSent().value(0).section('*', 2, 2);
    };
    EXPECT_EQ(next(), "1");
    EXPECT_EQ(next(), "1") << "only the bus tells that the light is on";

    const struct
    {
        const char *frame;
        const char *next;
    } steps[] = {{"*1*1*34##", "0"}, {"*1*0*35##", "0"}, {"*1*0*#3##", "0"}, {"*9*0*34##", "0"},
        {"*1*0*34##", "1"}, {"*1*13*34##", "1"}, {"*1*5*34##", "0"}, {"*1*0*3##", "1"},
        {"*1*1*0##", "0"}, {"*1*0*34#3#00##", "1"}};
    for (const auto &[frame, what] : steps) {
        receive(frame);
        EXPECT_EQ(next(), what) << frame;
    }

    setLevel(4, 1);
    receive("*1*1*34##");
    receive("*1*1*34#4#02##");
    EXPECT_EQ(next(), "1");
    receive("*1*1*34#4#01##");
    EXPECT_EQ(next(), "0");
}

TEST_F(ComandoQBL30Test, SliderAndDimmerShareTheLevel)
{
    configure({3, 4, 3, 4});
    int edits = 0;
    QObject::connect(button.get(), &SheetObject::edited, [&] { ++edits; });
    EXPECT_EQ(button->level(), 50);

    button->slideTo(70);
    EXPECT_THAT(takeSent(), IsEmpty());
    button->PressDwn();
    EXPECT_THAT(takeSent(), ElementsAre("*1*7*34##"));

    receive("*1*3*34##");
    EXPECT_EQ(button->level(), 30);
    EXPECT_EQ(edits, 0) << "using a project doesn't modify it";

    button->SeguiDimmer = false;
    receive("*1*9*34##");
    EXPECT_EQ(button->level(), 30);

    Program::mode().set(ProgramMode::Design);
    button->slideTo(70);
    EXPECT_EQ(button->level(), 30);
}

TEST_F(ComandoQBL30Test, SharesItsHeight)
{
    configure({3, 4, 3, 4});
    button->setPercSliderHeight(30);
    EXPECT_EQ(button->layout().slider, QRectF(0, 0, 1200, 300));
    EXPECT_EQ(button->layout().down, QRectF(0, 300, 1200, 700));
    button->setSliderHeight(200);
    button->setPercSliderHeight(0); // As it is read from a document.
    EXPECT_EQ(button->layout().down, QRectF(0, 200, 1200, 800));
    button->VediSlider = false;
    EXPECT_EQ(button->layout().down, QRectF(0, 0, 1200, 1000));

    const auto skinValue = [this](const QString &name, const QString &value,
                               const QStringList &around) {
        button->SetProp({name, 4, value, around.value(0), around.value(1), around.value(2)});
    };
    skinValue("PercSliderHeight", "40", {"GSlider", "Slider", "qbl_button"});
    EXPECT_EQ(button->PercSliderHeight(), 40);
    EXPECT_EQ(button->SliderHeight(), 0);
    skinValue("ForeColor", "255", {"My_Command_Button", "Up_Button", "qbl_button"});
    skinValue("Size", "14", {"StdFont", "My_Command_Button", "Up_Button"});
    EXPECT_EQ(button->CmdUp().ForeColor, 255);
    EXPECT_EQ(button->CmdUp().Font.pointSizeF(), 14);
    EXPECT_NE(button->CmdDown().ForeColor, 255);
}

} // namespace
