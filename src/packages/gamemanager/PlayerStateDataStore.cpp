/*
 * Keeps the player state's text and its stamp in an encrypted file, and writes them on worker
 * threads, one after another. `latest` holds the newest write; the next one waits for it, so
 * writes reach the file in the order they were started and can build on the text before. Open
 * reads the file once, and changes made through Stamp go out with the next write. Texts set aside
 * get files of their own, and while one of them can't be stored, the main file is not overwritten.
 */
#include "PlayerStateDataStore.h"

#include "base/BackgroundWork.h"
#include "base/Guid.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/Cipher.h"
#include "packages/serialisation/Serialisation.h"

#include <sys/stat.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

namespace {
struct StoredPlayerState : DataStoreBase {
    static constexpr auto fullName = "Vantrel.GameManager.PlayerState.PlayerStateDataStore";
    std::optional<PlayerStateData> record;

    // Commit writes this member name by hand, so the two must stay the same or Open would not find
    // the record.
    void Describe(Fields& fields) override { fields("PlayerState", record); }
};

std::string SideFilePrefix() { return std::string(StoredPlayerState::fullName) + ".text-"; }
}

void PlayerStateDataStore::Open() {
    if (latest.valid()) return;
    DataStoreManager stores(fileSystem, encryptedFileSystem);
    Hold(stores.RegisterDeviceStorage<StoredPlayerState>()->record.value_or(PlayerStateData()));
    isWritable = !stores.IsUnavailable<StoredPlayerState>();
}

void PlayerStateDataStore::Hold(PlayerStateData record) {
    // Copies the stamp's part of the record only. The text goes into a future that is already
    // fulfilled, so a state that was read is awaited just like one being written.
    stamp = record;
    std::promise<Written> read;
    read.set_value({std::move(record.Data)});
    latest = read.get_future();
}

PlayerStateStamp& PlayerStateDataStore::Stamp() {
    Open();
    return stamp;
}

std::string PlayerStateDataStore::FolderId() {
    struct stat folder = {};
    (void)stat(fileSystem.GetBasePath().c_str(), &folder);
    // The folder's inode ties the id to this place. With inode 255 the id ends in "-ff"; if the
    // file is copied to a folder with inode 256, "-100" does not match and a new id is made.
    const std::string place = fmt::format("-{:x}", folder.st_ino);
    std::string& id = Stamp().DeviceId;
    if (!id.ends_with(place)) {
        id = Guid::New().ToText().substr(0, 8) + place;
        SaveStamp();  // or the next run would take this device for another one
    }
    return id;
}

PlayerStateDataStore::Write PlayerStateDataStore::Latest() {
    Open();
    return latest;
}

// `document` is called on the worker thread, after the earlier writes, so it must not read
// anything the main thread may still change.
PlayerStateDataStore::Write PlayerStateDataStore::Save(std::function<Json()> document) {
    return Start([document = std::move(document)](const std::string&) { return PrintJson(document()); });
}

void PlayerStateDataStore::SaveStamp() {
    // Waits for the write under way, then repeats its text with the present stamp. Without a text
    // there is no record to renew, and the stamp goes out with the first Save.
    if (const Written& last = Latest().get(); last.isCurrent && !last.text.empty())
        Start([](const std::string& before) { return before; });
}

PlayerStateDataStore::Write PlayerStateDataStore::Start(std::function<std::string(const std::string&)> makeText) {
    Open();
    std::erase_if(notYetSetAside, [this](const std::string& text) { return WriteSideFile(text); });
    // Stamp and permission are copied now, so later changes don't reach a write already started.
    // It uses `this`, so the store has to outlive it.
    auto write = [this, stamp = stamp, isWritable = isWritable && notYetSetAside.empty(), makeText, previous = latest,
                  work = std::make_shared<BackgroundWork>()]() mutable -> Written {
        const auto endsWithThis = std::move(work);
        Write before = std::move(previous);  // or each write would keep all earlier ones alive
        const std::string& textBefore = before.get().text;
        PlayerStateData record{stamp, ""};
        // If the text can't be made, the earlier one is passed on: after "A" and a failed write,
        // the third still gets "A" as its text before.
        if (!Guard("writing the player state", [&] { record.Data = makeText(textBefore); }))
            return {textBefore, false, false};
        if (!isWritable) debug.Error("The player state is not saved: its file must not be overwritten");
        bool isOnDisk = isWritable && Commit(record);
        return {std::move(record.Data), true, isOnDisk};
    };
    // Without launch::async the write might be put off until somebody asks for its result.
    return latest = std::async(std::launch::async, std::move(write));
}

bool PlayerStateDataStore::Commit(const PlayerStateData& record) const {
    Json stored = {{"PlayerState", ToJson(record, storedStyle)}};
    // The member is in the file only when it is true.
    if (!record.ReplacesServerCopy) stored["PlayerState"].erase("ReplacesServerCopy");
    auto saved = encryptedFileSystem.SaveFile(DataStoreManager::FileOf(StoredPlayerState::fullName), PrintJson(stored));
    if (!saved) debug.Error("Could not save {}", saved.error().ToText());
    return saved.has_value();
}

void PlayerStateDataStore::Finish() {
    if (latest.valid()) latest.wait();
}

void PlayerStateDataStore::Delete() {
    // A write still running could otherwise bring the file back after it was deleted.
    Finish();
    DataStoreManager stores(fileSystem, encryptedFileSystem);
    stores.RegisterDeviceStorage<StoredPlayerState>();
    stores.Delete<StoredPlayerState>();
    notYetSetAside.clear();
    isWritable = true;
    Hold({});  // also if the file has stayed: it must not be read again for another player
}

void PlayerStateDataStore::SetAside(const std::string& text) {
    // A text that could not be stored is kept here; Start tries it again before each write and
    // holds back the main file until it succeeds.
    if (!WriteSideFile(text)) notYetSetAside.insert(text);
}

// The file is named after its contents, so the same text at every start makes one file.
bool PlayerStateDataStore::WriteSideFile(const std::string& text) const {
    Md5 md5;
    md5.Add(text);
    std::string name = SideFilePrefix();
    // Eight bytes of the digest give 16 digits, as a byte of 10 is written "0a".
    for (unsigned char byte : md5.Finish().substr(0, 8)) name += fmt::format("{:02x}", byte);
    std::string file = DataStoreManager::FileOf(name);
    auto saved = encryptedFileSystem.SaveFile(file, text);
    if (saved)
        debug.Warn("A copy of the player state is kept as {}", file);
    else
        debug.Error("Could not set the player state aside: {}", saved.error().ToText());
    return saved.has_value();
}

// What this key can't read belongs to another login.
void PlayerStateDataStore::DeleteSetAside() {
    std::string folder = FileSystem::GetDirectoryName(DataStoreManager::FileOf(StoredPlayerState::fullName));
    // The main file lacks the ".text-" of the prefix and is passed over. A file that can't be
    // loaded, or is empty, stays.
    for (const std::string& file : fileSystem.GetFilesInDirectory(folder).value_or(std::vector<std::string>()))
        if (FileSystem::GetFileNameFromPath(file).starts_with(SideFilePrefix())
            && !encryptedFileSystem.LoadFile(file).value_or("").empty())
            (void)fileSystem.DeleteFile(file);
}
