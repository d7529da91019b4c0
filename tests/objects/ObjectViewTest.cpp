#include "objects/ObjectView.h"

#include "DeviceTest.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "toolkit/Members.h"

#include <QDialog>
#include <QTest>

using testing::IsEmpty;

using ObjectViewTest = DeviceTest;

TEST_F(ObjectViewTest, LampStopsDimmingWhenTheReleaseCantArrive)
{
    const auto lamp = make<AttLuciQBL30>();
    LetProp(lamp.get(), u"Configuratore_A", 1);
    LetProp(lamp.get(), u"Configuratore_PL", 5);
    lamp->setAttMode(AttLuciQBL30::TenSteps);
    qbl->sender = [this](const VelkCommand &command) {
        sent.append(command);
        Timer::singleShot(1, qbl.get(), [=, this] { receive("*#*1##", command.TAG); });
        return 0;
    };
    QWidget window;
    auto *sheet = new QWidget(&window);
    ObjectView view(lamp.get(), sheet);
    window.show();
    QDialog message(&window);
    message.setModal(true);

    const std::function<void()> ends[] = {[&] { message.show(); }, [&] { sheet->hide(); }};
    for (const auto &end : ends) {
        QTest::mousePress(&view, Qt::LeftButton);
        clock.advance(1200);
        EXPECT_EQ(takeSent().size(), 2);
        end();
        clock.advance(5000);
        EXPECT_THAT(takeSent(), IsEmpty());
        message.hide();
        sheet->show();
        QTest::mousePress(&view, Qt::LeftButton);
        end();
        EXPECT_THAT(takeSent(), IsEmpty()) << "nobody has let go, so it was no click";
        message.hide();
        sheet->show();
    }
}
