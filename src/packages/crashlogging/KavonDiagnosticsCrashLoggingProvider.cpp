/*
 * Forwards the calls of the crash logging interface to a CrashReporter, which it borrows and which
 * must outlive it. The player's id travels as ordinary metadata under the key "UserId", so setting
 * it again replaces the earlier one.
 */
#include "KavonDiagnosticsCrashLoggingProvider.h"

#include "CrashReporter.h"
#include "packages/BuildManager/Build.h"

KavonDiagnosticsCrashLoggingProvider::KavonDiagnosticsCrashLoggingProvider(CrashReporter& reporter,
                                                                           const BuildData& build)
    : reporter(reporter) {
    // Set on construction, so that later reports name the build, including the one prepared for a
    // fatal signal.
    reporter.SetMetadata("StoreVendor", fmt::to_string(build.StoreVendor));
    reporter.SetMetadata("GMEnvironment", fmt::to_string(build.GMEnvironment));
    reporter.SetMetadata("ApplicationVersion", build.ApplicationVersion);
}

void KavonDiagnosticsCrashLoggingProvider::SetCustomMetadataItem(const std::string& key, const std::string& value) {
    reporter.SetMetadata(key, value);
}

void KavonDiagnosticsCrashLoggingProvider::TrackError(const std::string& errorMessage,
                                                      const ErrorReportProperties& properties,
                                                      const ErrorReportAttachments& attachments) {
    reporter.ReportError(errorMessage, properties, attachments);
}
