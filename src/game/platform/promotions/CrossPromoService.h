#pragma once
#include "CrossPromoSettingsDataModel.h"
#include "game/content/OTAFolders.h"
#include "packages/Datastores/DataStoreManager.h"

class GlobalRemoteSettingsProvider;

// Another game whose pictures have arrived.
struct CrossPromo {
    std::string Id, AppId, StoreUrl, TitleKey, ButtonTitleKey;
    std::string ContentPath;  // the folder of its pictures
    std::string SourceGameId, TargetGameId, CreativeId, Deeplink;
    bool IsTargetGameInstalled = false;
};

struct CrossPromoDataStore : DataStoreBase {  // where the medallion is in its round
    static constexpr auto fullName = "Vantrel.CrossPromoService.CrossPromoDataStore";
    std::string CurrentPromoId;
    int CurrentPromoIndex = std::numeric_limits<int>::min();
    void Describe(Fields& fields) override {
        fields("CurrentPromoId", CurrentPromoId);
        fields("CurrentPromoIndex", CurrentPromoIndex);
    }
};

// The other games that are promoted.  Settings name them, and each has its pictures in a download.  One whose download
// is missing, or has not come yet, is left out, and the others show.
class CrossPromoService : public Tracked {
public:
    struct Surroundings {
        GlobalRemoteSettingsProvider& settings;
        OTAContentManager& downloads;
        DataStoreManager& stores;
        std::function<bool(const std::string& address)> openAddress;
        // A desktop has no list of such games.
        std::function<bool(const std::string& appId)> isInstalled = [](const std::string&) { return false; };
    };
    explicit CrossPromoService(Surroundings surroundings);

    std::optional<CrossPromo> Find(const std::string& id) const;     // nothing until it can be shown
    std::vector<CrossPromo> GetCrossPromoSequence() const;           // for the popup
    std::optional<CrossPromo> GetNextCrossPromo(bool peek = false);  // for the medallion; moves on unless it only peeks
    bool IsAnyPromoAvailableForPopup() const { return !AvailableOf(settings.PopupSequence).empty(); }
    bool IsAnyPromoAvailableForBadge() const { return !AvailableOf(settings.BadgeCycleSequence).empty(); }

    std::optional<DateTime> LastLoad() const { return folders.LastInstalled(); }  // of pictures

    void CrossPromoShown(const CrossPromo& promo, const std::string& context) {
        Report("xpromo_shown", promo, context);
    }
    void OpenPromo(const CrossPromo& promo, const std::string& context);

private:
    void UpdateSettings();
    std::vector<CrossPromo> AvailableOf(const CrossPromoSequenceData& sequence) const;
    void SetPosition(const std::string& id, int index);
    static void Report(const char* event, const CrossPromo& promo, const std::string& context);

    const Surroundings surroundings;
    OTAFolders folders{surroundings.downloads, "X-Promo", "X-Promo"};
    CrossPromoSettingsDataModel settings;
};
