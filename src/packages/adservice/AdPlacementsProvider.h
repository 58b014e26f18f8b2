#pragma once
#include "packages/BuildManager/Build.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

// The ad network's ids of the game's placements.
struct AdServiceSettingsDataModel : GameSettingsDataModel {
    static constexpr auto key = "st.adservice-settings-model.v1";
    struct AdPlacementDataModel {
        std::string iosAdId, googlePlayAdId, amazonAdId;
        void Describe(Fields& fields) {
            fields("iosAdId", iosAdId);
            fields("googlePlayAdId", googlePlayAdId);
            fields("amazonAdId", amazonAdId);
        }
    };
    struct AdPlacementsDataModel {
        std::map<std::string, AdPlacementDataModel> placements;  // by the game's id
        void Describe(Fields& fields) { fields("placements", placements); }
    } data;

    void Describe(Fields& fields) override { fields("data", data); }
    // The network reports an ad by its own id, so two placements that share one can't be told apart.
    std::vector<std::string> Check() const override;
};

// Translates between the game's placements and the network's ads for the store of this build.
class AdPlacementsProvider : public Tracked {
public:
    AdPlacementsProvider(RemoteSettingsService& settings, StoreVendor store);

    Event<const std::vector<std::string>&> OnPlacementsUpdate;               // after each change of the settings
    std::string GetAdIdFromPlacementId(const std::string& placement) const;  // empty, with a warning: it has none
    std::string GetPlacementIdFromAdId(const std::string& adId) const;       // the first that has it; or empty
    std::vector<std::string> GetAdIdsArray() const;

    void OnRemoteSettingsUpdated(const AdServiceSettingsDataModel& model);

private:
    const StoreVendor store;
    std::map<std::string, std::string> adIds;  // by placement
};
