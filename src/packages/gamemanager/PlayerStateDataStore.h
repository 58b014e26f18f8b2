#pragma once
#include "packages/Datastores/DataStoreManager.h"

#include <future>

// What the device knows about its copy of the player-state document.
struct PlayerStateStamp {
    bool SavedWhileOffline = false;   // it may hold progress that the server lacks
    std::string Etag;                 // of the server's copy that it includes
    std::uint64_t UpdatedAt = 0;      // in seconds since 1970
    bool ReplacesServerCopy = false;  // the player chose it over the account's, and the server has not taken it yet
    std::string DeviceId = {};        // see FolderId()
};

struct PlayerStateData : PlayerStateStamp {
    std::string Data;  // the document, as JSON text

    void Describe(Fields& fields) {
        fields("SavedWhileOffline", SavedWhileOffline);
        fields("Data", Data);
        fields("Etag", Etag).NullWhenEmpty();
        fields("UpdatedAt", UpdatedAt);
        fields("ReplacesServerCopy", ReplacesServerCopy);
        fields("DeviceId", DeviceId).OmitEmpty();
    }
};

// The device's copy of the player state, in an encrypted data store.  It is read once.  Each write replaces the whole
// file, on a thread of its own and in the order of the calls.
class PlayerStateDataStore {
public:
    struct Written {
        std::string text;
        bool isCurrent = true;  // false: the new text could not be made, and this is the one before
        bool isOnDisk = true;
    };
    using Write = std::shared_future<Written>;

    PlayerStateDataStore(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem)
        : fileSystem(std::move(fileSystem)),
          encryptedFileSystem(std::move(encryptedFileSystem)) {}
    ~PlayerStateDataStore() { Finish(); }

    PlayerStateStamp& Stamp();  // a change reaches the disk with the next write
    // Tells the player's devices apart.  A copied folder is another one, and so is a device that has lost its save:
    // what it did before then counts beside what it does from there on.
    std::string FolderId();
    Write Latest();                              // its text is empty when there is no copy
    Write Save(std::function<Json()> document);  // `document` is called on the writing thread
    void SaveStamp();                            // with the text as it is; nothing without one
    void Finish();                               // waits until everything is on the disk
    void Delete();

    // Keeps a text in a side file of its own.  If that fails, each write tries it again, and leaves the store's file
    // alone until it has succeeded.
    void SetAside(const std::string& text);
    void DeleteSetAside();

private:
    void Open();
    void Hold(PlayerStateData record);
    Write Start(std::function<std::string(const std::string& before)> makeText);
    bool WriteSideFile(const std::string& text) const;
    bool Commit(const PlayerStateData& record) const;

    const UnencryptedFileSystem fileSystem;
    const EncryptedFileSystem encryptedFileSystem;
    PlayerStateStamp stamp;
    Write latest;  // not valid until the file was read
    bool isWritable = true;
    std::set<std::string> notYetSetAside;
};
