#pragma once
#include "packages/services/ServiceManager.h"

// Whoever takes the reports of crashes.
class ICrashLoggingProvider {
public:
    virtual ~ICrashLoggingProvider() = default;
    virtual std::string GetName() const = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetCustomMetadataItem(const std::string& key, const std::string& value) = 0;
};

struct ErrorReportAttachment {
    std::string Content, FileName, ContentType;  // a text has no content type
};

// Tells the provider what a crash report should say: whose game it was, and what was going on in it.
class CrashLoggingService : public IService {
public:
    explicit CrashLoggingService(std::unique_ptr<ICrashLoggingProvider> provider) : provider(std::move(provider)) {}

    std::string GetCrashProviderName() const { return provider->GetName(); }
    void SetUserId(const std::string& userId) { provider->SetUserId(userId); }
    void SetCustomMetadataItem(const std::string& key, const std::string& value) {
        provider->SetCustomMetadataItem(key, value);
    }
    // For errors that the game survives.  Providers take none of these yet.
    void TrackError(const std::string&, const std::map<std::string, std::string>& = {},
                    const std::vector<ErrorReportAttachment>& = {}) {}

private:
    std::unique_ptr<ICrashLoggingProvider> provider;
};
