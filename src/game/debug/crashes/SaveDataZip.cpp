#include "SaveDataZip.h"

#include "packages/FileManagement/EncryptedFileSystem.h"
#include "packages/FileManagement/ZipArchive.h"
#include "packages/gamemanager/AuthData.h"

static bool IsSaveData(const std::string& relativePath) {
    static constexpr const char* downloads[] = {"/DLC/", "/OTA/", "/OtaContent/", "/RecipeData/", "/vungle_cache/"};
    std::string path = "/" + relativePath;
    const bool isLogin = path.contains(AuthData::fullName) || path.contains(NextAuthData::fullName);
    const bool isAddress = path.contains("RealWorldPrizeEventPlayerDetails");
    return !isLogin && !isAddress  // nor one of their copies: set aside, staged or half written
           && std::ranges::none_of(downloads, [&](const char* folder) { return path.contains(folder); });
}

// What was never encrypted, or can't be decrypted, stays as it is.
static std::string Readable(std::string contents, const EncryptedFileSystem& key, const std::string& name) {
    std::string plain = key.Decrypt(contents, name);
    return plain.empty() ? contents : plain;
}

// The game goes on saving meanwhile, so a temporary file that was listed may be gone.
static std::map<std::string, std::string> ReadSaveData(const EncryptedFileSystem& key) {
    const UnencryptedFileSystem files(FileSystem::GetCanonicalPath(key.GetBasePath()));
    auto paths = FileSystem::GetAllFilesRecursively(files.GetBasePath());
    if (!paths && !paths.error().IsMissing()) throw std::runtime_error(paths.error().ToText());
    std::map<std::string, std::string> saves;
    for (const std::string& path : paths.value_or(std::vector<std::string>())) {
        std::string name = files.ConvertToRelativePath(path);
        if (!IsSaveData(name)) continue;
        if (auto contents = files.LoadFile(name))
            saves[name] = Readable(std::move(*contents), key, name);
        else if (!contents.error().IsMissing())
            throw std::runtime_error(contents.error().ToText());
    }
    return saves;
}

std::string ZipSaveData(const EncryptedFileSystem& playerFolder) { return MakeZipArchive(ReadSaveData(playerFolder)); }
