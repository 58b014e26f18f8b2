// An installed pack: its Info.json, and after a zero byte the index of the pictures in its bundle "art.ab".  Whatever
// they say, nothing outside the pack and the game's data is read.
#include "engine/Engine.h"
#include "game/content/packs/ContentAbstractionSystem.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

static void Write(const std::string& file, std::string_view text) {
    if (!UnencryptedFileSystem("/").SaveFile(file, text)) abort();
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    static const TemporaryFolder folder;
    const std::string pack = folder.path + "/pack", secret = "secret";
    std::string_view input(data, size), info = input.substr(0, input.find('\0'));
    Write(folder.path + "/secret.json", secret);
    Write(pack + "/Info.json", info);
    Write(pack + "/AssetBundles/art.ab/index", input.substr(std::min(size, info.size() + 1)));

    Engine engine({.data = folder.path + "/data"});
    ContentPackManager packs;
    ContentAbstractionSystem CAS(packs);
    packs.AddPackWithPath(pack);
    for (const std::string& path : CAS.List("", "")) {
        if (CAS.LoadAllText(path) == secret) abort();
        if (CAS.Find(path)->CanLoadAsAsset()) CAS.LoadAsset<Picture>(path);
    }
    packs.RemovePackWithPath(pack);
    return 0;
}
