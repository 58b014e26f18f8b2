#pragma once
#include "ErrorReport.h"
#include "packages/services/ServiceManager.h"

// Whoever takes the reports of crashes.  Every operation may be called from any thread.
class ICrashLoggingProvider {
public:
    virtual ~ICrashLoggingProvider() = default;
    virtual std::string GetName() const = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetCustomMetadataItem(const std::string& key, const std::string& value) = 0;
    virtual void TrackError(const std::string& errorMessage, const ErrorReportProperties& properties,
                            const ErrorReportAttachments& attachments) = 0;
};

ENUM(ForcedCrashCategory, FatalErrorCrash, AccessViolation, Abort, PureVirtualFunction);

// Tells the provider what a crash report should say: whose game it was, and what was going on in it.
class CrashLoggingService : public IService {
public:
    // The keys of the metadata that the game sets.
    static constexpr auto KCurrentLevelNumber = "Current Level Number";
    static constexpr auto KHeroModeControllerSet = "Hero Mode Controller Set";
    static constexpr auto KCurrentSceneLoaded = "Current Scene Loaded";

    explicit CrashLoggingService(std::unique_ptr<ICrashLoggingProvider> provider) : provider(std::move(provider)) {}

    std::string GetCrashProviderName() const { return provider->GetName(); }
    void SetUserId(const std::string& userId) { provider->SetUserId(userId); }
    void SetCustomMetadataItem(const std::string& key, const std::string& value) {
        provider->SetCustomMetadataItem(key, value);
    }
    // Reports an error that the game survives.
    void TrackError(const std::string& errorMessage, const ErrorReportProperties& properties = {},
                    const ErrorReportAttachments& attachments = {}) {
        provider->TrackError(errorMessage, properties, attachments);
    }
    static void ForceCrash(ForcedCrashCategory) {}  // no build of the game crashes on request

private:
    std::unique_ptr<ICrashLoggingProvider> provider;
};
