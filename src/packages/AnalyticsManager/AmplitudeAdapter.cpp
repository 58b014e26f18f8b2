/*
 * Turns a level of tracking into the switches that the platform takes, where true turns an item
 * off. The constructor begins with everything off.
 */
#include "AmplitudeAdapter.h"

static constexpr std::pair<const char*, bool> trackedItems[] = {
    // and whether it may be known of a child
    {"Carrier", true},     {"City", false},    {"Country", true}, {"DeviceManufacturer", true},
    {"DeviceModel", true}, {"DMA", false},     {"IDFA", false},   {"IDFV", false},
    {"IPAddress", false},  {"Language", true}, {"LatLng", false}, {"OSName", true},
    {"OSVersion", true},   {"Platform", true}, {"Region", false}, {"VersionName", true},
};

AmplitudeAdapter::AmplitudeAdapter(IAmplitudePlatformProvider& platform) : platform(platform) {
    SetTrackingOptions(AmplitudeTracking::Nothing);
}

void AmplitudeAdapter::SetTrackingOptions(AmplitudeTracking tracking) {
    std::map<std::string, bool> disabled;
    // Each call sets all switches, so nothing of an earlier level remains. For OfChild, City gives
    // disableCity = true and Country gives disableCountry = false.
    for (auto [item, isAllowedOfChild] : trackedItems)
        disabled[std::string("disable") + item] =
            tracking == AmplitudeTracking::Nothing || (tracking == AmplitudeTracking::OfChild && !isAllowedOfChild);
    platform.SetTrackingOptions(disabled);
}
