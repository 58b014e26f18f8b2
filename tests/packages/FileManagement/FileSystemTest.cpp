/*
 * Runs the file operations on a real temporary folder and compares the contents and names that are
 * left there. Names are compared as one sorted line, so a forgotten temporary file or a file set
 * aside shows up as well. Failures are provoked with a stream that breaks off, files and folders
 * in each other's place, and a link that points to itself. Further tests use the same folder for
 * the lock that keeps a second game out, the saver that writes in the background, and the loader
 * of shipped records.
 */
#include "packages/FileManagement/FileSystem.h"

#include "packages/FileManagement/DataFolderLock.h"
#include "packages/FileManagement/FileSaver.h"
#include "packages/FileManagement/KavonResourceLoader.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {
struct FileSystemTest : testing::Test {
    TemporaryFolder folder;
    UnencryptedFileSystem files{folder.path};

    // Lists files but not folders, so an empty folder doesn't show. The path must be a folder that
    // can be read, as the result is used without a check.
    std::string NamesIn(const std::string& path) {
        std::vector<std::string> names;
        for (auto& file : *FileSystem::GetAllFilesRecursively(files.GetPath(path)))
            names.push_back(files.ConvertToRelativePath(file));
        std::ranges::sort(names);
        return fmt::format("{}", fmt::join(names, " "));
    }
    // Each file gets its own path as its contents, which tells later what ended up where.
    void SaveAll(std::initializer_list<const char*> paths) {
        for (auto path : paths) ASSERT_TRUE(files.SaveFile(path, path));
    }
};
}

TEST_F(FileSystemTest, SavesLoadsMovesCopiesAndDeletes) {
    // The length is given because the text begins with a NUL, at which a plain literal would end.
    std::string bytes("\0\xFF\n", 3);
    ASSERT_TRUE(files.SaveFile("new/folder/a.ds", bytes));
    // A backslash separates folders too: the file is found below as new/b.ds.
    ASSERT_TRUE(files.SaveFile("new\\b.ds", ""));
    EXPECT_EQ(files.LoadFile("new/folder/a.ds"), bytes);
    EXPECT_EQ(files.LoadFile("new/b.ds"), "");
    EXPECT_TRUE(files.CopyFileAndOverwrite("new/folder/a.ds", "new/b.ds"));
    EXPECT_EQ(files.LoadFile("new/b.ds"), bytes);
    // Moving refuses a target that exists, unlike the copy above, so new/b.ds keeps its contents.
    EXPECT_EQ(files.MoveFile("new/folder/a.ds", "new/b.ds").error().code, std::errc::file_exists);
    EXPECT_TRUE(files.MoveFile("new/folder/a.ds", "new/c.ds"));
    EXPECT_EQ(NamesIn("new"), "new/b.ds new/c.ds");
    // new/folder is still there, empty after the move.
    EXPECT_EQ(files.GetDirectoriesInDirectory("new")->size(), 1u);
    EXPECT_TRUE(files.DeleteFile("new/b.ds"));
    // Deleting a file that is already gone succeeds; deleting a missing folder, in the next test,
    // does not.
    EXPECT_TRUE(files.DeleteFile("new/b.ds"));
    EXPECT_TRUE(files.DeleteDirectory("new"));
    EXPECT_FALSE(files.DirectoryExists("new"));
}

TEST_F(FileSystemTest, ReportsWhatFailed) {
    auto missing = files.LoadFile("none");
    EXPECT_TRUE(missing.error().IsMissing());
    EXPECT_EQ(missing.error().ToText(), folder.path + "/none: No such file or directory");
    SaveAll({"file"});
    EXPECT_FALSE(files.CalculateFileChecksum("none"));
    EXPECT_FALSE(files.DeleteDirectory("none"));
    EXPECT_FALSE(files.GetFilesInDirectory("none"));

    // A stream returns the number of bytes it wrote to the buffer, 0 at its end and a negative
    // number when it fails.
    auto broken = [](char*, std::size_t) { return -1; };
    EXPECT_FALSE(FileSystem::CopyStreamToPath(broken, files.GetPath("file")));
    EXPECT_EQ(files.LoadFile("file"), "file");  // the old contents, and nothing beside them
    EXPECT_EQ(NamesIn(""), "file");
}

