#include "registry/RegistryObject.h"

#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

class RegistryTest : public testing::Test
{
protected:
    QTemporaryDir folder;
    QString file = folder.filePath(u"Registry.db"_s);
    std::optional<RegistryObject> registry{std::in_place, file};
    static constexpr int root = RegistryObject::HKeyLocalMachine;
};

TEST_F(RegistryTest, KeepsValuesOfEveryKind)
{
    const int key = registry->OpenKey(root, u"SOFTWARE\\Maker\\Program"_s);
    struct
    {
        QVariant written;
        RegistryDataTypes type;
        QVariant read;
    } cases[] = {
        {u"text"_s, rdString, u"text"_s},
        {QStringList{u"a"_s, u"b"_s}, rdMultiSZ,
            QStringList{u"a"_s, u"b"_s, u""_s, u""_s, u""_s, u""_s}},
        {255, rdBinary, QVariant::fromValue(uchar(255))},
        {256, rdDWord, 256},
        {-1, rdDWord, -1},
        {true, rdBinary, QVariant::fromValue(uchar(1))},
        {3.5, rdString, u"3.5"_s},
    };
    for (const auto &[written, type, read] : cases) {
        RegistryDataTypes found = rdNone;
        EXPECT_TRUE(registry->SetValue(key, u"Value"_s, written));
        EXPECT_EQ(registry->GetValue(key, u"VALUE"_s, {}, &found), read) << type;
        EXPECT_EQ(found, type);
    }
    EXPECT_EQ(registry->GetValue(key, u"New"_s, u"default"_s), u"default"_s);
    registry.emplace(file);
    const int again = registry->OpenKey(root, u"software\\maker\\program"_s, true);
    EXPECT_EQ(registry->GetValue(again, u"New"_s), u"default"_s);
    registry->DeleteValue(again, u"New"_s);
    EXPECT_FALSE(registry->GetValue(again, u"New"_s).isValid());
}

TEST_F(RegistryTest, ListsAndDeletesKeys)
{
    EXPECT_EQ(registry->OpenKey(root, u"A"_s, true), -1);
    const int a = registry->OpenKey(root, u"A"_s, false, u"first"_s);
    registry->OpenKey(a, u"B"_s);
    registry->OpenKey(root, u"C"_s, false, u"FIRST"_s);
    EXPECT_EQ(registry->Item(u"First"_s), a) << "the name is taken";
    const Keys keys = registry->EnumKeys(root);
    ASSERT_EQ(keys.Count(), 2);
    EXPECT_TRUE(keys.Item(1)->HadChildrenOnEnum);
    EXPECT_FALSE(keys.Item(2)->HadChildrenOnEnum);
    registry->DeleteKey(root, u"A"_s);
    EXPECT_EQ(registry->EnumKeys(root).Count(), 2) << "there is a key below it";
    registry->DeleteKey(root, u"A\\B"_s);
    registry->DeleteKey(root, u"A"_s);
    EXPECT_EQ(registry->EnumKeys(root).Count(), 1);

    registry->SetValue(root, u"Name"_s, u"one"_s);
    const Values values = registry->EnumValues(root);
    ASSERT_EQ(values.Count(), 2);
    Value &name = *values.Item(u"NAME"_s);
    EXPECT_EQ(name.TypeWord(true), u"String");
    name.setAutoSet(false);
    name.setData(u"two"_s);
    EXPECT_EQ(registry->GetValue(root, u"Name"_s), u"one"_s);
    name.SetValue();
    EXPECT_EQ(registry->GetValue(root, u"Name"_s), u"two"_s);
}
