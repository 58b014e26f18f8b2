/*
 * Keeps the end of the last session as month-first text in a device store of its own, converting
 * to and from DateTime by fixed character positions.
 */
#include "EndSessionStore.h"

EndSessionStore::EndSessionStore(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem)
    : stores(std::move(fileSystem), std::move(encryptedFileSystem)),
      record(stores.RegisterDeviceStorage<EndSessionSaveDataObj>()) {}

// Both directions rearrange ISO 8601: "2026-12-20T14:42:30+00:00".
std::optional<DateTime> EndSessionStore::EndTime() const {
    const std::string& text = record->data;
    // The expected size is 26, without the terminating zero. Checking it first keeps each substr
    // below in range; a shorter text would throw std::out_of_range, which the catch does not
    // cover.
    if (text.size() != std::size("12/20/2026 14:42:30 +00:00") - 1) return {};
    try {
        return DateTime::FromText(fmt::format("{}-{}-{}T{}{}", text.substr(6, 4), text.substr(0, 2), text.substr(3, 2),
                                              text.substr(11, 8), text.substr(20)));
    } catch (const DataError&) { return {}; }
}

void EndSessionStore::Save(DateTime endTime) {
    const std::string iso = endTime.ToText();
    record->data =
        fmt::format("{}/{}/{} {} +00:00", iso.substr(5, 2), iso.substr(8, 2), iso.substr(0, 4), iso.substr(11, 8));
    stores.Commit(record);
    stores.Finish();
}
