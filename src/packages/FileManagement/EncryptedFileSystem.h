#pragma once
#include "FileSystem.h"

// Keeps the contents of files encrypted.  A damaged or altered file reads as an empty one.  All that does not look into
// a file (copy, move, checksum) works on the encrypted bytes.
class EncryptedFileSystem : public FileSystem {
public:
    EncryptedFileSystem(const std::string& baseFolder, std::string passPhrase)
        : FileSystem(baseFolder),
          fileSystem(baseFolder),
          passPhrase(std::move(passPhrase)) {}
    // One that leaves its files plain, for a save that was decrypted for others to look at.
    static EncryptedFileSystem Plain(const std::string& baseFolder);

    [[nodiscard]] FileResult<> SaveFile(const std::string& path, std::string_view contents) const override;
    FileResult<std::string> LoadFile(const std::string& path) const override;

    std::string Encrypt(std::string_view contents, DateTime modified) const;  // the bytes of a whole file
    // Empty for what is no such file; `path` is for the log.
    std::string Decrypt(std::string_view stored, const std::string& path) const;

    // The pass phrase of this device, for when the settings name none: drawn at random at the first start, and kept in
    // a file that only the user can read, with a copy beside it for the day that one of them is damaged.  Whoever loses
    // both loses all encrypted files.
    static FileResult<std::string> KeptPassPhrase(const std::string& absolutePath);
    static bool HasPassPhrase(const std::string& absolutePath);  // or the next one is drawn anew

private:
    UnencryptedFileSystem fileSystem;
    std::string passPhrase;
    bool isPlain = false;
};
