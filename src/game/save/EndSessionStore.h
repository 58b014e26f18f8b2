#pragma once
#include "packages/Datastores/DataStoreManager.h"

// When the last session ended.  It has a small file of its own, which is never uploaded.
class EndSessionStore {
public:
    EndSessionStore(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem);

    std::optional<DateTime> EndTime() const;  // empty: never written, or unreadable
    void Save(DateTime endTime);              // on the disk when it returns, since the game is about to be paused

private:
    struct EndSessionSaveDataObj : DataStoreBase {
        static constexpr auto fullName = "Vantrel.EndSessionSaveDataObj";
        std::string data;  // "12/20/2026 14:42:30 +00:00"
        void Describe(Fields& fields) override { fields("m_data", data); }
    };
    DataStoreManager stores;
    Ref<EndSessionSaveDataObj> record;
};
