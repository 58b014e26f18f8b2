/*
 * Hands the remote settings and the facts about this build and device to the download service.
 * ApplySettings first sets slots, attempts and timeout, then composes the request for the game
 * content. The manifest version in that request is chosen between the build's own and the served
 * one, from which a helper takes the part for this store.
 */
#include "QJDLCServiceInitializer.h"

#include "DLCServiceSettingsModel.h"
#include "GameContentManifestSettingsModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "packages/BuildManager/Build.h"
#include "packages/DLCService/DLCService.h"

static std::string ServedVersionForThisStore(const std::string& served) {
    static const std::map<StoreVendor, std::size_t> places = {
        {StoreVendor::Amazon, 0}, {StoreVendor::GooglePlay, 1}, {StoreVendor::Apple, 2}};
    if (served.empty()) return "";
    // A store without a place yields an empty version, which the caller treats like settings that
    // name none.
    auto place = places.find(Build::Data().StoreVendor);
    if (place == places.end()) {
        Log(LogLevel::Warn, fmt::format("Unknown StoreVendor '{}', can't make use of remote settings ManifestVesion.",
                                        Build::Data().StoreVendor));
        return "";
    }
    std::vector<std::string> versions = Split(served, "@");
    // With "a1@g2@p3", Google Play has place 1 and gets "g2". With "a1" alone that place is out of
    // range, and the result is empty.
    return place->second < versions.size() ? versions[place->second] : "";
}

std::string QJDLCServiceInitializer::GetGameContentManifestVersion(const std::optional<QJPostBuildInfo>& build,
                                                                   const std::string& served) {
    std::string own = build ? build->ManifestName : "";
    // The flag is read only when the build's own name is not empty, which implies that there is a
    // build to read it from.
    if (!own.empty() && !build->UseAsFallbackSetting) return own;
    std::string version = ServedVersionForThisStore(served);
    // Reached when the build has no name or allows another. With own "5" and served "7" the result
    // is "7"; with nothing served it is "5"; with neither it is empty, after a warning.
    if (version.empty()) version = own;
    if (version.empty()) Log(LogLevel::Warn, "Cannot determine a viable Game Content Manifest version to use...");
    return version;
}

void QJDLCServiceInitializer::ApplySettings(DLCService& files, const GlobalRemoteSettingsProvider& settings,
                                            QJBuildInfoProvider& buildInfo, ContentQuality quality) {
    auto slots = settings.GetDataModelCopy<DLCServiceSettingsModel>();
    files.SetDownloadSlots(slots.DownloadSlotsCount);
    files.SetInstallSlots(slots.InstallSlotsCount);
    files.SetMaxDownloadAttempts(slots.MaxDownloadAttempts);
    files.SetDownloadRequestTimeoutInSeconds(slots.DownloadRequestTimeoutInSeconds);

    // Each quality that callers pass needs a row here, because levels.at throws for one that is
    // missing.
    static const std::map<ContentQuality, DLCQualityLevel> levels = {{ContentQuality::High, DLCQualityLevel::High},
                                                                     {ContentQuality::Medium, DLCQualityLevel::Medium},
                                                                     {ContentQuality::Low, DLCQualityLevel::Low}};
    auto manifest = settings.GetDataModelCopy<GameContentManifestSettingsModel>();
    files.gameContentRequest = {
        .version = GetGameContentManifestVersion(buildInfo.GetPostBuildInfo(), manifest.ManifestVersion),
        .platform = DLCPlatform::Android,
        .language = DLCLanguage::English,
        .qualityLevel = levels.at(quality),
        .startupPolicy = ManifestProviderStartupPolicy::LocalOverRemote,
        .reloadPolicy = ManifestProviderReloadPolicy::NextSession,
        .minSecondsForRefresh = manifest.MinSecondsRefresh,
        .maxSecondsForRefresh = manifest.MaxSecondsRefresh,
    };
}
