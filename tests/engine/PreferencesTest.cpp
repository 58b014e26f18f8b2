#include "engine/Preferences.h"
#include "ScratchFolder.h"

TEST(Preferences, ATextThatIsNoUtf8CostsOnlyItsBadBytes) {
    ScratchFolder folder;
    Preferences preferences(folder.path / "p.json");
    preferences.Set("name", "Zo\xEB");
    preferences.Set("level", 7);
    EXPECT_TRUE(preferences.Flush());
    Preferences read(folder.path / "p.json");
    EXPECT_EQ(read.GetString("name"), "Zo\uFFFD");
    EXPECT_EQ(read.GetInt("level"), 7);
}

TEST(Preferences, EveryDamagedFileIsKept) {
    ScratchFolder folder;
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    for (auto damaged : {"{first", "{second"}) Preferences(folder.Write("p.json", damaged)).Set("level", 1);
    SetLogSink(before);
    EXPECT_EQ(folder.Read("p.json.broken") + folder.Read("p.json.broken2"), "{first{second");
    EXPECT_EQ(folder.Read("p.json"), R"({"level":1})");
}
