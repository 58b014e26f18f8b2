// The download host: archives that are made of folders or by the build, the files of the content folder as they are,
// and built packs.
#include "Downloads.h"

#include "packages/FileManagement/Cipher.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/ZipArchive.h"

static constexpr auto archivesFolder = "archives/";

static std::optional<std::string> BuiltArchive(const World& world, const std::string& name) {
    // An empty packs setting means there are no built packs to look in.
    if (world.packs.empty()) return std::nullopt;
    UnencryptedFileSystem packs(world.packs);
    auto path = packs.GetPathInside(archivesFolder + name + ".zip");
    auto bytes = path ? packs.LoadFile(*path) : FileResult<std::string>(std::unexpect);
    // An unusable path and a failed load both end as no archive, and the caller then turns to the
    // content folder.
    return bytes ? std::optional(*std::move(bytes)) : std::nullopt;
}

static std::string Archive(const World& world, const std::string& name) {
    // A built archive wins over a content folder of the same name.
    if (auto built = BuiltArchive(world, name)) return *std::move(built);
    std::map<std::string, std::string> files;
    std::string folder = archivesFolder + name + "/";
    // Entries are named relative to the folder: "archives/maps/a/b.json" becomes "a/b.json". The
    // map sorts them, so the same files are always passed on in the same order.
    for (const std::string& path : world.content.List(folder))
        files[path.substr(folder.size())] = world.content.Find(path)->bytes;
    return MakeZipArchive(files);
}

// The first 8 digits of the MD5 are part of the path, so changed bytes get a new link.
static Download Describe(const std::string& name, const std::string& archive) {
    Md5 md5;
    md5.Add(archive);
    std::string digest = ToHex(md5.Finish());
    std::string path = fmt::format("/archives/{}/{}.zip", digest.substr(0, 8), name);
    return {name, World::DownloadLink(path), digest, std::int64_t(archive.size())};
}

std::vector<Download> ArchivesOf(const World& world) {
    std::set<std::string> names;
    // The second part of the path is the archive's name: "archives/maps/a.json" gives "maps". The
    // set keeps one entry for a name that is also among the built packs.
    for (const std::string& path : world.content.List(archivesFolder)) names.insert(Split(path, "/")[1]);
    std::error_code error;  // without built packs there are none
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(world.packs + "/" + archivesFolder, error))
        names.insert(file.path().stem());
    std::vector<Download> archives;
    for (const std::string& name : names) archives.push_back(Describe(name, Archive(world, name)));
    return archives;
}

static Answer GetArchive(World& world, const Call& call) {
    std::string name = call.parts.at("file");
    // "maps.zip" becomes "maps". A name without the ending stays whole and then fails the
    // comparison below, since links end in ".zip".
    name = name.substr(0, name.rfind(".zip"));
    std::string archive = Archive(world, name);
    // The link is made anew from the current bytes, so a request with an older digest no longer
    // fits. Only the end is compared because the link may have a host in front.
    if (!Describe(name, archive).link.ends_with(call.Path())) throw Refusal{404, "it has been replaced"};
    return {200, "application/zip", nullptr, {}, archive};
}

static Answer GetContentFile(World& world, const Call& call) {
    const ServerContent::File* file = world.content.Find(call.parts.at("path"));
    if (!file) throw Refusal{404, "no such file"};
    return {200, "application/octet-stream", nullptr, {}, file->bytes};
}

static Answer GetPack(World& world, const Call& call) {
    UnencryptedFileSystem packs(world.packs);
    auto path = packs.GetPathInside(call.parts.at("path"));
    // No packs folder, an unusable path and a failed load all lead to the same 404.
    auto pack = path && !world.packs.empty() ? packs.LoadFile(*path) : FileResult<std::string>(std::unexpect);
    if (!pack) throw Refusal{404, "no such pack"};
    return {200, "application/zip", nullptr, {}, *std::move(pack)};
}

// None of these handlers uses the calling player, and the routes are open to anyone.
extern const ServerFeature downloadsFeature = {
    .name = "downloads",
    .routes = {{"GET /archives/{version}/{file}", &GetArchive, Access::Anyone},
               {"GET /content/{path...}", &GetContentFile, Access::Anyone},
               {"GET /packs/{path...}", &GetPack, Access::Anyone}},
};
