/*
 * Keeps each registered record as JSON text in files under Datastores/. Registering waits for the
 * saver, loads the newest state that can be read, and takes a snapshot of it in Storage::saved; a
 * commit compares the record with that snapshot and hands the new text to the saver. Device and
 * cache records have one file, while a player's has a -latest file with the state and a -patches
 * file with the changes. Files that can't be parsed are moved to .unreadable names, which later
 * loads search. Once isUnavailable is set, commits are refused until the record is registered
 * again.
 */
#include "DataStoreManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DataStore.DataStoreManager");

static std::string PathOf(const std::string& fullName) { return "Datastores/" + fullName; }

std::string DataStoreManager::FileOf(const std::string& fullName) { return PathOf(fullName) + ".ds"; }

// Throws for a name that is not registered, so the templates in the header can use the result
// unchecked. The map keeps its elements in place, so the reference stays good while other records
// are added.
DataStoreManager::Storage& DataStoreManager::Find(const std::string& fullName) {
    auto found = storages.find(fullName);
    if (found == storages.end()) throw NullReference("there is no data store " + fullName);
    return found->second;
}

// The first file set aside has no number: for Datastores/A, 1 gives Datastores/A.unreadable.ds and
// 2 gives Datastores/A.unreadable-2.ds.
static std::string SetAsidePath(const std::string& path, int number) {
    return path + (number == 1 ? ".unreadable.ds" : fmt::format(".unreadable-{}.ds", number));
}

// The stores' files whose paths begin so.
static std::vector<std::string> FilesStartingWith(const FileSystem& files, const std::string& start) {
    // A listing that fails counts as an empty one. The start has to go on past the store's name,
    // as in "A.", or the files of a store AB would be found for A too.
    std::vector<std::string> found;
    for (auto& file : files.GetFilesInDirectory(PathOf("")).value_or(std::vector<std::string>()))
        if (std::string path = PathOf(FileSystem::GetFileNameFromPath(file));
            path.starts_with(start) && path.ends_with(".ds"))
            found.push_back(path);
    return found;
}

// The highest number in use, or 0 if there is none. A count would not do: BringBack can take a
// file out of the middle, and one more than the result is the next file's number.
static int LastSetAsideNumber(const FileSystem& files, const std::string& path) {
    int last = 0;
    // For A.unreadable-3.ds, atoi gets "3.ds" and stops at the dot. The first name is compared as
    // a whole because it has no number, and its last '-' may be the one in "-latest".
    for (const std::string& file : FilesStartingWith(files, path + ".unreadable"))
        last = std::max(last, file == SetAsidePath(path, 1) ? 1 : std::atoi(&file[file.rfind('-') + 1]));
    return last;
}

// A folder's listing alone can't tell: it may fail, and it leaves out what the device won't describe.
static bool MayExist(const FileSystem& files, const std::string& path) {
    // In doubt the answer is yes. A leftover such as A-latest.staging.ds or A-latest.unreadable.ds
    // is enough, since Load can get the state back from it; with a no, Register would load the
    // plain file instead.
    auto contents = files.LoadFile(path + ".ds");
    return contents || !contents.error().IsMissing() || !FilesStartingWith(files, path + ".").empty();
}

// A write that is still waiting must not land on a file after it has been loaded or deleted.
void DataStoreManager::FinishFilesOf(const std::string& fullName) {
    saver.Finish();
    for (auto end : {".ds", "-latest.ds", "-patches.ds"}) saver.GiveUp(PathOf(fullName) + end);
}

void DataStoreManager::Register(Storage storage) {
    FinishFilesOf(storage.fullName);
    std::string path = PathOf(storage.fullName), latest = path + "-latest";
    // A player's record without a -latest file is loaded from the plain .ds file, and goes to
    // -latest with its first changes.
    bool hasHistory = storage.type == DatastoreType::Player && MayExist(fileSystem, latest);
    Load(storage, hasHistory ? latest : path);
    if (hasHistory) LoadHistory(storage, path + "-patches");
    // Nothing has been noted yet, so this yields no changes and only takes the snapshot for the
    // first commit.
    NoteChanges(storage);
    storages[storage.fullName] = std::move(storage);
}

