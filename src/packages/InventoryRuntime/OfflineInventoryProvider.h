#pragma once
#include "IInventoryProvider.h"
#include "packages/FileManagement/FileSystem.h"

// Keeps one player's catalogue and inventory in two JSON files, and repairs the inventory as it loads it.  A damaged
// file is set aside and counts as missing.  An inventory that the disk refuses to give is never overwritten.
class OfflineInventoryProvider : public IInventoryProvider {
public:
    using DefaultCatalog = std::function<std::optional<std::string>()>;  // the text that ships with the app
    static constexpr auto defaultCatalogResource = "Inventory/catalog.data";

    OfflineInventoryProvider(const std::string& playerId, UnencryptedFileSystem fileSystem,
                             DefaultCatalog defaultCatalog);
    ~OfflineInventoryProvider() { OfflineInventoryProvider::RepeatFailedSave(); }

    CatalogState LoadCatalog() override;
    InventoryState LoadInventory() override;
    bool SaveInventory(const InventoryState& newState) override { return SaveLocalInventory(newState); }
    bool SaveLocalInventory(const InventoryState& newState);
    void RepeatFailedSave() override;
    void SaveCatalog(const CatalogState& newState);
    void DeleteFilesOf(const std::string& id);      // also those that were set aside
    void DisownInventoryOf(const std::string& id);  // of a player whose login is lost: the next one adopts it
    void SetUnownedInventoryAside();  // that of the root folder, so that the next player does not adopt it

    // Without an id the files lie in the root folder, from where the first player adopts them.  An id that is not a
    // plain folder name is refused: nothing is read or written for it.
    void UpdatePlayerId(const std::string& id) override;
    const std::string& PlayerId() const { return playerId; }
    bool IsUnavailable() const { return isUnavailable; }  // the amounts are stand-ins, which are not saved

    template<class State> static State Parse(std::string_view text) {  // throws DataError
        State state;
        const Json json = ParseJson(text);
        if (!json.is_object()) throw DataError("expected an object");
        FromJson(json, state, {.anyCase = true});
        return state;
    }

protected:
    virtual InventoryState NewInventory() { return {}; }  // for a player without a file, before the repair

private:
    std::string PathOf(const char* file) const;
    std::optional<InventoryState> LoadInventoryFile();
    CatalogState LoadDefaultCatalog() const;
    // Nothing for a file that is missing, or was damaged and is set aside now.
    template<class State> FileResult<std::optional<State>> Read(const std::string& path) const;

    std::string playerId;
    UnencryptedFileSystem fileSystem;
    DefaultCatalog defaultCatalog;
    bool isUnavailable = false;
    std::optional<InventoryState> unsaved;  // newer than the file, since the last write failed
};
