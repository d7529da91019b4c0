#include "toolkit/Members.h"

#include <gmock/gmock.h>

#include <QColor>
#include <QFont>

namespace {

struct Button
{
    Q_GADGET
    Q_PROPERTY(QString Caption MEMBER Caption)
    Q_PROPERTY(QFont Font MEMBER Font)

public:
    QString Caption;
    QFont Font;
    friend bool operator==(const Button &, const Button &) = default;
};

class Base : public QObject
{
    Q_OBJECT
    Q_PROPERTY(int Level MEMBER baseLevel)

public:
    int baseLevel = 0;
};

class Device : public Base
{
    Q_OBJECT
    Q_PROPERTY(int Level MEMBER level)
    Q_PROPERTY(short Small MEMBER small)
    Q_PROPERTY(double Factor MEMBER factor)
    Q_PROPERTY(bool Active MEMBER active)
    Q_PROPERTY(QString ServerIp MEMBER serverIp)
    Q_PROPERTY(QColor BackColor MEMBER backColor)
    Q_PROPERTY(Qt::Orientation Orientation MEMBER orientation)
    Q_PROPERTY(QVariant Value MEMBER value)
    Q_PROPERTY(Button Up MEMBER up)
    Q_PROPERTY(QObject *Owner MEMBER owner)
    Q_PROPERTY(int Fixed READ fixed)

public:
    int fixed() const { return 7; }

    Q_INVOKABLE QVariant Cell(int row, int column) const { return cells.value({row, column}); }
    Q_INVOKABLE void setCell(int row, int column, const QVariant &text)
    {
        cells[{row, column}] = text;
    }
    Q_INVOKABLE QString SetProp(const QString &name, int type, const QString &parent)
    {
        return name + '/' + QString::number(type) + '/' + parent;
    }
    Q_INVOKABLE int SetProp(const QString &) { return 1; }

    int level = 0;
    short small = 0;
    double factor = 0;
    bool active = false;
    QString serverIp;
    QColor backColor;
    Qt::Orientation orientation = Qt::Horizontal;
    QVariant value;
    Button up;
    QObject *owner = nullptr;
    QMap<std::pair<int, int>, QVariant> cells;
};

}

TEST(MembersTest, ConvertsToTheTypeOfTheMember)
{
    struct Case
    {
        const char *name;
        QVariant written;
        QVariant read; ///< Invalid: the value is refused and the member keeps what it has.
    };
    const Case cases[] = {
        {"LEVEL", 5, 5},
        {"level", "12", 12},
        {"level", " 2.5 ", 2},
        {"level", 3.5, 4},
        {"level", true, -1},
        {"level", QVariant::fromValue(Qt::Vertical), 2},
        {"level", "12px", {}},
        {"level", "", {}},
        {"level", 3e10, {}},
        {"level", QVariant(), {}},
        {"small", 70000, {}},
        {"factor", "1E-05", 0.00001},
        {"factor", "0,5", {}},
        {"active", "TRUE", true},
        {"active", "2", true},
        {"active", 0, false},
        {"active", "yes", {}},
        {"serverip", 1.50, "1.5"},
        {"serverip", true, "True"},
        {"serverip", QVariant::fromValue(Qt::Vertical), "2"},
        {"serverip", "0012", "0012"},
        {"backcolor", 255, QColor(255, 0, 0)},
        {"orientation", 2, QVariant::fromValue(Qt::Vertical)},
        {"value", "as it is", "as it is"},
        {"fixed", 1, {}},
        {"nothing", 1, {}},
    };
    for (const Case &c : cases) {
        SCOPED_TRACE(std::string(c.name) + " <- " + c.written.toString().toStdString());
        Device device;
        const QString name = c.name;
        const auto before = GetProp(&device, name);
        EXPECT_EQ(LetProp(&device, name, c.written), c.read.isValid());
        EXPECT_EQ(GetProp(&device, name), c.read.isValid() ? std::optional(c.read) : before);
    }
}

TEST(MembersTest, ReachesMembersOfMembers)
{
    Device device;
    Device owner;
    device.owner = &owner;

    EXPECT_TRUE(LetProp(&device, u"up.caption", "On"));
    EXPECT_TRUE(LetProp(&device, u"UP.FONT.BOLD", "True"));
    for (const double size : {1e9, 0.0})
        EXPECT_TRUE(LetProp(&device, u"Up.Font.Size", size));
    EXPECT_EQ(device.up.Font.pointSizeF(), 1000) << "no text could be laid out";
    EXPECT_TRUE(LetProp(&device, u"Up.Font.Size", 9.75));
    EXPECT_TRUE(LetProp(&device, u"Owner.Up.Caption", "Off"));

    EXPECT_EQ(device.up.Caption, "On");
    EXPECT_TRUE(device.up.Font.bold());
    EXPECT_EQ(GetProp(&device, u"up.font.size"), QVariant(9.75));
    EXPECT_EQ(owner.up.Caption, "Off");
    EXPECT_EQ(owner.baseLevel, 0);

    device.owner = nullptr;
    for (const auto name : {u"Owner.Level", u"Level.Bold", u"Up.Font.Nothing", u"Up.", u".", u""}) {
        EXPECT_FALSE(LetProp(&device, name, 1));
        EXPECT_FALSE(GetProp(&device, name));
    }
    EXPECT_FALSE(GetProp(nullptr, u"Level"));
}

TEST(MembersTest, CallsMethodsAndIndexedMembers)
{
    Device device;
    Device inner;
    device.owner = &inner;

    EXPECT_EQ(CallMember(&device, u"setprop", {"Width", 2.0, "UP"}), QVariant("Width/2/UP"));
    EXPECT_EQ(CallMember(&device, u"SETPROP", {"Width", "2"}), QVariant("Width/2/"));
    EXPECT_EQ(CallMember(&device, u"SetProp", {"Width"}), QVariant(1));
    EXPECT_FALSE(CallMember(&device, u"SetProp", {"Width", "two"}));
    EXPECT_FALSE(CallMember(&device, u"SetProp", {"a", 1, "b", "too many"}));

    EXPECT_TRUE(LetProp(&device, u"owner.cell", "text", {1, 2}));
    EXPECT_EQ(GetProp(&device, u"Owner.Cell", {1, 2}), QVariant("text"));
    EXPECT_EQ(GetProp(&inner, u"CELL", {2, 1}), QVariant());
    EXPECT_FALSE(LetProp(&device, u"Nothing", "text", {1}));
}

#include "MembersTest.moc"
