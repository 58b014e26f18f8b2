/*
 * The provider's name and the report folder are read once, when the page opens, while the newest
 * report is followed live. The shared crash controls come last. Without an integrator the page
 * says so and adds nothing else.
 */
#include "game/debug/crashes/CrashLoggingDebugPanel.h"
#include "game/debug/crashes/CrashLoggingServiceIntegrator.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Shows who takes the crash reports and where they lie, and provokes them.
class CrashLoggingServiceDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto integrator = CrashLoggingServiceIntegrator::Instance();
        if (!integrator) return (void)AddLabel("There is no crash provider.");
        AddLabel("Crash provider name: " + integrator->Service().GetCrashProviderName());
        AddLabel("Reports are written to " + integrator->Reporter().Folder());
        AddLiveLabel([integrator] {
            // The last entry is taken for the newest, which relies on Reports listing the oldest
            // first.
            auto reports = integrator->Reporter().Reports();
            return "Newest report: " + (reports.empty() ? "none" : reports.back());
        });
        AddCrashLoggingDebugControls(*this);
    }
};
DEBUG_PAGE(CrashLoggingServiceDebugPage);
