#pragma once
#include "CrashLoggingService.h"

class CrashReporter;
struct BuildData;

// Hands the build's identity, the player's id and tracked errors to the reporter on this machine.
class KavonDiagnosticsCrashLoggingProvider : public ICrashLoggingProvider {
public:
    KavonDiagnosticsCrashLoggingProvider(CrashReporter& reporter, const BuildData& build);

    std::string GetName() const override { return "KavonDiagnosticsCrashLoggingProvider"; }
    void SetUserId(const std::string& userId) override { SetCustomMetadataItem("UserId", userId); }
    void SetCustomMetadataItem(const std::string& key, const std::string& value) override;
    void TrackError(const std::string& errorMessage, const ErrorReportProperties& properties,
                    const ErrorReportAttachments& attachments) override;

private:
    CrashReporter& reporter;
};
