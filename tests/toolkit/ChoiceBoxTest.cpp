#include "toolkit/ChoiceBox.h"

#include <QLineEdit>
#include <QTest>

using namespace Qt::StringLiterals;

TEST(ChoiceBoxTest, AnArrowGoesOnFromWhatIsTypedAndIsOneChoice)
{
    constexpr int former = 3;
    const struct
    {
        const char *typed;
        Qt::Key key;
        int chosen;
        Qt::KeyboardModifiers with;
    } cases[] = {
        {"OFF", Qt::Key_Up, 0, {}}, {"ON", Qt::Key_Up, 0, {}},
        {"10 min", Qt::Key_Down, 6, Qt::KeypadModifier}, {"OFF", Qt::Key_PageDown, 2, {}},
        {"5 min", Qt::Key_PageUp, former, {}},
        {"10 min", Qt::Key_Up, 4, {}}, // The one between can't be chosen.
        {"5", Qt::Key_Up, 2, {}},      // Several or none read so: from the former one.
        {"Nothing", Qt::Key_Down, 4, {}},
        {"10 m", Qt::Key_Down, 6, Qt::AltModifier}, // Opens the list.
    };
    for (const auto &[typed, key, chosen, with] : cases) {
        ChoiceBox list;
        list.addItems({u"ON"_s, u"OFF"_s, u"Dim"_s, u"5 s"_s, u"5 min"_s, u"Later"_s, u"10 min"_s});
        list.setItemData(5, 0, Qt::UserRole - 1); // Its flags.
        list.setCurrentIndex(former);
        list.lineEdit()->selectAll();
        QList<int> heard;
        QObject::connect(&list, &QComboBox::activated, [&](int entry) { heard.append(entry); });
        QTest::keyClicks(&list, typed);
        QTest::keyClick(&list, key, with);
        QTest::keyClick(&list, Qt::Key_Enter);
        EXPECT_EQ(list.currentIndex(), chosen) << typed;
        EXPECT_EQ(list.currentText(), list.itemText(chosen)) << typed;
        EXPECT_EQ(heard, chosen == former ? QList<int>() : QList{chosen}) << typed;
    }
}

TEST(ChoiceBoxTest, KeepsTheEntryOfANameWithABlankAtItsEnd)
{
    ChoiceBox list;
    for (const QString &sheet : {u"Hallway"_s, u"Hall "_s, u"Kitchen"_s})
        list.addItem(sheet, sheet);
    list.setValue(u"Hall "_s);
    EXPECT_EQ(list.value(), u"Hall "_s);
    QTest::keyClick(&list, Qt::Key_Down);
    EXPECT_EQ(list.value(), u"Kitchen"_s);
}
