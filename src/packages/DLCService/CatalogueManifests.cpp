/*
 * Turns the player's content catalogue into lists of files for the DLC service, one for OTA
 * archives and one for event assets. A provider publishes its list at the start and again on each
 * catalogue update, and saves it with the user's id. If the catalogue at the start is not a remote
 * one, the saved list takes its place. Both kinds share the template code and differ in what their
 * file types supply: the selection, the manifest type and the storage path.
 */
#include "CatalogueManifests.h"

#include "DLCService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.CatalogueManifestProvider");

// ---- What a catalogue lists ----

std::vector<OTAContentFile> OTAContentFile::ListedIn(const ContentCatalogModel& catalogue) {
    std::vector<OTAContentFile> files;
    for (const auto& [id, ota] : catalogue.OtaCatalog.Catalog) {
        const ZipPayloadContentModel& zip = ota.ZipData;
        // An entry that lacks a name, link or checksum, or has no positive size, is left out
        // without a message.
        const bool isComplete = !zip.name.empty() && !zip.link.empty() && !zip.md5.empty() && zip.size > 0;
        if (ota.Type == OTAContentResponse::otaZipTypeKey && isComplete) files.push_back({zip});
    }
    return files;
}

DLCFileManifest OTAContentFile::ToDLCFileManifest() const {
    return {otaPayload.name, otaPayload.link, otaPayload.md5, otaPayload.size, DLCFileType::Zip};
}

std::vector<EventContentFile> EventContentFile::ListedIn(const ContentCatalogModel& catalogue) {
    std::vector<EventContentFile> files;
    for (const auto& [id, event] : catalogue.EventCatalog.Catalog)
        for (const AssetsModel& asset : event.Assets)
            if (!asset.rel.empty() && !asset.href.empty()) files.push_back({asset});
    return files;
}

DLCFileManifest EventContentFile::ToDLCFileManifest() const {
    // Event assets go out with an empty checksum and size 0, so readers of the manifest cannot
    // rely on either for them.
    return {assetModel.rel, assetModel.href, "", 0, assetModel.type == "zip" ? DLCFileType::Zip : DLCFileType::Asset};
}

template<class File> static DLCManifest ToDLCManifest(const std::vector<File>& files) {
    // An empty list still gives a manifest of its type, one without files.
    DLCManifest manifest{.type = File::manifestType};
    for (const File& file : files) manifest.files.push_back(file.ToDLCFileManifest());
    return manifest;
}

DLCManifest OTAContentManifest(const ContentCatalogModel& catalogue) {
    return ToDLCManifest(OTAContentFile::ListedIn(catalogue));
}
DLCManifest EventContentManifest(const ContentCatalogModel& catalogue) {
    return ToDLCManifest(EventContentFile::ListedIn(catalogue));
}

// ---- Keeping the list ----

namespace {
template<class File> struct StoredManifest {
    std::vector<File> assets;
    std::string userId;
    int ManifestType = int(File::manifestType);
    void Describe(Fields& fields) {
        // A stored text without the assets or the user is refused as malformed. The type is
        // written too, but ReadStored does not look at it.
        fields("assets", assets).Required();
        fields("userId", userId).Required();
        fields("ManifestType", ManifestType);
    }
};
}

template<class File> Task<> CatalogueManifestProvider<File>::Initialise() {
    // Comes before the subscription: an update raised during this call is not published by the
    // handler as well as by the code below.
    contentEngineService->UpdateData();
    contentEngineService->OnDataUpdated.Add(this, &CatalogueManifestProvider::OnDataUpdated);
    const ContentCatalogModel& catalogue = contentEngineService->ContentData();
    if (catalogue.IsRemote())
        co_await Publish(File::ListedIn(catalogue), catalogue.UserId);
    else if (auto stored = ReadStored())
        co_await dlcService->LoadDLCManifest(*std::move(stored));
}

template<class File> Task<> CatalogueManifestProvider<File>::Publish(std::vector<File> files, std::string userId) {
    const StoredManifest<File> manifest{std::move(files), std::move(userId)};
    // Requested before the wait for the semaphore, so that a slow save does not hold up the
    // loading.
    Task<> loading = dlcService->LoadDLCManifest(ToDLCManifest(manifest.assets));
    Semaphore::Slot slot = co_await saving.Acquire();
    auto saved = co_await RunOnWorker(
        [text = Serialize(manifest), disk = fileSystem] { return disk.SaveFile(File::storedIn, text); });
    // Released before the loading is awaited, so the next list can be saved meanwhile.
    slot.Release();
    // A failed save is only logged; the new list is loaded all the same.
    if (!saved) debug.Error("[DLCService] Could not save the manifest! {0}", saved.error().ToText());
    co_await loading;
}

template<class File> std::optional<DLCManifest> CatalogueManifestProvider<File>::ReadStored() const {
    auto text = fileSystem.LoadFile(File::storedIn);
    if (!text) {
        // A missing file is the normal case on a first start and is not logged as an error.
        if (!text.error().IsMissing()) debug.Error("[DLCService] {0}", text.error().ToText());
        return std::nullopt;
    }
    try {
        auto manifest = Deserialize<StoredManifest<File>>(*text);
        // A list of another player is not used, but its file stays until the next save overwrites
        // it.
        if (manifest.userId == playerId()) return ToDLCManifest(manifest.assets);
    } catch (const DataError& error) {
        debug.Error("[DLCService] Deserialisation failed! Malformed data! Deleting the file... Error: '{0}'",
                    error.what());
        (void)fileSystem.DeleteFile(File::storedIn);
    }
    return std::nullopt;
}

// The template's methods are defined in this source file, so a further kind of file needs its own
// line here or it will not link.
template class CatalogueManifestProvider<OTAContentFile>;
template class CatalogueManifestProvider<EventContentFile>;
