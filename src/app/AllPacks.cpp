/*
 * Uses the packs folder of this build in two ways: it mounts all their data and bundles on the
 * engine, and it finds the requests for content that no pack meets. For the latter it compares
 * what the packs' names designate with what the virtual dependency generators ask for, up to a
 * given level.
 */
#include "AllPacks.h"

#include "engine/Engine.h"
#include "game/content/names/PackName.h"
#include "game/content/needs/VirtualDependencyGenerators.h"
#include "packages/AssetBundles/Pack.h"

namespace fs = std::filesystem;

static std::vector<Pack> AllPacks() {
    std::vector<Pack> packs;
    for (const fs::directory_entry& entry : fs::directory_iterator(PACKS_FOLDER))
        if (fs::exists(entry.path() / "Info.json")) packs.emplace_back(entry.path());  // else it is a sale's art
    return packs;
}

void MountAllPacks(Engine& engine) {
    for (const Pack& pack : AllPacks()) {
        engine.Mount(pack.FileSystemPath / "Data");
        for (auto& [name, info] : pack.Info().AssetBundles) engine.Mount(*pack.FindAssetBundle(name));
    }
}

std::vector<std::string> RequestsWithoutPack(int lastLevel) {
    std::vector<DesignationList> contents;
    // A pack whose name cannot be taken apart adds nothing here, though MountAllPacks still mounts
    // it.
    for (const Pack& pack : AllPacks())
        if (auto name = PackUtils::GetPermutationsAndDesignationsFromPackName(pack.Name()))
            contents.push_back(name->Designations);

    VirtualContentDependency need("all");
    VirtualDependencyGenerators().AddRoot(need);
    VirtualDependencyGenerators::AddAllKitchenThumbnails(need);
    for (int level = 1; level <= lastLevel; ++level) VirtualDependencyGenerators::AddMatchGame(need, level);
    std::vector<std::string> unmet;
    for (const VirtualPackDependency& request : need.Requests()) {
        DesignationList wanted = RequestUtils::ParseContentRequest(request.Request);
        // One compatible pack is enough to meet a request, and without any packs all requests are
        // unmet.
        if (std::ranges::none_of(contents,
                                 [&](const DesignationList& content) { return wanted.CompatibleWith(content); }))
            unmet.push_back(request.Request);
    }
    return unmet;
}