TEST_F(FileSystemTest, SetsAsideWhatLiesInTheWay) {
    SaveAll({"stores", "login/x", "inventory", "from", "packs"});
    // Reading through a file or reading a folder counts as missing and moves nothing; the saves
    // below are what set things aside.
    EXPECT_TRUE(files.LoadFile("stores/save").error().IsMissing());
    EXPECT_TRUE(files.LoadFile("login").error().IsMissing());
    EXPECT_TRUE(files.SaveFile("stores/save", ""));  // a file in the place of a folder
    EXPECT_TRUE(files.SaveFile("login", ""));        // and a folder in that of a file
    // to/x holds no file, so the list at the end shows just the file that was moved to its place.
    ASSERT_TRUE(files.CreateDirectory("to/x"));
    EXPECT_TRUE(files.MoveFile("from", "to"));
    EXPECT_TRUE(files.CreateDirectory("packs"));
    EXPECT_TRUE(files.DirectoryExists("packs"));
    EXPECT_EQ(NamesIn(""),
              "inventory login login.unreadable-1/x packs.unreadable-1 stores.unreadable-1 stores/save to");

    UnencryptedFileSystem below(files.GetPath("inventory"));  // what is not below its base is not the game's
    EXPECT_FALSE(below.SaveFile("x", ""));
    EXPECT_FALSE(below.SaveFile(files.GetPath("inventory/x"), ""));
}

