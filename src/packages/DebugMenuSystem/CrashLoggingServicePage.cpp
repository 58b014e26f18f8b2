/*
 * Writes the crash provider's name into a label once, at the start, and offers an operation that
 * throws; the label is optional, so the page also works without it.
 */
#include "CrashLoggingServicePage.h"

#include "engine/Widgets.h"
#include "packages/crashlogging/CrashLoggingService.h"

void CrashLoggingServicePage::Started() {
    auto service = ServiceManager::Get<CrashLoggingService>();
    if (service && crashLoggingProviderName)
        crashLoggingProviderName->text = "Crash provider name: " + service->GetCrashProviderName();
}

void CrashLoggingServicePage::Describe(Fields& fields) {
    DebugMenuPage::Describe(fields);
    fields("crashLoggingProviderName", crashLoggingProviderName);
    fields.Operation("ForceUnhandledException", &CrashLoggingServicePage::ForceUnhandledException);
}
