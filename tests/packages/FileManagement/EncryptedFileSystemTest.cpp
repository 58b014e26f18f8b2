/*
 * Checks that encrypted files come back as they were saved, that stored samples can still be read,
 * and that a damaged file reads as an empty one. The format is tested in memory with Encrypt and
 * Decrypt, the file operations in a temporary folder. The last three tests are about the pass
 * phrase, which KeptPassPhrase keeps in a file with a copy beside it: either one restores the
 * other, and a new phrase is drawn when both are lost, but not when the device fails to read them.
 */
#include "packages/FileManagement/EncryptedFileSystem.h"

#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sys/stat.h>

namespace {
const std::string phrase = "a pass phrase for tests";

// Takes two digits for a byte, so the text must have an even number of them.
std::string FromHex(std::string_view text) {
    std::string bytes;
    for (; !text.empty(); text.remove_prefix(2)) bytes += (char)std::stoi(std::string(text.substr(0, 2)), nullptr, 16);
    return bytes;
}
}

TEST(EncryptedFileSystem, ReadsWhatItWrote) {
    TemporaryFolder folder;
    EncryptedFileSystem files(folder.path, phrase);
    // Lengths on both sides of the 16-byte AES block, where the padding changes.
    for (int length : {0, 1, 15, 16, 17, 100'000}) {
        std::string contents(length, 'x');
        ASSERT_TRUE(files.SaveFile("a", contents));
        ASSERT_TRUE(files.CopyFileAndOverwrite("a", "b"));
        EXPECT_EQ(files.LoadFile("b"), contents);
        // A header of 28 bytes, then the contents padded to whole blocks with at least one byte of
        // padding: 15 bytes are stored as 44, but 16 as 60.
        EXPECT_EQ(UnencryptedFileSystem(folder.path).LoadFile("a")->size(), 28u + length / 16 * 16 + 16);
        // A wrong pass phrase gives empty contents and no error, whereas a missing file is an
        // error.
        EXPECT_EQ(EncryptedFileSystem(folder.path, "another").LoadFile("a"), "");
    }
    EXPECT_TRUE(files.LoadFile("none").error().IsMissing());
}

TEST(EncryptedFileSystem, ReadsTheFilesThatPlayersHave) {
    EncryptedFileSystem files("", phrase);
    std::string contents = R"({"coins":7})";
    std::string written = "020000000000b3a69ea1da08aaf69015758b195db88fafa6906e903c5452c3974fe554ac4369a2275f1c7528";
    for (std::string stored :
         {written,
          std::string("010000000000b3a69ea1da08aaf69015758b195db88fafa6906e903c84738deaf13e4606c256f81f7b16c472"),
          // a time that is no date counts as the latest one
          std::string("02000000fbffffffffffffffaaf69015758b195db88fafa6906e903c35c900cd2606eb1be6116c13a2049e36")})
        EXPECT_EQ(files.Decrypt(FromHex(stored), "a"), contents) << stored;
    auto now = files.Encrypt(contents, DateTime{638000000000000000});
    // The 56 digits are the 28 bytes of the header, which must equal the sample's. What follows is
    // checked by decrypting it.
    EXPECT_EQ(ToHex(now).substr(0, 56), written.substr(0, 56));
    EXPECT_EQ(files.Decrypt(now, "a"), contents);
}

TEST(EncryptedFileSystem, TakesADamagedFileForAnEmptyOne) {
    EncryptedFileSystem files("", phrase);
    // 27 characters fill two blocks with padding, so 60 bytes are stored: 60 cuts and 480 flipped
    // bits are tried, those in the header included.
    const std::string stored = files.Encrypt("twenty-seven characters ...", DateTime::UtcNow());
    for (std::size_t length = 0; length < stored.size(); ++length)
        EXPECT_EQ(files.Decrypt(stored.substr(0, length), "a"), "") << length;
    for (std::size_t bit = 0; bit < stored.size() * 8; ++bit) {
        auto altered = stored;
        altered[bit / 8] ^= 1 << bit % 8;
        EXPECT_EQ(files.Decrypt(altered, "a"), "") << bit;
    }
}

TEST(EncryptedFileSystem, DrawsAPassPhraseOnceAndForTheUserOnly) {
    TemporaryFolder folder;
    // The folder "new" does not exist yet, so it has to be made as well.
    std::string path = folder.path + "/new/key";
    auto drawn = EncryptedFileSystem::KeptPassPhrase(path);
    ASSERT_TRUE(drawn) << drawn.error().ToText();
    EXPECT_EQ(drawn->size(), 41u);
    EXPECT_EQ(EncryptedFileSystem::KeptPassPhrase(path), drawn);
    EXPECT_NE(EncryptedFileSystem::KeptPassPhrase(folder.path + "/other"), drawn);
    struct stat status;
    ASSERT_EQ(stat(path.c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
}

TEST(EncryptedFileSystem, KeepsItsPassPhraseAsLongAsOneOfTwoFilesIsWhole) {
    const std::function<void(const std::string&)> damages[] = {
        [](const std::string& path) { std::filesystem::resize_file(path, 20); },
        [](const std::string& path) { std::ofstream(path) << std::string(41, '\0'); },
        [](const std::string& path) { std::filesystem::remove(path); },
        [](const std::string& path) {
            std::filesystem::remove(path);
            std::filesystem::create_directory(path);
        }};
    for (const auto& damage : damages) {
        TemporaryFolder folder;
        const std::string path = folder.path + "/key", copy = path + ".copy";
        const auto drawn = EncryptedFileSystem::KeptPassPhrase(path);
        // The order matters: once the first file is damaged, the call must repair it from the
        // copy, or damaging the copy next would lose the phrase. The third turn shows that the
        // copy was repaired too.
        for (const std::string& file : {path, copy, path}) {
            damage(file);
            EXPECT_EQ(EncryptedFileSystem::KeptPassPhrase(path), drawn);
        }
        // With both files lost a new phrase is drawn, and later calls must return that one.
        damage(path);
        damage(copy);
        EXPECT_FALSE(EncryptedFileSystem::HasPassPhrase(path));
        const auto next = EncryptedFileSystem::KeptPassPhrase(path);
        EXPECT_TRUE(next && next != drawn);
        EXPECT_EQ(EncryptedFileSystem::KeptPassPhrase(path), next);
    }
}

TEST(EncryptedFileSystem, DrawsNoOtherPassPhraseWhileTheDeviceWillNotGiveIt) {
    TemporaryFolder folder;
    const std::string path = folder.path + "/key";
    // A link to itself can't be opened, yet it is not missing. Drawing a new phrase here would
    // make the files encrypted with the old one unreadable.
    std::filesystem::create_symlink(path, path);
    EXPECT_FALSE(EncryptedFileSystem::KeptPassPhrase(path));
    EXPECT_TRUE(std::filesystem::is_symlink(path));
}
