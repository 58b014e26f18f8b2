/*
 * Merges the files of the packs in use into one sorted map from virtual path to providers, the
 * highest priority first. The pack manager's events keep the map and the bundle loader in step
 * with the packs. Lookups go through Find, which takes the front provider; text is then read from
 * the pack's data file or loaded as an asset, depending on the resource's type.
 */
#include "ContentAbstractionSystem.h"

#include <fstream>
#include <sstream>

ContentAbstractionSystem::ContentAbstractionSystem(ContentPackManager& packs) : packs(packs) {
    // Packs that are there already raise no more events, so they are taken up here, in the order
    // of their names.
    for (auto& [name, pack] : packs.Packs()) OnPackAdded(*pack);
    packs.OnPackAdded.Add(this, &ContentAbstractionSystem::OnPackAdded);
    packs.OnPackRemoved.Add(this, &ContentAbstractionSystem::OnPackRemoved);
}

void ContentAbstractionSystem::OnPackAdded(const Pack& pack) {
    pack.Info().VirtualMap.ForEach([&](auto& path, auto& file) { Add(path, file, pack); });
    bundles.AddPack(pack);
    bundles.KeepBundlesOf(pack);
}

// Providers stay sorted by falling priority. With 5 and 3 present, a new 4 goes between them and a
// new 5 goes before the old one, but a second 3 is refused, as it would sit behind a higher one.
void ContentAbstractionSystem::Add(const std::string& path, const VirtualResourceInfo& file, const Pack& pack) {
    std::vector<VirtualResourceInfo>& providers = files[path];
    auto isBehind = [&](const VirtualResourceInfo& other) { return other.Priority <= file.Priority; };
    auto place = std::ranges::find_if(providers, isBehind);
    if (place != providers.begin() && place != providers.end() && place->Priority == file.Priority)
        return Log(LogLevel::Error,
                   fmt::format("Failed to merge {} into {} because of existing resource {} with equal "
                               "priority {}",
                               file.Name, std::filesystem::path(path).parent_path().filename().string(),
                               providers.front().Name, providers.front().Priority));
    providers.insert(place, file)->Pack = pack.Name();
}

void ContentAbstractionSystem::OnPackRemoved(const Pack& pack) {
    for (auto& [path, providers] : files)
        std::erase_if(providers, [&](auto& file) { return file.Pack == pack.Name(); });
    // Find calls front() on the list, so a path must not stay without a provider.
    std::erase_if(files, [](const auto& file) { return file.second.empty(); });
    bundles.RemovePack(pack);
}

// The pointer leads into the providers' list, so don't keep it while packs are added or removed.
const VirtualResourceInfo* ContentAbstractionSystem::Find(const std::string& virtualPath) const {
    auto found = files.find(virtualPath);
    return found == files.end() ? nullptr : &found->second.front();
}

const VirtualResourceInfo* ContentAbstractionSystem::FindAssetResource(const std::string& virtualPath) const {
    const VirtualResourceInfo* resource = Find(virtualPath);
    if (!resource || resource->CanLoadAsAsset()) return resource;
    Log(LogLevel::Error, fmt::format("resource {} is not an asset (type: ConventionalData)", virtualPath));
    return nullptr;
}

std::vector<std::string> ContentAbstractionSystem::List(const std::string& folder, const char* extension) const {
    std::vector<std::string> found;
    // Paths that share a prefix are neighbours in the sorted map, so the loop can stop at the
    // first that differs.
    for (auto file = files.lower_bound(folder); file != files.end() && file->first.starts_with(folder); ++file)
        if (file->first.ends_with(extension)) found.push_back(file->first);
    return found;
}

static std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    // The file's state is tested, not that of text: an empty file sets the fail bit of text only
    // and gives an empty string, while one that cannot be opened gives nothing.
    return file ? std::optional(text.str()) : std::nullopt;
}

std::optional<std::string> ContentAbstractionSystem::LoadAllText(const std::string& virtualPath) {
    const VirtualResourceInfo* resource = Find(virtualPath);
    if (!resource) return {};
    if (resource->Type == VirtualResourceType::ConventionalData) {
        auto file = packs.GetPack(resource->Pack)->FindDataFile(resource->FileSystemPath);
        return file ? ReadFile(*file) : std::nullopt;
    }
    if (!resource->CanLoadAsData()) {
        Log(LogLevel::Error, fmt::format("resource {} is no text (extension: {})", virtualPath, resource->Extension()));
        return {};
    }
    auto text = LoadAsset<std::string>(virtualPath);
    return text ? std::optional(*text) : std::nullopt;
}
