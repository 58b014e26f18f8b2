// Any text as the catalogue and the manifests, whether the server sends them, the device has stored them or they ship.
#include "packages/ContentEngineService/ContentCatalog.h"
#include "packages/DLCService/CatalogueManifests.h"
#include "packages/DLCService/GameContentManifest.h"
#include "packages/gamemanager/GmTypes.h"
#include "packages/serialisation/Serialisation.h"

#include <cstdlib>

// Reads the same text as each of seven record types in turn. ReadAnd writes the record, reads that
// text back and writes it again, and both texts must agree; then it hands the record to a function
// that works with it, such as building a manifest. Each call has its own try, so a DataError in
// reading or in use ends the attempt for that type alone and the next type still gets the text.
template<class T> static void ReadAnd(std::string_view text, const std::function<void(T&)>& use) {
    try {
        T record = Deserialize<T>(text);
        const std::string written = Serialize(record);
        // The first written text is the measure and not the input, which may have other spacing.
        if (Serialize(Deserialize<T>(written)) != written) std::abort();
        use(record);
    } catch (const DataError&) {}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    const std::string_view text(data, size);
    ReadAnd<ContentEngineResponse>(text, [](auto&) {});
    ReadAnd<EventContentResponse>(text, [](auto&) {});
    ReadAnd<EventPlayerDataResponse>(text, [](auto&) {});
    ReadAnd<OTAContentResponse>(text, [](OTAContentResponse& ota) {
        ota.ReadData();
        (void)MatchSegmentationConditions(ota.jsonData.segmentationConditions, GMConfig{.ClientVersion = "1.2.3"}, "p");
    });
    ReadAnd<ContentCatalogModel>(text, [](ContentCatalogModel& catalogue) {
        (void)catalogue.GetAnalyticsIds();
        (void)OTAContentManifest(catalogue);
        (void)EventContentManifest(catalogue);
    });
    ReadAnd<GameContentManifest>(text, [](GameContentManifest& manifest) { (void)manifest.ToDLCManifest(); });
    ReadAnd<GameDLCManifestResponse>(text, [](GameDLCManifestResponse& answer) {
        (void)GameContentManifest(answer.versionedManifest).ToDLCManifest();
    });
    return 0;
}
