#pragma once
#include "DLCManifest.h"
#include "packages/ContentEngineService/CatalogModels.h"

class ContentEngineService;
class DLCService;

// The files that the player's content catalogue names.
DLCManifest OTAContentManifest(const ContentCatalogModel& catalogue);    // the archives of its OTA configurations
DLCManifest EventContentManifest(const ContentCatalogModel& catalogue);  // the assets of its events

// Lists one of these kinds anew whenever a catalogue is published.  Without a catalogue nothing is listed, and what is
// on the device stays there.
class CatalogueManifestProvider : public IDlcManifestProvider {
public:
    using Build = DLCManifest (*)(const ContentCatalogModel& catalogue);
    CatalogueManifestProvider(Ref<DLCService> dlcService, Ref<ContentEngineService> contentEngineService, Build build)
        : dlcService(dlcService),
          contentEngineService(contentEngineService),
          build(build) {}

    Task<> Initialise() override;

private:
    void OnDataUpdated(const ContentCatalogModel& catalogue);

    const Ref<DLCService> dlcService;
    const Ref<ContentEngineService> contentEngineService;
    const Build build;
};
