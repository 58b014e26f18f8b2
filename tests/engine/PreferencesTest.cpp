/*
 * Checks that Preferences lose as little as possible when their text, their file or the device is
 * bad. The tests prepare a path in a ScratchFolder, let a Preferences object load and save there,
 * and then compare the files left behind. Damaged contents are moved aside before new ones are
 * written, while contents that couldn't be read are left alone.
 */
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
    // The temporary object is gone at the end of the statement, and its value is in the file by
    // then without a Flush. The second round finds the name p.json.broken taken and has to use
    // p.json.broken2.
    for (auto damaged : {"{first", "{second"}) Preferences(folder.Write("p.json", damaged)).Set("level", 1);
    SetLogSink(before);
    EXPECT_EQ(folder.Read("p.json.broken") + folder.Read("p.json.broken2"), "{first{second");
    EXPECT_EQ(folder.Read("p.json"), R"({"level":1})");
}

TEST(Preferences, AFolderInThePlaceOfTheirFileIsSetAside) {
    ScratchFolder folder;
    std::filesystem::create_directories(folder.path / "p.json/x");
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    Preferences(folder.path / "p.json").Set("level", 1);
    SetLogSink(before);
    EXPECT_EQ(folder.Read("p.json"), R"({"level":1})");
    EXPECT_TRUE(std::filesystem::exists(folder.path / "p.json.broken/x"));
}

TEST(Preferences, WhatTheDeviceWillNotGiveIsNeitherSetAsideNorWrittenOver) {
    // A link to itself can't be resolved. /proc/self/mem does open, but reading from its start
    // fails, as nothing is mapped at address 0.
    struct {
        const char *link, *target;
    } cases[] = {{"player", "player"},                  // the folder can't be entered
                 {"player/p.json", "/proc/self/mem"}};  // the file opens, but can't be read
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    for (auto [link, target] : cases) {
        ScratchFolder folder;
        std::filesystem::create_directories((folder.path / link).parent_path());
        std::filesystem::create_symlink(target, folder.path / link);
        Preferences preferences(folder.path / "player/p.json");
        // This removes the link and not its target. It also proves that loading hasn't moved the
        // link aside.
        EXPECT_TRUE(std::filesystem::remove(folder.path / link)) << link;
        folder.Write("player/p.json", R"({"level":7})");  // the device has recovered
        preferences.Set("level", 1);
        preferences.Flush();
        EXPECT_EQ(folder.Read("player/p.json"), R"({"level":7})") << link;
    }
    SetLogSink(before);
}
