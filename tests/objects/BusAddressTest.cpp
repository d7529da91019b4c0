#include "objects/BusAddress.h"
#include "objects/BusCall.h"

#include <gmock/gmock.h>

TEST(BusAddressTest, WritesThePointAndItsSuffix)
{
    struct Case
    {
        BusAddress address;
        const char *where;
    };
    const Case cases[] = {
        {{.A = 1, .PL = 5}, "15"},
        {{.A = 1, .PL = 12}, "0112"},
        {{.A = 0, .PL = 3}, "03"},
        {{.A = 0, .PL = 15}, "0015"},
        {{.A = 10, .PL = 5}, "1005"},
        {{.A = 10, .PL = 12}, "1012"},
        {{.A = 1, .PL = 5, .level = 4, .interface = 2}, "15#4#02"},
        {{.A = 1, .PL = 5, .level = 3, .interface = 2}, "15"},
        {{.A = 1, .PL = 5, .level = 4, .interface = 0}, "15"},
    };
    for (const Case &c : cases)
        EXPECT_EQ(c.address.where(), c.where);
}

TEST(BusAddressTest, HearsWhatIsAddressedToIt)
{
    const BusAddress lamp{.A = 1, .PL = 5, .Gruppi = "|2|15|"};
    const BusAddress deaf{.A = 1, .PL = 5, .M = 1};
    const BusAddress room10{.A = 10, .PL = 5};
    const BusAddress noRoom{.A = 0, .PL = 15};
    const BusAddress remote{.A = 1, .PL = 5, .Gruppi = "|5|12|", .level = 4, .interface = 2};
    const BusAddress::Hearing shutter{.pointsWithoutRoom = false};
    const BusAddress::Hearing module{.plainGroups = -1};

    struct Case
    {
        const BusAddress &address;
        const char *where;
        bool heard;
        BusAddress::Hearing hearing = {};
    };
    const Case cases[] = {
        {lamp, "15", true},
        {lamp, "16", false},
        {lamp, "015", false},
        {lamp, "0", true},
        {lamp, "1", true},
        {lamp, "2", false},
        {lamp, "00", false},
        {lamp, "#15", true},
        {lamp, "#5", false},
        {lamp, "15#3", true},
        {lamp, "15#3#01", true},
        {lamp, "15#2", true},
        {lamp, "15#4#02", false},
        {lamp, "15#4#02#1", false},
        {lamp, "", false},
        {deaf, "0", false},
        {deaf, "1", false},
        {deaf, "15", true},
        {room10, "100", true},
        {room10, "1005", true},
        {room10, "01005", true},
        {room10, "1", false},
        {noRoom, "0015", true},
        {noRoom, "00", true},
        {noRoom, "00", false, shutter},
        {remote, "15#4#02", true},
        {remote, "15#4#2", true},
        {remote, "15#4#01", false},
        {remote, "#5#4#02", true},
        {remote, "15", false},
        {remote, "1", false},
        {remote, "0", true},
        {remote, "#5", true},
        {remote, "#12", false},
        {remote, "0", false, module},
        {remote, "#5", false, module},
    };
    for (const Case &c : cases) {
        const QString where = c.where;
        EXPECT_EQ(c.address.hears(BusCall(where), c.hearing), c.heard)
            << c.address.where().toStdString() << " called as " << c.where;
    }
}

TEST(BusAddressTest, TellsTheRoomOfAPoint)
{
    const std::pair<const char *, int> rooms[] = {
        {"15", 1}, {"0112", 1}, {"1005", 10}, {"0015", 0}, {"15#4#02", 1}, {"#5", -1}, {"1", -1}};
    for (const auto &[where, room] : rooms)
        EXPECT_EQ(BusCall(QString(where)).roomOfPoint(), room) << where;
}
