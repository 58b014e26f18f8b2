/*
 * Loads the quality rules once, at construction, and works out a quality from them whenever it is
 * asked. A stored override comes first, then the device model, then the limits for resolution and
 * memory, and the first two return as soon as they match. Rules and device stay fixed, but the
 * override is read on each call, so a change to it counts from the next one. The preferences are
 * held by reference and must outlive the resolver.
 */
#include "QJClientQualityResolver.h"

#include "engine/Engine.h"
#include "packages/FileManagement/FileSystem.h"

#include <unistd.h>

void QJClientQualityResolver::DeviceModelCriteria::Describe(Fields& fields) {
    fields("Quality", Quality);
    fields("Models", Models);
}

void QJClientQualityResolver::ResolutionCriteria::Describe(Fields& fields) {
    fields("Quality", Quality);
    fields("MinPixels", MinPixels);
    fields("MinWidth", MinWidth);
    fields("MinHeight", MinHeight);
}

void QJClientQualityResolver::MemoryCriteria::Describe(Fields& fields) {
    fields("Quality", Quality);
    fields("MinMemory", MinMemory);
}

void QJClientQualityResolver::ClientQualityInfo::Describe(Fields& fields) {
    fields("DeviceModel", DeviceModel);
    fields("Resolution", Resolution);
    fields("Memory", Memory);
    fields("VideoMemory", VideoMemory);
}

QJClientQualityResolver::Device QJClientQualityResolver::Device::Current() {
    Vec2 screen = Engine::Current().input.screen;
    // The leading colons are needed because Device alone means this struct. Memory is pages times
    // page size, shifted down to megabytes: 1048576 pages of 4096 bytes give 4096. The first
    // factor is widened before the product, which may not fit 32 bits.
    return {.model = ::Device::Model(),
            .width = std::int64_t(screen.x),
            .height = std::int64_t(screen.y),
            .memory = std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20};
}

QJClientQualityResolver::QJClientQualityResolver(const std::filesystem::path& playersFolder, const Resources& shipped,
                                                 const Preferences& preferences, Device device)
    : preferences(preferences),
      device(std::move(device)),
      rules(TryLoad(Resources(playersFolder))) {
    // Reached when the player's folder has no file or one that fails to load. A file that loads
    // replaces the shipped rules as a whole, without merging.
    if (!rules) rules = TryLoad(shipped);
    if (!rules)
        Log(LogLevel::Warn, "Couldn't load QJClientQualityInfo for Android from either persistent data or resources. "
                            "Client will use default quality.");
}

std::optional<QJClientQualityResolver::ClientQualityInfo> QJClientQualityResolver::TryLoad(const Resources& folder) {
    auto text = folder.ReadText("ClientQuality/ClientQualityAndroid", ".json");
    if (!text) return std::nullopt;
    try {
        ClientQualityInfo info;
        FromJson(ParseJson(*text), info);
        // Returned only after everything has been read, so a file that fails halfway leaves no
        // half-filled rules.
        return info;
    } catch (const DataError& error) {
        Log(LogLevel::Warn, fmt::format("ClientQualityAndroid.json: {}", error.what()));
        return std::nullopt;
    }
}

ContentQuality QJClientQualityResolver::GetClientQuality() const {
    // A value that is none of the three formatted names falls through to the rules.
    const std::string choice = preferences.GetString("ContentQualityOverride");
    for (ContentQuality quality : {ContentQuality::High, ContentQuality::Medium, ContentQuality::Low})
        if (choice == fmt::format("{}", quality)) return quality;
    if (!rules) return ContentQuality::Medium;

    // Read from the end, so the later entry wins for a model that is listed twice. A hit also
    // skips all the limits below.
    for (const DeviceModelCriteria& entry : rules->DeviceModel | std::views::reverse)
        if (std::ranges::count(entry.Models, device.model)) return entry.Quality;

    std::optional<ContentQuality> lowest;
    // Low is the greatest value of the enum, so max picks the lower quality: High from the
    // resolution and Low from the memory give Low. A list without a fitting entry changes nothing.
    // As the first fit counts, strict entries must stand before loose ones.
    auto lowerTo = [&](const auto& list, auto fits) {
        auto entry = std::ranges::find_if(list, fits);
        if (entry != list.end()) lowest = std::max(lowest.value_or(ContentQuality::High), entry->Quality);
    };
    lowerTo(rules->Resolution, [&](const ResolutionCriteria& entry) {
        return device.width >= entry.MinWidth && device.height >= entry.MinHeight
               && device.width * device.height >= entry.MinPixels;
    });
    auto hasMemory = [&](const MemoryCriteria& entry) { return device.memory >= entry.MinMemory; };
    lowerTo(rules->Memory, hasMemory);
    lowerTo(rules->VideoMemory, hasMemory);  // tested with the system's memory too: the thresholds are made for that
    return lowest.value_or(ContentQuality::Medium);
}
