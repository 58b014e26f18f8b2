#pragma once
#include "IFeatureFlags.h"
#include "game/framework/application/AppVersion.h"
#include "packages/BuildManager/Build.h"

class IHttpRequestProvider;

// The switches that the start-up follows.
struct RemoteConfigResult {
    bool RequiresUpdate = false;
    bool ForceWaitForOta = false;  // the first scene waits for the connection and the downloaded levels
    bool AppsFlyerDisabled = false, CommandServiceEnabled = false;
};

// Fetches the switches once.  When the server gives no usable answer in time, the shipped file counts; without that
// everything is off.
class KavonRemoteConfigController : public IFeatureFlags {
public:
    struct Surroundings {
        AppVersion currentAppVersion;
        StoreVendor storeVendor;
        std::string url;
        Ref<IHttpRequestProvider> requestProvider;
        std::optional<std::string> localConfig;  // the text of the shipped file
    };
    explicit KavonRemoteConfigController(Surroundings surroundings);  // throws for a store that has no minimum version

    Task<RemoteConfigResult> FetchRemoteConfig();
    bool TryApply(const std::optional<std::string>& document);  // false: it can't be read, and nothing changes
    bool ShouldSetupForceUpdateTransition(const std::string& minimumVersion) const;  // false for what is no version
    static bool CheckForNowGG() { return false; }  // a feature of some Android devices

    bool PlayOnOffersEnabled() const override { return switches.playOnOffersEnabled; }
    bool ContextualPlayOnMessagesEnabled() const override { return switches.contextualPlayOnMessagesEnabled; }
    bool WelcomeBackGiftEnabled() const override { return switches.welcomeBackGiftEnabled; }

private:
    struct Switches {
        bool forceWaitForOta = false, appsFlyerDisabled = false, commandServiceEnabled = false;
        bool playOnOffersEnabled = false, contextualPlayOnMessagesEnabled = false, welcomeBackGiftEnabled = false;
        void Describe(Fields& fields);
    };
    Task<std::optional<std::string>> Download();

    const Surroundings surroundings;
    const std::string minimumRequiredVersionKey;
    Switches switches;
    bool requiresUpdate = false;
};
