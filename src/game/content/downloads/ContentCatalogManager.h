#pragma once
#include "game/content/names/PackName.h"

#include <filesystem>

class ContentPackManager;

// A pack of the game content's manifest.
struct ContentCatalogPack {
    std::string Name;
    std::string RequestKey;               // by which the download service knows its file
    std::filesystem::path InstalledPath;  // empty: it is not on this device
};

// Every pack that this device may use, installed or not.  It is filled once in a run; single packs then follow as they
// come and go.  The pack manager has those that are installed.
class ContentCatalogManager : public Tracked {
public:
    ContentCatalogManager(PermutationSet client, ContentPackManager& packManager)
        : client(std::move(client)),
          packManager(packManager) {}

    Task<> PopulateFromContentCatalogPackList(std::vector<ContentCatalogPack> packs);  // no more than once
    // Packs for other devices are left out.  False when the folder holds no valid pack.
    bool AddOrUpdatePackInCatalog(const ContentCatalogPack& pack);

    bool Ready() const { return isReady; }
    Event<> OnCatalogReady;

    std::optional<std::string> TryGetRequestKeyForPack(const std::string& name) const;
    std::vector<std::string> GetAllPackNames() const;
    std::vector<std::string> GetPackNamesForLocalPackRequest(const std::string& request) const;

private:
    struct Entry {
        ContentCatalogPack pack;
        DesignationList designations;
    };
    const PermutationSet client;
    ContentPackManager& packManager;
    std::map<std::string, Entry> entries;  // by name
    bool isReady = false;
};
