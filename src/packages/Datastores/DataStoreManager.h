#pragma once
#include "packages/FileManagement/EncryptedFileSystem.h"
#include "packages/FileManagement/FileSaver.h"

ENUM(DatastoreType, Cache, Device, Player);

// Base of a record of which there is one, in memory and on the disk:
//   struct AuthData : DataStoreBase {
//       static constexpr auto fullName = "Vantrel.GameManager.PersistentData.AuthData";  // its file's name, for ever
//       std::string PlayerID;
//       void Describe(Fields& fields) override { fields("PlayerID", PlayerID); }
//   };
//   Ref<AuthData> auth = stores.RegisterDeviceStorage<AuthData>();
//   auth->PlayerID = "p1";
//   stores.Commit(auth);
struct DataStoreBase : Described, Tracked {
    static constexpr bool isEncrypted = true;
};

// Loads and saves such records, and never loses one.  A damaged file is set aside under a name of its own, and comes
// back if a later start can read it and has nothing newer.  A file that the device won't give is left alone, and not
// written over.  Saving goes on beside the main thread, and is done when the manager is destroyed.
class DataStoreManager {
public:
    DataStoreManager(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem)
        : fileSystem(std::move(fileSystem)),
          encryptedFileSystem(std::move(encryptedFileSystem)) {}

    // Loads the record.  Registered again, it is loaded again: what was not committed is lost.
    template<class T> Ref<T> RegisterDeviceStorage() { return Register<T>(DatastoreType::Device); }
    template<class T> Ref<T> RegisterPlayerStorage() { return Register<T>(DatastoreType::Player); }  // with a history
    template<class T> bool Exists() const { return storages.contains(T::fullName); }
    // Its file could not be read when it was registered: the record has its defaults, and commits are refused.
    template<class T> bool IsUnavailable() { return Find(T::fullName).isUnavailable; }
    template<class T> Ref<T> Get() { return static_cast<T*>(Find(T::fullName).store.get()); }  // throws if none
    template<class T> void Commit() { Commit(Find(T::fullName)); }
    template<class T> void Commit(Ref<T> record) { Commit(Find(T::fullName), record.Get()); }  // not an outdated one
    // Waits for the disk.  False: it has refused the record, and keeps what it had.
    template<class T> bool CommitToDisk() { return CommitToDisk(Find(T::fullName)); }
    // Deletes the record and its files.  What was set aside and does not open with this key stays: it may be another
    // login's, whose key is only mislaid.
    template<class T> void Delete() { Delete(T::fullName); }

    // The file of a device store, for one that writes it by itself.
    static std::string FileOf(const std::string& fullName);

    void Finish() { saver.Finish(); }  // waits until everything is on the disk

private:
    struct Storage {
        std::string fullName;
        DatastoreType type;
        const FileSystem* files;
        std::unique_ptr<DataStoreBase> (*create)();
        std::unique_ptr<DataStoreBase> store = nullptr;
        Json saved = nullptr, savedWithoutSecrets = nullptr;
        Json patches = Json::array();  // of a player's record: what each commit changed
        bool isUnavailable = false;
    };
    enum class Reading { Whole, Missing, Damaged, DeviceError };
    using Reader = Reading (DataStoreManager::*)(Storage& storage, const std::string& file);
    template<class T> Ref<T> Register(DatastoreType type) {
        const FileSystem& files = T::isEncrypted ? (const FileSystem&)encryptedFileSystem : fileSystem;
        Register({T::fullName, type, &files, []() -> std::unique_ptr<DataStoreBase> { return std::make_unique<T>(); }});
        return Get<T>();
    }
    void Register(Storage storage);
    void FinishFilesOf(const std::string& fullName);  // from then on, what is on the disk counts
    Storage& Find(const std::string& fullName);
    void Load(Storage& storage, const std::string& path);
    void LoadHistory(Storage& storage, const std::string& path);
    Reading Read(Storage& storage, const std::string& file);
    Reading ReadHistory(Storage& storage, const std::string& file);
    void SetAside(Storage& storage, const std::string& file, const std::string& path);
    void BringBack(Storage& storage, const std::string& path, Reader read);
    Json NoteChanges(Storage& storage);
    void Commit(Storage& storage);
    void Commit(Storage& storage, const DataStoreBase* instance);
    bool CommitToDisk(Storage& storage);
    void Delete(const std::string& fullName);

    UnencryptedFileSystem fileSystem;
    EncryptedFileSystem encryptedFileSystem;
    std::map<std::string, Storage> storages;
    FileSaver saver;
};
