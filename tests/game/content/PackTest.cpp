/*
 * Checks how folders become packs and what may be read from them. The fixture writes folders with
 * an Info.json and notes the manager's signals as + or - with the folder's name, so one string
 * shows both which signals came and in which order. The last test covers the text for amounts of
 * data.
 */
#include "game/content/packs/ContentPackManager.h"

#include "game/RunningGame.h"
#include "game/content/DataQuantity.h"
#include "packages/FileManagement/FileSystem.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;

struct PackFolders : testing::Test {
    PackFolders() {
        manager.OnPackAdded.Add(this,
                                [this](const Pack& pack) { events += "+" + pack.FileSystemPath.filename().string(); });
        manager.OnPackRemoved.Add(
            this, [this](const Pack& pack) { events += "-" + pack.FileSystemPath.filename().string(); });
    }
    std::string Write(const std::string& name, const std::string& info) {
        EXPECT_TRUE(UnencryptedFileSystem(folder.path).SaveFile(name + "/Info.json", info));
        return folder.path + "/" + name;
    }
    // Hands out the notes and clears them, so each check sees only what has happened since the
    // last.
    std::string Events() { return std::exchange(events, ""); }

    TemporaryFolder folder;
    ContentPackManager manager;
    std::string events;
};

TEST_F(PackFolders, AreAddedOnceAndReplaceAnEarlierPackOfTheirName) {
    std::string first = Write("first", R"({"Name": "P"})"), second = Write("second", R"({"Name": "P"})");
    EXPECT_TRUE(manager.AddPackWithPath(first));
    // The same folder with a slash at its end is accepted but isn't added again.
    EXPECT_TRUE(manager.AddPackWithPath(first + "/"));
    EXPECT_EQ(Events(), "+first");
    EXPECT_TRUE(manager.AddPackWithPath(second));
    // The old pack is reported as removed before the new one is added, so listeners don't hold two
    // packs of one name.
    EXPECT_EQ(Events(), "-first+second");
    EXPECT_FALSE(manager.RemovePackWithPath(first));  // an update retires the old folder after the new one is there
    EXPECT_EQ(manager.GetPack("P")->FileSystemPath, second);
    EXPECT_TRUE(manager.RemovePackWithPath(second));
    EXPECT_EQ(Events(), "-second");
    EXPECT_FALSE(manager.GetPack("P"));
}

TEST_F(PackFolders, WithoutAUsableInfoAreRefused) {
    LoggedLines logged;
    EXPECT_EQ(Pack(folder.path).Name(), "INVALID_PACK");
    // Broken JSON, an array, a missing name, an empty name and a map of the wrong type.
    for (const char* info : {"{", "[]", "{}", R"({"Name": ""})", R"({"Name": "P", "VirtualMap": 5})"})
        EXPECT_FALSE(manager.AddPackWithPath(Write("pack", info))) << info;
    EXPECT_EQ(Events(), "");
}

TEST_F(PackFolders, GiveOnlyWhatLiesInThem) {
    std::string path = Write("pack", R"({"Name": "P"})");
    // This file really exists beside the pack, so a refusal below comes from where it lies, not
    // from its absence.
    ASSERT_TRUE(UnencryptedFileSystem(folder.path).SaveFile("secret", ""));
    ASSERT_TRUE(UnencryptedFileSystem(folder.path).SaveFile("pack/Data/level.json", ""));
    // The link lies inside the pack but leads out of it, so checking the written path alone
    // wouldn't do.
    fs::create_symlink(folder.path + "/secret", path + "/Data/link");
    Pack pack(path);
    EXPECT_TRUE(pack.FindDataFile("level.json"));
    for (const std::string& name :
         std::vector<std::string>{"../../secret", "link", folder.path + "/secret", "..\\..\\secret", ""})
        EXPECT_FALSE(pack.FindDataFile(name)) << name;
}

TEST(DataQuantity, ReadsLikeAnAmountOfData) {
    using enum DataQuantityUnit;
    auto text = [](std::int64_t bytes, DataQuantityUnit smallest = Bytes, DataQuantityUnit largest = Yottabytes) {
        return DataQuantity(bytes, smallest, largest).AsFloatString(true);
    };
    EXPECT_EQ(text(1023), "1023 bytes");
    EXPECT_EQ(text(1024), "1.00 KB");
    // 5 x 1024^3 bytes, shown without the sign.
    EXPECT_EQ(text(-5'368'709'120), "5.00 GB");
    EXPECT_EQ(text(13'107'200, Megabytes, Megabytes), "12.50 MB");
    // 102,400 / 1,048,576 is about 0.098; the smallest unit keeps it from being shown in KB.
    EXPECT_EQ(text(102'400, Megabytes, Megabytes), "0.10 MB");
    // 1.5 KB is cut down, not rounded up.
    EXPECT_EQ(DataQuantity(1536, Bytes, Yottabytes).AsIntegerString(true), "1 KB");
}
