/*
 * Finds the quality for a device by trying the entries in their order, so a narrow entry has to
 * stand before a broad one that also matches.
 */
#include "QualitySettingsModel.h"

bool QualitySettingsEntryRequirements::DoesMatchSystem(const DeviceFacts& device) const {
    if (std::ranges::count(specificDeviceModels, device.model) > 0) return true;
    auto isOurVendor = [&](const std::string& name) {
        return EqualsIgnoringCase(name, fmt::format("{}", device.vendor));
    };
    // Both bounds are inclusive. With a minimum of 3000 and a maximum of 0, 3000 and 8000 fit and
    // 2999 does not.
    auto isWithin = [](int value, int min, int max) { return (min < 1 || value >= min) && (max < 1 || value <= max); };
    return (vendors.empty() || std::ranges::any_of(vendors, isOurVendor))
           && isWithin(device.memoryMegabytes, minMemory, maxMemory)
           && isWithin(device.maxTextureSize, minSupportedTextureSize, maxSupportedTextureSize);
}

QualitySettings QualitySettingsModel::FindFor(const DeviceFacts& device) const {
    // Returning an entry copies only its QualitySettings part, without the requirements.
    for (const QualitySettingsEntry& entry : settingsEntries)
        if (entry.requirements.DoesMatchSystem(device)) return entry;
    return {};
}