// Earlier releases saved through a staging file.  Where one is left and can be read, it holds the latest state.
void DataStoreManager::Load(Storage& storage, const std::string& path) {
    std::string file = path + ".ds", staging = path + ".staging.ds";
    Reading staged = Read(storage, staging);
    if (staged == Reading::Whole) {  // if it stayed, it would win over every later commit
        // The staging file is deleted only after the copy has succeeded, so a stop in between
        // leaves it whole.
        storage.isUnavailable = !fileSystem.CopyFileAndOverwrite(staging, file) || !fileSystem.DeleteFile(staging);
        return;
    }
    Reading reading = Read(storage, file);
    // This also covers a device error on the staging file. The record may then hold what the main
    // file gave, but no file is moved and no commit is taken.
    if (storage.isUnavailable) return;
    if (reading == Reading::Whole) {  // so the key is right, and a damaged staging file was cut off
        if (staged == Reading::Damaged) (void)fileSystem.DeleteFile(staging);
        return;
    }
    // The main file goes first so that the staging file gets the higher number. If they become 1
    // and 2, BringBack tries 2, the newer state, before 1.
    if (reading == Reading::Damaged) SetAside(storage, file, path);
    if (staged == Reading::Damaged) SetAside(storage, staging, path);
    BringBack(storage, path, &DataStoreManager::Read);
}

DataStoreManager::Reading DataStoreManager::ReadHistory(Storage& storage, const std::string& file) {
    auto text = storage.files->LoadFile(file);
    if (!text && text.error().IsMissing()) return Reading::Missing;
    if (!text) {
        storage.isUnavailable = true;
        return Reading::DeviceError;
    }
    try {
        // The member is set only after a full parse, so a damaged file leaves the history as it
        // was.
        if (Json patches = ParseJson(*text); patches.is_array()) {
            storage.patches = std::move(patches);
            return Reading::Whole;
        }
    } catch (const DataError&) {}
    return Reading::Damaged;
}

void DataStoreManager::LoadHistory(Storage& storage, const std::string& path) {
    Reading reading = ReadHistory(storage, path + ".ds");
    if (reading == Reading::Damaged) SetAside(storage, path + ".ds", path);
    // A missing file also leads to the search. If nothing is found, the history starts empty and
    // the record can still be saved.
    if (reading != Reading::Whole) BringBack(storage, path, &DataStoreManager::ReadHistory);
}

// Unless the file is whole, the record has its defaults afterwards.
DataStoreManager::Reading DataStoreManager::Read(Storage& storage, const std::string& file) {
    storage.store = storage.create();
    auto contents = storage.files->LoadFile(file);
    if (!contents && contents.error().IsMissing()) return Reading::Missing;
    if (!contents) {
        debug.Error("{}; it is left as it is, and changes to it are not saved", contents.error().ToText());
        storage.isUnavailable = true;
        return Reading::DeviceError;
    }
    // Empty text is damage and not a missing file: it may be an encrypted file read with another
    // key, which has to be set aside before a commit writes there.
    if (contents->empty()) return Reading::Damaged;
    // An empty result means that the text did not decrypt, and it is then parsed as it stands.
    if (storage.files == &fileSystem)  // an earlier release may have encrypted it
        if (std::string plain = encryptedFileSystem.Decrypt(*contents, file); !plain.empty()) contents = plain;
    try {
        Populate(*contents, *storage.store);
        return Reading::Whole;
    } catch (const DataError& error) { debug.Error("{}: {}", file, error.what()); }
    // Populate may have set some members before it threw.
    storage.store = storage.create();
    return Reading::Damaged;
}

void DataStoreManager::SetAside(Storage& storage, const std::string& file, const std::string& path) {
    std::string aside = SetAsidePath(path, LastSetAsideNumber(fileSystem, path) + 1);
    if (auto moved = fileSystem.MoveFile(file, aside)) {
        debug.Error("{} can't be read: it is kept as {}", file, aside);
    } else {
        debug.Error("{} can't be read, nor set aside: {}", file, moved.error().ToText());
        // The file is still in its place, where the next commit would write over it.
        storage.isUnavailable = true;
    }
}

// What a start with the wrong key took for damage is whole again with the right one.  The search ends at a file
// that the device won't give: an older one must not take its place.
void DataStoreManager::BringBack(Storage& storage, const std::string& path, Reader read) {
    // Higher numbers are newer. If 3 is damaged and 2 and 1 are whole, 2 is brought back, and the
    // others stay. A device error sets isUnavailable in the reader, which ends the loop.
    for (int number = LastSetAsideNumber(fileSystem, path); number > 0 && !storage.isUnavailable; --number)
        if (std::string aside = SetAsidePath(path, number); (this->*read)(storage, aside) == Reading::Whole) {
            debug.Warn("{} can be read again, and is brought back", aside);
            (void)fileSystem.MoveFile(aside, path + ".ds");
            return;
        }
}

