/*
 * Checks reading and writing of level files, with an editor that has no screen and a temporary
 * folder for what is written. The tests cover unchanged round trips, data that the panels do not
 * offer, damaged files, and saves that fail wholly or only in their picture.
 */
#include "game/tools/editor/LevelEditorFiles.h"

#include "EditorBench.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

// The folder is declared before the disk and the files because both take its path, and it is
// therefore also removed after they are gone.
struct EditorFiles : testing::Test, EditorBench {
    TemporaryFolder folder;
    UnencryptedFileSystem disk{folder.path};
    LevelEditorFiles files{editor, folder.path + "/data"};

    // Takes a name relative to the temporary folder and returns the full path, which is what
    // LoadLevelFile gets.
    std::string Write(const std::string& name, const std::string& text) {
        EXPECT_TRUE(disk.SaveFile(name, text));
        return disk.GetPath(name);
    }
};

TEST_F(EditorFiles, EveryShippedLevelReadsBackAsTheSameRecord) {
    // This second object only lists the shipped levels; loading goes through the fixture's own.
    auto paths = LevelEditorFiles(editor, "data").GetLevelFilePaths();
    // Without a lower bound an empty list would let the loop below pass without checking anything.
    ASSERT_GE(paths.size(), 30u);
    for (const std::string& path : paths) {
        auto loaded = files.LoadLevelFile(path);
        ASSERT_TRUE(loaded) << path << ": " << loaded.error();
        EXPECT_FALSE(editor.HasUnsavedChanges());
        // Text() is what a save writes; saving them all would also play them all.
        EXPECT_TRUE(ToJson(ParseLevelData(Text()))
                    == ToJson(ParseLevelData(*disk.LoadFile(FileSystem::GetFullPath(path)))))
            << path;
    }
}

TEST_F(EditorFiles, WhatThePanelsDoNotKnowSurvivesAChangeAndASave) {
    Json level = ParseJson(*ReadShipped("Match/Data/Levels/Kitchen"));
    level["tags"] = {{"author", "Ada"}};
    level["objectives"][0]["data"]["entries"].push_back({{"id", "StaticBlocker"}});  // no option counts both
    level["starValues"] = {1, 2, 3, 4};
    ASSERT_TRUE(files.LoadLevelFile(Write("odd.json", PrintJson(level))));
    // Two scores are not a valid set, but the save still goes through and reports them as a
    // warning.
    editor.Edit([](LevelData& level) { level.record.starValues = {5, 6}; });
    auto saved = files.SaveLevel(files.GetSaveFilePath());
    ASSERT_TRUE(saved);
    EXPECT_TRUE(Contains(*saved, "Stars: expected three scores, each above the one before"));

    // What is expected is the file as first written with this one change, so anything else that
    // the save altered in the record would show.
    level["starValues"] = {5, 6};
    EXPECT_TRUE(ToJson(ParseLevelData(*disk.LoadFile("odd.json"))) == ToJson(ParseLevelData(PrintJson(level))));
}

TEST_F(EditorFiles, ABrokenFileLeavesTheLevelAndSaysWhere) {
    const std::string good = *ReadShipped("Match/Data/Levels/Kitchen");
    // Each damaged text is paired with a part of its message. The first is cut off after 200
    // characters and fails as JSON, so the message names a line; others are well-formed and name
    // the place in the level, such as "mode.moves".
    const std::pair<std::string, std::string> cases[] = {
        {good.substr(0, 200), "line"},
        {Replaced(good, "\"moves\": 32", "\"moves\": \"many\""), "mode.moves"},
        {Replaced(good, "MoveCount", "Luck"), "Luck"},
        {Replaced(good, "\"SpawnerTile\"", "\"Tap\""), "grids[0].tiles[1].id: there is no kind of entity \"Tap\""},
        {Replaced(good, "\"goal\": 7", "\"goal\": []"), "objectives[1]"},
        {Replaced(good, "\"x\": 8", "\"x\": 800"), "grids[0]: the board has"},
        {"{}", "no board"}};
    // Leaves an unsaved change and a step to undo, and both must outlast every failed load.
    Paint("Crate", {0, 0});
    const std::string before = Text();
    for (auto& [text, expected] : cases) {
        auto loaded = files.LoadLevelFile(Write("broken.json", text));
        ASSERT_FALSE(loaded) << expected;
        EXPECT_TRUE(loaded.error().contains(expected)) << loaded.error();
    }
    EXPECT_FALSE(files.LoadLevelFile(disk.GetPath("missing.json")));
    EXPECT_EQ(Text(), before);
    EXPECT_FALSE(files.HasCurrentFilename());
    EXPECT_TRUE(editor.CanUndo());
}

TEST_F(EditorFiles, AFailedSaveChangesNothingAndAFailedPictureOnlyWarns) {
    files.takePicture = [] { return nullptr; };
    // An ordinary file stands where the path needs a folder, so nothing can be written there.
    EXPECT_FALSE(files.SaveLevel(Write("file", "") + "/level.json"));
    EXPECT_FALSE(files.HasCurrentFilename());
    EXPECT_TRUE(editor.HasUnsavedChanges());

    auto saved = files.SaveLevel(*files.PathOfLevelNamed("Soup"));
    ASSERT_TRUE(saved);
    // The missing picture is reported last, and the level still counts as saved.
    EXPECT_TRUE(saved->back().contains("picture"));
    EXPECT_FALSE(editor.HasUnsavedChanges());
    EXPECT_EQ(files.GetSaveFilename(), "Soup");
    EXPECT_TRUE(files.LoadLevelFile(disk.GetPath("data/Match/Data/Levels/Soup.json"))) << "an empty board, too";
    // A name that would lead out of the levels folder yields no path.
    EXPECT_FALSE(files.PathOfLevelNamed("../Soup"));
}
