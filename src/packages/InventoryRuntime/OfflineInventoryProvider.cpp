/*
 * Loads a player's inventory and catalogue from disk, falls back to defaults, and writes them
 * back. An inventory load takes what is stored or a new state, lets the rules mend it against the
 * catalogue, and saves when they ask for it or nothing was stored. `isUnavailable` blocks
 * inventory saves after a failed read or for a refused id, while `unsaved` holds a state whose
 * write failed and stands in for the file. A change of player drops `unsaved`, so RepeatFailedSave
 * has to come before UpdatePlayerId if it is to be kept.
 */
#include "OfflineInventoryProvider.h"

#include "InventoryRules.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Inventory.OfflineInventoryProvider");
static constexpr auto inventoryFile = "inventory.data", catalogFile = "catalog.data";

// The explicit length 3 keeps the zero character in the set; a plain literal would end before it.
// "a..b" is refused too, while an empty id passes and means the root folder.
static bool IsPlainFolderName(const std::string& id) {
    return id != "." && !id.contains("..") && id.find_first_of(std::string_view("/\\\0", 3)) == std::string::npos;
}

static bool LogIfFailed(const FileResult<>& result) {
    if (!result) debug.Error(result.error().ToText());
    return !result;
}

OfflineInventoryProvider::OfflineInventoryProvider(const std::string& playerId, UnencryptedFileSystem fileSystem,
                                                   DefaultCatalog defaultCatalog)
    : fileSystem(std::move(fileSystem)),
      defaultCatalog(std::move(defaultCatalog)) {
    OfflineInventoryProvider::UpdatePlayerId(playerId);
}

void OfflineInventoryProvider::UpdatePlayerId(const std::string& id) {
    if (id == playerId) return;
    playerId = id;
    // This state belongs to the former player; if kept, it would be written into the new one's
    // folder.
    unsaved.reset();
    isUnavailable = !IsPlainFolderName(id);
    if (isUnavailable) debug.Error("The player id can't be a folder name, so the inventory is not saved");
}

std::string OfflineInventoryProvider::PathOf(const char* file) const {
    return playerId.empty() ? file : playerId + "/" + file;
}

// ---- The inventory ----

InventoryState OfflineInventoryProvider::LoadInventory() {
    std::optional<InventoryState> stored = LoadInventoryFile();
    // The load above must come first, since it may set `isUnavailable`: an unreadable file gives
    // an empty state, a missing one the starting inventory.
    InventoryState state = stored ? std::move(*stored) : isUnavailable ? InventoryState() : NewInventory();
    if (stored && state.ItemList.empty() && !state.LastPatch) state.ItemList = NewInventory().ItemList;  // as if gone
    // The repair stands left of `||` so that it also runs for a new state, which is saved in
    // either case.
    if (InventoryRules{LoadCatalog(), deviceTime()}.ValidateAndFixState(state) || !stored) SaveInventory(state);
    return state;
}

std::optional<InventoryState> OfflineInventoryProvider::LoadInventoryFile() {
    if (unsaved || !IsPlainFolderName(playerId)) return unsaved;
    const std::string path = PathOf(inventoryFile);
    auto stored = Read<InventoryState>(path);
    // An empty result also follows a damaged file, so the root inventory is adopted then too. A
    // failed move counts as a failed read, which blocks saving.
    if (stored && !*stored && fileSystem.FileExists(inventoryFile)) {  // from before the first login
        FileResult<> moved = fileSystem.CreateDirectory(playerId);
        if (moved) moved = fileSystem.MoveFile(inventoryFile, path);
        stored = moved ? Read<InventoryState>(path) : std::unexpected(moved.error());
    }
    isUnavailable = !stored;
    if (isUnavailable) debug.Error("{}; it is left as it is, and changes are not saved", stored.error().ToText());
    // A read error and a missing file both become nothing here; the caller tells them apart by
    // `isUnavailable`.
    return stored.value_or(std::nullopt);
}

