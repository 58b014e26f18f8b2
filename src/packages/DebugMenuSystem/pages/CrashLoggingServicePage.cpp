#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/crashlogging/CrashLoggingService.h"

// Shows who takes the crash reports, and tries what the game does with an exception.
class CrashLoggingServicePage : public DebugMenuPage {
    void OnPageOpened() override {
        auto service = ServiceManager::Get<CrashLoggingService>();
        AddLabel(service ? "Crash provider name: " + service->GetCrashProviderName() : "There is no crash provider.");
        AddButton("Throw an exception", [] {
            throw std::runtime_error("a tester asked for this exception");
        })->MarkDangerous();
    }
};
DEBUG_PAGE(CrashLoggingServicePage);
