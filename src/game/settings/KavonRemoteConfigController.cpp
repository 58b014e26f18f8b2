/*
 * Asks a server for the start-up switches and falls back to the shipped text when no usable answer
 * comes in time. FetchRemoteConfig leads: Download posts the app's version and store, TryApply
 * turns a document into the switches and requiresUpdate, and the result is copied from these two.
 * The feature getters read the same switches, so they answer false until a document has been
 * applied.
 */
#include "KavonRemoteConfigController.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"

static constexpr int fetchTimeoutSeconds = 5;

// Each store has its own minimum version in the one document. For Apple the key becomes
// iOS_MinimumRequiredVersion.
static std::string StorePrefix(StoreVendor vendor) {
    switch (vendor) {
    case StoreVendor::Apple: return "iOS_";
    case StoreVendor::GooglePlay: return KavonRemoteConfigController::CheckForNowGG() ? "NowGG_" : "GooglePlay_";
    case StoreVendor::Amazon: return "Amazon_";
    default: throw std::out_of_range(fmt::format("the store {} has no minimum version", vendor));
    }
}

// The key is built from the member and not from the parameter, which has been moved from by then.
// This relies on surroundings being declared before minimumRequiredVersionKey in the class.
KavonRemoteConfigController::KavonRemoteConfigController(Surroundings given)
    : surroundings(std::move(given)),
      minimumRequiredVersionKey(StorePrefix(surroundings.storeVendor) + "MinimumRequiredVersion") {
    Log(LogLevel::Info, minimumRequiredVersionKey);
}

void KavonRemoteConfigController::Switches::Describe(Fields& fields) {
    fields("force_wait_for_ota", forceWaitForOta);
    fields("AppsFlyer_disabled", appsFlyerDisabled);
    fields("CommandService_enabled", commandServiceEnabled);
    fields("PlayOnOffers_enabled", playOnOffersEnabled);
    fields("ContextualPlayOnMessages_enabled", contextualPlayOnMessagesEnabled);
    fields("WelcomeBackGift_enabled", welcomeBackGiftEnabled);
}

Task<RemoteConfigResult> KavonRemoteConfigController::FetchRemoteConfig() {
    const auto download = Download();
    const bool isInTime = co_await EndsWithin(download, fetchTimeoutSeconds);  // the start waits for it
    // The download's result is awaited only if it ended in time, so a slow server can't hold up
    // the start. The shipped text is tried only if the download was late or could not be applied.
    if (!(isInTime && TryApply(co_await download)) && !TryApply(surroundings.localConfig))
        Log(LogLevel::Error, "MetaGameConfigs/LocalConfig.json can't be read: all switches are off");
    co_return RemoteConfigResult{requiresUpdate, switches.forceWaitForOta, switches.appsFlyerDisabled,
                                 switches.commandServiceEnabled};
}

Task<std::optional<std::string>> KavonRemoteConfigController::Download() {
    const AppVersion& version = surroundings.currentAppVersion;
    Json attributes = {{"userAttributes", Json::object()},
                       {"appAttributes",
                        {{"appVersion", version.RawVersion},
                         {"appVersionMajor", version.Major},
                         {"appVersionMinor", version.Minor},
                         {"appVersionMicro", version.Micro},
                         {"vendor", ToJson(surroundings.storeVendor)}}}};
    HttpRequestBuilder request;
    request.WithUrl(surroundings.url).WithTimeoutSeconds(fetchTimeoutSeconds);
    request.AddHeader("Content-Type", "application/json").Post(PrintJson(attributes));
    HttpResponse response = co_await surroundings.requestProvider->SendRequest(request.Build());
    // A failed request gives no document, whatever its body says.
    co_return response.Success() ? std::optional(response.Body) : std::nullopt;
}

bool KavonRemoteConfigController::TryApply(const std::optional<std::string>& document) {
    try {
        Json json = ParseJson(document.value_or(""));
        if (!json.is_object()) return false;
        // Read into a fresh object and assigned only when that has succeeded: a DataError leaves
        // the old switches whole, and no value of an earlier document mixes with the new ones.
        Switches read;
        FromJson(json, read);
        switches = read;
        // For a key that is missing, [] on this non-const object adds a null. That is no string,
        // so a document without a minimum for this store requires no update.
        const Json& minimum = json[minimumRequiredVersionKey];
        requiresUpdate = minimum.is_string() && ShouldSetupForceUpdateTransition(minimum);
        return true;
    } catch (const DataError&) { return false; }
}

// "major.minor[.build[.revision]]"
bool KavonRemoteConfigController::ShouldSetupForceUpdateTransition(const std::string& minimumVersion) const {
    // One to three dots are required before the text is parsed, so "7" and "1.2.3.4.5" are refused
    // here. The comparison is strict: an app that is exactly at the minimum needs no update.
    auto dots = std::ranges::count(minimumVersion, '.');
    try {
        return dots >= 1 && dots <= 3 && surroundings.currentAppVersion < AppVersion(minimumVersion);
    } catch (const DataError&) { return false; }
}