bool OfflineInventoryProvider::SaveLocalInventory(const InventoryState& newState) {
    if (isUnavailable) return false;
    const bool failed = LogIfFailed(fileSystem.SaveFile(PathOf(inventoryFile), PrintJson(ToJson(newState), true)));
    unsaved = failed ? std::optional(newState) : std::nullopt;
    return !failed;
}

void OfflineInventoryProvider::RepeatFailedSave() {
    if (unsaved) SaveLocalInventory(InventoryState(*unsaved));
}

void OfflineInventoryProvider::DeleteFilesOf(const std::string& id) {
    // Otherwise the destructor or RepeatFailedSave would write the deleted inventory again.
    if (id == playerId) unsaved.reset();
    if (!IsPlainFolderName(id)) return;
    for (const std::string& path : fileSystem.GetFilesInDirectory(id).value_or(std::vector<std::string>()))
        if (auto name = FileSystem::GetFileNameFromPath(path);
            name.starts_with(inventoryFile) || name.starts_with(catalogFile))
            LogIfFailed(fileSystem.DeleteFile(fileSystem.ConvertToRelativePath(path)));
}

void OfflineInventoryProvider::DisownInventoryOf(const std::string& id) {
    if (id.empty() || !IsPlainFolderName(id) || fileSystem.FileExists(inventoryFile)) return;
    const std::string path = id + "/" + inventoryFile;
    auto stored = Read<InventoryState>(path);
    if (!stored || !*stored) return;
    (*stored)->ForgetServerCopy();
    // The old file goes only after the new copy is written, so a failed write leaves the original
    // in place.
    if (!LogIfFailed(fileSystem.SaveFile(inventoryFile, PrintJson(ToJson(**stored), true))))
        LogIfFailed(fileSystem.DeleteFile(path));
}

void OfflineInventoryProvider::SetUnownedInventoryAside() {
    if (fileSystem.FileExists(inventoryFile)) LogIfFailed(fileSystem.SetAside(inventoryFile, "unowned"));
}

// ---- The catalogue ----

CatalogState OfflineInventoryProvider::LoadCatalog() {
    if (!IsPlainFolderName(playerId)) return LoadDefaultCatalog();
    auto stored = Read<CatalogState>(PathOf(catalogFile));
    if (stored && *stored && !(*stored)->DefinitionList.empty()) return std::move(**stored);
    CatalogState catalog = LoadDefaultCatalog();
    // Defaults are written where the file was missing, set aside or without definitions. After a
    // read error it may still be good, so it is not overwritten.
    if (stored)
        SaveCatalog(catalog);
    else
        debug.Error(stored.error().ToText());
    return catalog;
}

CatalogState OfflineInventoryProvider::LoadDefaultCatalog() const {
    if (auto text = defaultCatalog()) return Parse<CatalogState>(*text);
    debug.Warn("Couldn't load defaults for Inventory, using blank defaults - to configure defaults add a file "
               "Resources/{}.txt",
               catalogFile);
    return {};
}

void OfflineInventoryProvider::SaveCatalog(const CatalogState& newState) {
    if (IsPlainFolderName(playerId))
        LogIfFailed(fileSystem.SaveFile(PathOf(catalogFile), PrintJson(ToJson(newState), true)));
}

// ---- Reading ----

template<class State> FileResult<std::optional<State>> OfflineInventoryProvider::Read(const std::string& path) const {
    auto text = fileSystem.LoadFile(path);
    if (!text && text.error().IsMissing()) return std::nullopt;
    if (!text) return std::unexpected(text.error());
    try {
        return Parse<State>(*text);
    } catch (const DataError& error) { debug.Error("{} is damaged, and is set aside: {}", path, error.what()); }
    // A damaged file that can't be moved away is reported as an error, not as missing;
    // LoadInventoryFile then blocks the saves that would overwrite it.
    if (auto moved = fileSystem.SetAside(path); !moved) return std::unexpected(moved.error());
    return std::nullopt;
}