// The changes since the last time, by the names of the members.
Json DataStoreManager::NoteChanges(Storage& storage) {
    auto shown = storedStyle;
    shown.secrets = false;
    Json now = ToJson(*storage.store, storedStyle), nowWithoutSecrets;
    if (debug.IsVerboseEnabled()) nowWithoutSecrets = ToJson(*storage.store, shown);
    Json changes = Json::object();
    for (auto& [name, value] : now.items()) {
        // Members are compared at the top level only, so a change deep inside one notes its whole
        // new value.
        if (storage.saved.is_null() || storage.saved[name] == value) continue;
        changes[name] = value;
        if (!debug.IsVerboseEnabled()) continue;
        // Secret members are left out of the copies made for the log, and show as ***.
        auto text = [&](const Json& json) { return json.contains(name) ? PrintJson(json[name]) : "***"; };
        debug.Verbose("Property {0} changed from \"{1}\" to \"{2}\" on type {3} which is {4} storage.", name,
                      text(storage.savedWithoutSecrets), text(nowWithoutSecrets),
                      storage.fullName.substr(storage.fullName.find_last_of(".+") + 1), storage.type);
    }
    // The snapshot moves on before anything is written, so each change is returned once, and the
    // caller has to keep it.
    storage.saved = std::move(now);
    storage.savedWithoutSecrets = std::move(nowWithoutSecrets);
    return changes;
}

void DataStoreManager::Commit(Storage& storage) {
    if (storage.isUnavailable) return debug.Error("{} is not saved: its file could not be read", storage.fullName);
    std::string path = PathOf(storage.fullName);
    Json changes = NoteChanges(storage);
    // Device and cache records are written at each commit, even unchanged. A player's is written
    // only when a member has changed.
    if (storage.type != DatastoreType::Player)
        saver.Save(*storage.files, path + ".ds", PrintJson(storage.saved));
    else if (!changes.empty()) {
        storage.patches.push_back({{"PatchTime", DateTime::UtcNow().ToText()}, {"Patches", std::move(changes)}});
        saver.Save(*storage.files, path + "-patches.ds", PrintJson(storage.patches, true));
        saver.Save(*storage.files, path + "-latest.ds", PrintJson(storage.saved, true));
    }
}

// Registering a name again replaces its record. Without this check, a caller with the earlier one
// would have the new record saved, and its own changes would be lost unnoticed.
void DataStoreManager::Commit(Storage& storage, const DataStoreBase* instance) {
    if (storage.store.get() == instance)
        Commit(storage);
    else
        debug.Fatal("Provided instance is not the active storage for {}, won't save", storage.fullName);
}

bool DataStoreManager::CommitToDisk(Storage& storage) {
    Commit(storage);
    saver.Finish();
    // For a player's record the answer depends on the -latest file; a refused -patches file does
    // not make it false.
    const std::string path = PathOf(storage.fullName) + (storage.type == DatastoreType::Player ? "-latest.ds" : ".ds");
    return !saver.GiveUp(path) && !storage.isUnavailable;
}

// An encrypted file reads as empty with any other key than its own.
static bool MayNeedAnotherKey(const FileSystem& files, const FileSystem& plainFiles, const std::string& file) {
    // A load that fails also differs from "", so a file that the device won't give is kept as
    // well. A file that is really empty is not.
    return files.LoadFile(file).value_or("").empty() && plainFiles.LoadFile(file) != "";
}

void DataStoreManager::Delete(const std::string& fullName) {
    FinishFilesOf(fullName);
    // This refers to one of the manager's own file systems, so it outlives the storage erased
    // next.
    const FileSystem& files = *Find(fullName).files;
    storages.erase(fullName);
    auto remove = [&](const std::string& file) {
        if (auto result = fileSystem.DeleteFile(file); !result)
            debug.Error("Could not delete {}", result.error().ToText());
    };
    // What was set aside goes first: left alone by a kill, it would be brought back.
    for (auto end : {".unreadable", "-latest.unreadable", "-patches.unreadable"})
        for (const std::string& file : FilesStartingWith(fileSystem, PathOf(fullName) + end))
            if (!MayNeedAnotherKey(files, fileSystem, file)) remove(file);
    // Going through the listing picks out the files that exist, so a missing one is not reported
    // as a failed deletion. These files go whether or not the key opens them.
    for (auto end : {".staging.ds", "-latest.staging.ds", ".ds", "-latest.ds", "-patches.ds"})
        for (const std::string& file : FilesStartingWith(fileSystem, PathOf(fullName) + end)) remove(file);
}
