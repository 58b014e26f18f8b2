/*
 * Draws a debug page around one service, which is looked up at each opening and kept in a field
 * that the later callbacks read. Without the service the page holds a single label. Both time
 * settings go through AddTime, which takes their getter and setter as member pointers.
 */
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Switches and tunes the hang supervisor, and provokes a hang.
class ANRSupervisorDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        service = ServiceManager::Get<ANRSupervisorService>();
        // The cast to void lets one statement add the label and leave a function that returns
        // nothing.
        if (!service) return (void)AddLabel("There is no hang supervisor.");
        AddToggle("Supervisor", service->IsEnabled(), [this](bool isOn) { service->SetUserEnabled(isOn); });
        AddLabel(service->EnabledByOTA() ? "The remote settings enable the supervisor."
                                         : "The remote settings disable the supervisor.");
        if (auto watchdog = ServiceManager::Get<AnrWatchdogService>())
            AddLabel(watchdog->Initialised() ? "The watchdog is running." : "The watchdog is off.");

        AddTime("Timeout", &ANRSupervisorService::TimeoutCheckSeconds, &ANRSupervisorService::SetTimeCheckSeconds);
        AddTime("Interval", &ANRSupervisorService::CheckIntervalSeconds,
                &ANRSupervisorService::SetCheckIntervalSeconds);

        AddHeading("Provoke a hang");
        AddButton("Hang now", [this] { service->PerformANR(); })->MarkDangerous();
        AddButton("Hang in the next update", [this] { service->ForceDeadlockANROnUpdate(); })->MarkDangerous();
    }

    void AddTime(std::string name, int (ANRSupervisorService::*get)() const, void (ANRSupervisorService::*set)(int)) {
        // The lambdas copy the name and both pointers, as they run after AddTime has returned.
        AddLiveLabel([=, this] { return fmt::format("{}: {}s", name, (*service.*get)()); });
        // Each press reads the value afresh, so 5 becomes 4 or 6, and the next press starts from
        // there.
        for (int step : {-1, 1})
            AddButton(fmt::format("{} {:+}", name, step), [=, this] { (*service.*set)((*service.*get)() + step); });
    }

    Ref<ANRSupervisorService> service;
};
DEBUG_PAGE(ANRSupervisorDebugPage);
