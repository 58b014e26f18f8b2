#include "SaveDataZip.h"

#include "packages/FileManagement/FileSystem.h"
#include "packages/gamemanager/AuthData.h"

#include <zip.h>

using FilesByName = std::map<std::string, std::string>;

static bool IsSaveData(const std::string& relativePath) {
    static constexpr const char* downloads[] = {"/DLC/", "/OTA/", "/OtaContent/", "/RecipeData/", "/vungle_cache/"};
    std::string path = "/" + relativePath;
    return !path.contains(AuthData::fullName)  // also its copies: set aside, staged or half written
           && std::ranges::none_of(downloads, [&](const char* folder) { return path.contains(folder); });
}

// The game goes on saving meanwhile, so a temporary file that was listed may be gone.
static FilesByName ReadSaveData(const UnencryptedFileSystem& files) {
    auto paths = FileSystem::GetAllFilesRecursively(files.GetBasePath());
    if (!paths && !paths.error().IsMissing()) throw std::runtime_error(paths.error().ToText());
    FilesByName saves;
    for (const std::string& path : paths.value_or(std::vector<std::string>())) {
        std::string name = files.ConvertToRelativePath(path);
        if (!IsSaveData(name)) continue;
        if (auto contents = files.LoadFile(name))
            saves[name] = std::move(*contents);
        else if (!contents.error().IsMissing())
            throw std::runtime_error(contents.error().ToText());
    }
    return saves;
}

using ZipSource = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;

static void WriteArchive(const FilesByName& files, zip_source_t* target) {
    std::unique_ptr<zip_t, void (*)(zip_t*)> archive(zip_open_from_source(target, ZIP_TRUNCATE, nullptr), zip_discard);
    if (!archive) throw std::runtime_error("an archive can't be begun");
    zip_source_keep(target);  // the archive has taken the caller's reference
    for (const auto& [name, contents] : files) {
        ZipSource source(zip_source_buffer(archive.get(), contents.data(), contents.size(), 0), zip_source_free);
        if (!source || zip_file_add(archive.get(), name.c_str(), source.get(), ZIP_FL_ENC_GUESS) < 0)
            throw std::runtime_error(name + ": " + zip_strerror(archive.get()));
        (void)source.release();
    }
    if (zip_close(archive.get()) < 0) throw std::runtime_error(zip_strerror(archive.get()));
    (void)archive.release();
}

static std::string ReadBytes(zip_source_t* source) {
    zip_stat_t stat;
    if (zip_source_stat(source, &stat) == 0 && zip_source_open(source) == 0) {
        std::string bytes(stat.size, '\0');
        bool isWhole = zip_source_read(source, bytes.data(), bytes.size()) == zip_int64_t(bytes.size());
        zip_source_close(source);
        if (isWhole) return bytes;
    }
    throw std::runtime_error(zip_error_strerror(zip_source_error(source)));
}

std::string ZipSaveData(const std::string& playerFolder) {
    FilesByName saves = ReadSaveData(UnencryptedFileSystem(playerFolder));
    if (saves.empty()) return "PK\5\6" + std::string(18, '\0');  // only the end record; libzip writes no empty archive
    ZipSource buffer(zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    WriteArchive(saves, buffer.get());
    return ReadBytes(buffer.get());
}
