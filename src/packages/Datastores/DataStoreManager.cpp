#include "DataStoreManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DataStore.DataStoreManager");

static std::string PathOf(const std::string& fullName) { return "Datastores/" + fullName; }

DataStoreManager::Storage& DataStoreManager::Find(const std::string& fullName) {
    auto found = storages.find(fullName);
    if (found == storages.end()) throw NullReference("there is no data store " + fullName);
    return found->second;
}

void DataStoreManager::Register(Storage storage) {
    saver.Finish();
    std::string path = PathOf(storage.fullName), latest = path + "-latest";
    bool hasHistory = storage.type == DatastoreType::Player && fileSystem.FileExists(latest + ".ds");
    Load(storage, hasHistory ? latest : path);
    if (hasHistory) {
        auto history = storage.files->LoadFile(path + "-patches.ds").value_or("");
        if (!history.empty()) Guard("the history of a data store", [&] { storage.patches = ParseJson(history); });
        if (!storage.patches.is_array()) storage.patches = Json::array();
    }
    NoteChanges(storage);
    storages[storage.fullName] = std::move(storage);
}

// Earlier releases saved through a staging file.  Where one is left and can be read, it holds the latest state.
void DataStoreManager::Load(Storage& storage, const std::string& path) {
    std::string file = path + ".ds", staging = path + ".staging.ds";
    storage.store = storage.create();
    if (fileSystem.FileExists(staging)) {
        bool isWhole = Read(storage, staging);
        auto result = isWhole ? fileSystem.CopyFileAndOverwrite(staging, file) : FileResult<>();
        if (result) (void)fileSystem.DeleteFile(staging);
        if (isWhole) return;
    }
    if (!fileSystem.FileExists(file) || Read(storage, file)) return;
    std::string unreadable = path + ".unreadable.ds";
    debug.Error("{} can't be read: it is kept as {}, and its data begin anew", file, unreadable);
    (void)fileSystem.DeleteFile(unreadable);
    (void)fileSystem.MoveFile(file, unreadable);
}

bool DataStoreManager::Read(Storage& storage, const std::string& path) {
    auto contents = storage.files->LoadFile(path);
    try {
        if (contents && !contents->empty()) return Populate(*contents, *storage.store), true;
    } catch (const DataError& error) { debug.Error("{}: {}", path, error.what()); }
    storage.store = storage.create();
    return false;
}

// The changes since the last time, by the names of the members.
Json DataStoreManager::NoteChanges(Storage& storage) {
    auto shown = storedStyle;
    shown.secrets = false;
    Json now = ToJson(*storage.store, storedStyle), nowWithoutSecrets;
    if (debug.IsVerboseEnabled()) nowWithoutSecrets = ToJson(*storage.store, shown);
    Json changes = Json::object();
    for (auto& [name, value] : now.items()) {
        if (storage.saved.is_null() || storage.saved[name] == value) continue;
        changes[name] = value;
        if (!debug.IsVerboseEnabled()) continue;
        auto text = [&](const Json& json) { return json.contains(name) ? PrintJson(json[name]) : "***"; };
        debug.Verbose("Property {0} changed from \"{1}\" to \"{2}\" on type {3} which is {4} storage.", name,
                      text(storage.savedWithoutSecrets), text(nowWithoutSecrets),
                      storage.fullName.substr(storage.fullName.find_last_of(".+") + 1), storage.type);
    }
    storage.saved = std::move(now);
    storage.savedWithoutSecrets = std::move(nowWithoutSecrets);
    return changes;
}

void DataStoreManager::Commit(Storage& storage) {
    std::string path = PathOf(storage.fullName);
    Json changes = NoteChanges(storage);
    if (storage.type != DatastoreType::Player)
        saver.Save(*storage.files, path + ".ds", PrintJson(storage.saved));
    else if (!changes.empty()) {
        storage.patches.push_back({{"PatchTime", DateTime::UtcNow().ToText()}, {"Patches", std::move(changes)}});
        saver.Save(*storage.files, path + "-patches.ds", PrintJson(storage.patches, true));
        saver.Save(*storage.files, path + "-latest.ds", PrintJson(storage.saved, true));
    }
}

void DataStoreManager::Commit(Storage& storage, const DataStoreBase* instance) {
    if (storage.store.get() == instance)
        Commit(storage);
    else
        debug.Fatal("Provided instance is not the active storage for {}, won't save", storage.fullName);
}

void DataStoreManager::Delete(const std::string& fullName) {
    saver.Finish();
    storages.erase(Find(fullName).fullName);
    for (auto end : {".ds", ".staging.ds", ".unreadable.ds", "-latest.ds", "-latest.staging.ds",
                     "-latest.unreadable.ds", "-patches.ds"})
        if (auto result = fileSystem.DeleteFile(PathOf(fullName) + end); !result)
            debug.Error("Could not delete {}", result.error().ToText());
}
