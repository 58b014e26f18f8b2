/*
 * Feeds each unpaused update to two frame counters, one for the session and one for gameplay, and
 * keeps their figures in the preferences as JSON. The figures change only on loading and saving,
 * so getters and the report show the state of the last save, not the running count.
 */
#include "PerformanceTrackerService.h"

#include "base/SteadyTime.h"
#include "engine/Engine.h"
#include "engine/Preferences.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"

PerformanceTrackerService::PerformanceTrackerService(Preferences& preferences) : preferences(preferences) {
    Load(session);
    Load(gameplay);
    session.buffer.Start(SteadyTime());
}

void PerformanceTrackerService::Load(Window& window) {
    try {
        FromJson(ParseJson(preferences.GetString(window.key, "{}")), window.diagnostic);
    } catch (const DataError&) { window.diagnostic = {}; }
}

void PerformanceTrackerService::Save(Window& window) {
    window.buffer.UpdateDiagnostics(window.diagnostic);
    preferences.Set(window.key, PrintJson(ToJson(window.diagnostic)));
    // Start also switches a buffer on, so without this test a save outside a match would begin to
    // track gameplay.
    if (window.buffer.IsRunning()) window.buffer.Start(SteadyTime());
}

void PerformanceTrackerService::Save() {
    Save(session);
    Save(gameplay);
}

void PerformanceTrackerService::HandleUpdate(float) {
    if (Engine::Current().input.isPaused) return;  // a minimised window has fewer frames on purpose
    session.buffer.Update(SteadyTime());
    gameplay.buffer.Update(SteadyTime());
}

void PerformanceTrackerService::StartGameplayTracking() { gameplay.buffer.Start(SteadyTime()); }

void PerformanceTrackerService::OnApplicationLoadingComplete() { loadTime = SteadyTime(); }

void PerformanceTrackerService::SendReportEmail() const {
    const Json report = {
        {"loadTime", loadTime}, {"session", ToJson(session.diagnostic)}, {"gameplay", ToJson(gameplay.diagnostic)}};
    OpenDebugReportMail("Performance Report", PrintJson(report, /*indented=*/true));
}
