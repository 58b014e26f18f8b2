/*
 * Keeps the ad ids of one store, taken from the remote settings, and looks them up in both
 * directions. Each update of the settings rebuilds the map and then tells the listeners the new
 * ids. The table of member pointers picks the store's field, for the lookup map as well as for the
 * check of the settings.
 */
#include "AdPlacementsProvider.h"

using PlacementIds = AdServiceSettingsDataModel::AdPlacementDataModel;

static const std::map<StoreVendor, std::string PlacementIds::*> idsOfStores = {
    {StoreVendor::Apple, &PlacementIds::iosAdId},
    {StoreVendor::GooglePlay, &PlacementIds::googlePlayAdId},
    {StoreVendor::Amazon, &PlacementIds::amazonAdId}};

std::vector<std::string> AdServiceSettingsDataModel::Check() const {
    std::vector<std::string> complaints;
    for (const auto& [store, id] : idsOfStores) {
        std::map<std::string, std::string> placementOf;
        // The first placement with an id stays in the map, so if A, B and C share one, the
        // complaints name A and B, then A and C.
        for (const auto& [placement, ids] : data.placements)
            if (auto [other, isNew] = placementOf.emplace(ids.*id, placement); !isNew)
                complaints.push_back(fmt::format("{} and {} share the ad \"{}\"", other->second, placement, ids.*id));
    }
    return complaints;
}

AdPlacementsProvider::AdPlacementsProvider(RemoteSettingsService& settings, StoreVendor store) : store(store) {
    settings.Follow<AdServiceSettingsDataModel>(*this);
}

void AdPlacementsProvider::OnRemoteSettingsUpdated(const AdServiceSettingsDataModel& model) {
    adIds.clear();
    // For a store outside the table the map stays empty, and the listeners get an empty list.
    if (auto id = idsOfStores.find(store); id != idsOfStores.end())
        for (const auto& [placement, ids] : model.data.placements) adIds[placement] = ids.*id->second;
    OnPlacementsUpdate.Raise(GetAdIdsArray());
}

std::string AdPlacementsProvider::GetAdIdFromPlacementId(const std::string& placement) const {
    if (auto found = adIds.find(placement); found != adIds.end()) return found->second;
    Log(LogLevel::Warn, "Ad service mapping error. ID " + placement);
    return "";
}

std::string AdPlacementsProvider::GetPlacementIdFromAdId(const std::string& adId) const {
    // The map is ordered by placement, so of several matches the alphabetically first is returned.
    auto found = std::ranges::find(adIds, adId, [](const auto& entry) { return entry.second; });
    return found == adIds.end() ? "" : found->first;
}

std::vector<std::string> AdPlacementsProvider::GetAdIdsArray() const {
    auto ids = std::views::values(adIds);
    return {ids.begin(), ids.end()};
}