TEST_F(FileSystemTest, ChecksumsAreMd5) {
    ASSERT_TRUE(files.SaveFile("empty", ""));
    ASSERT_TRUE(files.SaveFile("abc", "abc"));
    EXPECT_EQ(files.CalculateFileChecksum("empty"), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(files.CalculateFileChecksum("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST_F(FileSystemTest, DeletesWhatAFilterPicksOneAFrame) {
    MainLoop loop;
    SaveAll({"d/a.old", "d/b.new", "d/sub/x", "d/old/x"});
    auto isOld = [](const std::string& name, const std::string&) { return name.ends_with("old"); };
    // The task awaits this function between its steps. It must still be running before the first
    // and the second update and be done after the second.
    auto deleted = files.DeleteFilteredFilesInDirectory("d", isOld, [](this auto) -> Task<> { co_await NextFrame(); });
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(deleted.IsEnded());
        loop.Update(0);
    }
    EXPECT_TRUE(deleted.IsEnded());
    // Without such a function the task is over when the call returns. The folder d/old goes
    // together with the x in it.
    EXPECT_TRUE(files.DeleteFilteredDirectoriesInDirectory("d", isOld).IsEnded());
    EXPECT_EQ(NamesIn("d"), "d/b.new d/sub/x");
}

TEST_F(FileSystemTest, KnowsPaths) {
    EXPECT_EQ(FileSystem::CombinePath("base", "a\\b.ds"), "base/a/b.ds");
    EXPECT_EQ(FileSystem::CombinePath("base", ""), "base");
    // An absolute second path replaces the base.
    EXPECT_EQ(FileSystem::CombinePath("base", "/tmp/x"), "/tmp/x");
    EXPECT_EQ(FileSystem::GetDirectoryName("a\\b.c.ds"), "a");
    EXPECT_EQ(FileSystem::GetFileNameWithoutExtension("a\\b.c.ds"), "b.c");
    EXPECT_EQ(FileSystem::GetFileExtension("a\\b.c.ds"), ".ds");
    EXPECT_EQ(FileSystem::GetFullPath("/a/./b/../c"), "/a/c");
    // Contains the base path, but not at its beginning, so it has to come back unchanged.
    std::string elsewhere = "/copy" + files.GetPath("x");
    EXPECT_EQ(files.ConvertToRelativePath(elsewhere), elsewhere);

    // Steps up are allowed as long as the result stays below the base. The base itself, what lies
    // above it and absolute paths are refused, with either kind of slash.
    EXPECT_EQ(files.GetPathInside("a/../b\\c"), folder.path + "/b/c");
    for (auto path : {"", ".", "..", "a/../..", "..\\x", "/etc/passwd", "\\x"})
        EXPECT_FALSE(files.GetPathInside(path)) << path;
}

TEST_F(FileSystemTest, TakesNoPathWithANul) {
    SaveAll({"inner/file", "outer"});
    UnencryptedFileSystem inner(files.GetPath("inner"));
    // System calls stop reading at the NUL and would take this for "..", the folder that also
    // holds outer. Deleting it would take both files.
    std::string path("..\0x", 4);
    EXPECT_FALSE(inner.GetPathInside(path));
    EXPECT_FALSE(inner.DeleteDirectory(path));
    EXPECT_EQ(NamesIn(""), "inner/file outer");
}

TEST_F(FileSystemTest, KeepsTwoWritersOfAFileApart) {
    int parts = 0;
    // Hands out a single 'a' in each of three calls and then ends. During the second call another
    // writer saves the same file completely. The stream finishes last, so the file must hold its
    // "aaa" and no mixture of the two.
    auto slowWriter = [&](char* buffer, std::size_t) {
        if (parts == 1) EXPECT_TRUE(files.SaveFile("file", "the other writer"));
        *buffer = 'a';
        return ++parts <= 3;
    };
    EXPECT_TRUE(FileSystem::CopyStreamToPath(slowWriter, files.GetPath("file")));
    EXPECT_EQ(files.LoadFile("file"), "aaa");
}

TEST_F(FileSystemTest, ALockKeepsASecondGameOutAndClearsUpAfterAKilledOne) {
    // The second file has the name of a save that was cut short, and taking the lock removes it.
    // The first merely looks similar and has to stay.
    SaveAll({"player/energy.saving", FileSystem::NewTemporaryPath("player/a/save").c_str()});
    std::optional<DataFolderLock> first(files.GetPath("player"));
    EXPECT_EQ(NamesIn("player"), "player/energy.saving");
    // The same folder written differently must meet the same lock.
    EXPECT_THROW(DataFolderLock(files.GetPath("./player/")), std::runtime_error);
    EXPECT_NO_THROW(DataFolderLock(files.GetPath("other")));
    DataFolderLock none(""), noneEither("");  // games with temporary folders
    first.reset();
    EXPECT_NO_THROW(DataFolderLock(files.GetPath("player")));
}

TEST_F(FileSystemTest, SaverWritesTheLastContentsOfEachFile) {
    FileSaver saver;
    // Saves of one file may overtake each other's contents while they wait, but the last ones must
    // win: 198 for even and 199 for odd.
    for (int i = 0; i < 200; ++i) saver.Save(files, i % 2 ? "odd" : "even", std::to_string(i));
    saver.Finish();
    EXPECT_EQ(files.LoadFile("even"), "198");
    EXPECT_EQ(files.LoadFile("odd"), "199");
}

TEST_F(FileSystemTest, WhatTheDiskRefusesIsSavedWhenItTakesItUnlessThatIsGivenUp) {
    FileSaver saver;
    // A link to itself in the place of the folder makes every save below it fail until it is
    // deleted.
    std::filesystem::create_symlink("folder", files.GetPath("folder"));
    for (const char* path : {"folder/login", "folder/other"}) saver.Save(files, path, "new");
    saver.Finish();
    saver.GiveUp("folder/other");
    ASSERT_TRUE(files.DeleteFile("folder"));
    // Both refused saves are still waiting after the first Finish. One is given up, and the other
    // is written along with this new save.
    saver.Save(files, "next", "");
    saver.Finish();
    EXPECT_EQ(NamesIn("folder"), "folder/login");
}

TEST_F(FileSystemTest, ShippedRecordsMayBeMissing) {
    ASSERT_TRUE(files.SaveFile("Inventory/catalog.data.json", "[1, 2]"));
    Resources resources(folder.path);
    KavonResourceLoader loader(resources);
    int missing = 0;
    // The name is given without ".json". A missing record calls the function once and yields an
    // empty value.
    auto load = [&](const char* name) {
        return loader.DeserializeTextAsset<std::vector<int>>(name, [&] { ++missing; });
    };
    EXPECT_EQ(load("Inventory/catalog.data"), (std::vector{1, 2}));
    EXPECT_EQ(missing, 0);
    EXPECT_TRUE(load("other").empty());
    EXPECT_EQ(missing, 1);
}
