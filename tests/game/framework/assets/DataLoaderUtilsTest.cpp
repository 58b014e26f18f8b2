/*
 * Saves a small record as a file in a temporary folder and reads it back, and tells apart the two
 * ways a load can fail.
 */
#include "game/framework/assets/DataLoaderUtils.h"

#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(DataLoaderUtils, KeepsRecordsAsFiles) {
    struct Note {
        std::string text;
        void Describe(Fields& fields) { fields("text", text); }
    };
    TemporaryFolder folder;
    const std::string directory = folder.path + "/notes/";
    // A missing file is no error: the result is just empty.
    EXPECT_FALSE(DataLoaderUtils::TryLoadDataFromDisk<Note>(directory + "salt.json"));
    ASSERT_TRUE(DataLoaderUtils::SaveItem(directory, "salt.json", Note{"more"}));
    EXPECT_EQ(DataLoaderUtils::TryLoadDataFromDisk<Note>(directory + "salt.json")->text, "more");
    // An unclosed brace can't be parsed, which throws instead of passing for a missing file.
    ASSERT_TRUE(UnencryptedFileSystem(directory).SaveFile("salt.json", "{"));
    EXPECT_THROW(DataLoaderUtils::TryLoadDataFromDisk<Note>(directory + "salt.json"), DataError);
}
