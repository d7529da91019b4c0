#include "toolkit/EnterFilter.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>

namespace {
/// Keeps Enter to itself, as on desktops with GTK.
template<typename Widget> struct Keeping : Widget
{
    using Widget::Widget;
    bool event(QEvent *event) override
    {
        return event->type() == QEvent::KeyPress || Widget::event(event);
    }
};
} // namespace

TEST(EnterFilterTest, EnterConfirmsADialogFromEachOfItsFields)
{
    EnterFilter filter;
    qApp->installEventFilter(&filter);
    QDialog dialog;
    QPushButton ok(&dialog);
    ok.setDefault(true);
    Keeping<QGroupBox> group(&dialog);
    QLineEdit text(&group);
    Keeping<QCheckBox> box(&group);
    Keeping<QRadioButton> option(&group);
    Keeping<QComboBox> list(&group);
    Keeping<QPushButton> other(&group);
    dialog.show();
    const QSignalSpy confirmed(&ok, &QPushButton::clicked);
    for (QWidget *field : std::initializer_list<QWidget *>{&text, &box, &option, &list, &other})
        QTest::keyClick(field, Qt::Key_Return);
    EXPECT_EQ(confirmed.size(), 4) << "Another button is pressed itself.";
}
