/*
 * Keeps the level packs in step with the remote settings and looks up levels in them.
 * UpdateContentFromRemoteSettings runs at construction and at each settings update, reusing packs
 * by name and creating the rest. A lookup goes through the packs in the order of the settings and
 * returns the first level that passes check, with the name of its pack. Listeners of
 * OnOverrideDataUpdated hear when a pack's installed path changes or a pack is dropped.
 */
#include "OtaLevelFileOverrideProvider.h"

#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "packages/DLCService/DLCService.h"

OtaLevelFileOverrideProvider::OtaLevelFileOverrideProvider(DLCService& dlcService,
                                                           GlobalRemoteSettingsProvider& remoteSettings, Check check)
    : dlcService(&dlcService),
      remoteSettings(remoteSettings),
      check(std::move(check)) {
    UpdateContentFromRemoteSettings();
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &OtaLevelFileOverrideProvider::UpdateContentFromRemoteSettings);
}

// ---- Which packs there are ----

// A pack that stays keeps the entry with which it came.
void OtaLevelFileOverrideProvider::UpdateContentFromRemoteSettings() {
    auto settings = remoteSettings.GetDataModelCopy<LevelFileOverrideSettingsModel>();
    auto before = std::exchange(overridePacks, {});
    std::vector<Ref<Pack>> newPacks;
    for (const auto& entry : settings.OtaZipContentFileEntries) {
        auto known = std::ranges::find(before, entry.OtaZipContentFileName, &Pack::OtaZipContentName);
        if (known != before.end()) {
            overridePacks.push_back(std::move(*known));
            // The moved entry is now null and must go before the next search, which would call
            // OtaZipContentName on it.
            before.erase(known);
        } else {
            overridePacks.push_back(std::make_unique<Pack>(*dlcService, entry));
            newPacks.push_back(overridePacks.back().get());
        }
    }
    for (Ref<Pack> pack : newPacks) {  // only now: one that is installed already is asked at once
        // Initialise can raise this event at once, so the listener is added first.
        pack->OnInstalledPathChanged.Add(this, [this] { OnOverrideDataUpdated.Raise(); });
        pack->Initialise();
    }
    // What is left in before is no longer in the settings, and the levels of those packs are gone
    // from the lookups.
    if (!before.empty()) OnOverrideDataUpdated.Raise();
}

bool OtaLevelFileOverrideProvider::AreAllPacksInitialised() const {
    // Without packs this is true. It can turn false again when an update brings a new pack.
    return std::ranges::all_of(overridePacks, &Pack::IsInitialiseFinished);
}

// ---- What they hold ----

auto OtaLevelFileOverrideProvider::TryLoadLevelFileOverride(const std::string& levelID) const
    -> std::optional<Override> {
    // A pack that is not valid, lacks the level or holds one that fails the check passes the
    // search on. If the first pack's level 12 is broken, the second pack's is used, and without
    // one the result is empty.
    for (auto& pack : overridePacks)
        if (pack->IsValid())
            if (auto text = pack->TryLoadLevelFileOverride(levelID))
                if (CanPlay(*text, pack->OtaZipContentName() + "/" + levelID))
                    return Override{std::move(*text), pack->OtaZipContentName()};
    return {};
}

bool OtaLevelFileOverrideProvider::CanPlay(const std::string& level, const std::string& name) const {
    try {
        // The check rejects a level by throwing; what it returns is not looked at. Catching the
        // exception here lets the search go on to the next pack.
        check(level);
        return true;
    } catch (const std::exception& error) {
        Log(LogLevel::Error, fmt::format("the level {} is passed over: {}", name, error.what()));
        return false;
    }
}

std::optional<std::string>
OtaLevelFileOverrideProvider::TryLoadTutorialForLevelFileOverride(const std::string& levelID,
                                                                  const std::string& packName) const {
    // The pack is picked by the name that TryLoadLevelFileOverride returns with a level, so a
    // tutorial can be taken from the same pack as its level and not from another that has the same
    // ID.
    for (auto& pack : overridePacks)
        if (pack->OtaZipContentName() == packName)
            if (auto text = pack->TryLoadTutorialForFileOverride(levelID)) return text;
    return {};
}
