/*
 * Shows the load time and two sets of frame rates from the performance service, and can save or
 * mail them. The figures are plain labels, fixed when the page is built, so new ones appear only
 * after a refresh.
 */
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"

// Frame rates of the session and of the match, as they were last saved.
class PerformanceTrackerPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto service = ServiceManager::Get<PerformanceTrackerService>();
        if (!service) return void(AddLabel("Nobody measures the frames."));
        AddLabel(fmt::format("Time Taken To Load {:.2f}", service->LoadTime()));
        AddReport("Session", service->SessionDiagnostics());
        AddReport("Gameplay", service->GamePlayDiagnostics());
        AddButton("Save and count anew", [this, service] {
            // Saving comes first, because the refreshed page reads the diagnostics again.
            service->Save();
            Refresh();
        });
        AddButton("Mail the report", [service] { service->SendReportEmail(); });
    }

    // The mean keeps one decimal and the percentiles none, so 59.64 reads 59.6 as a mean and 60 as
    // a percentile.
    void AddReport(const std::string& title, const PerformanceDiagnostic& diagnostic) {
        AddHeading(title);
        AddLabel(fmt::format("Mean FPS: {:.1f}", diagnostic.meanFPS));
        AddLabel(fmt::format("1st Percentile FPS: {:.0f}", diagnostic.percentile1FPS));
        AddLabel(fmt::format("5th Percentile FPS: {:.0f}", diagnostic.percentile5FPS));
        AddLabel(fmt::format("50th Percentile FPS: {:.0f}", diagnostic.percentile50FPS));
    }
};
DEBUG_PAGE(PerformanceTrackerPage);
