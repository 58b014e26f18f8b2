#pragma once
#include "packages/AssetBundles/Pack.h"

// The packs in use.  The catalogue adds and removes them; bundles and the tree of virtual paths follow the events.
class ContentPackManager : public Tracked {
public:
    // False for a folder that holds no valid pack.  The same folder again changes nothing.  A pack of a name that is
    // there already replaces it: that one is announced as removed first.
    bool AddPackWithPath(const std::filesystem::path& folder);
    bool RemovePackWithPath(const std::filesystem::path& folder, bool logError = true);
    const Pack* GetPack(const std::string& name) const;
    const std::map<std::string, std::unique_ptr<const Pack>>& Packs() const { return packs; }

    Event<const Pack&> OnPackAdded, OnPackRemoved;

private:
    void Remove(const std::string& name);
    std::map<std::string, std::unique_ptr<const Pack>> packs;  // by name
};
