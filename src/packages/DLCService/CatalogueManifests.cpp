#include "CatalogueManifests.h"

#include "DLCService.h"
#include "packages/ContentEngineService/ContentEngineService.h"

DLCManifest OTAContentManifest(const ContentCatalogModel& catalogue) {
    DLCManifest manifest{.type = ManifestType::OTAContent};
    for (const auto& [id, ota] : catalogue.OtaCatalog.Catalog) {
        const ZipPayloadContentModel& zip = ota.ZipData;
        const bool isComplete = !zip.name.empty() && !zip.link.empty() && !zip.md5.empty() && zip.size > 0;
        if (ota.Type == OTAContentResponse::otaZipTypeKey && isComplete)
            manifest.files.push_back({zip.name, zip.link, zip.md5, zip.size, DLCFileType::Zip});
    }
    return manifest;
}

DLCManifest EventContentManifest(const ContentCatalogModel& catalogue) {
    DLCManifest manifest{.type = ManifestType::EventContent};
    for (const auto& [id, event] : catalogue.EventCatalog.Catalog)
        for (const AssetsModel& asset : event.Assets)
            if (!asset.rel.empty() && !asset.href.empty())
                manifest.files.push_back(
                    {asset.rel, asset.href, "", 0, asset.type == "zip" ? DLCFileType::Zip : DLCFileType::Asset});
    return manifest;
}

Task<> CatalogueManifestProvider::Initialise() {
    contentEngineService->UpdateData();
    contentEngineService->OnDataUpdated.Add(this, &CatalogueManifestProvider::OnDataUpdated);
    if (contentEngineService->IsRemote())
        co_await dlcService->LoadDLCManifest(build(contentEngineService->ContentData()));
}

void CatalogueManifestProvider::OnDataUpdated(const ContentCatalogModel& catalogue) {
    (void)dlcService->LoadDLCManifest(build(catalogue));
}
