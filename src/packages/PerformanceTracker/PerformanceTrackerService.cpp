#include "PerformanceTrackerService.h"

#include "engine/Preferences.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"

static double Now() { return MainLoop::Current().realTime; }

PerformanceTrackerService::PerformanceTrackerService(Preferences& preferences) : preferences(preferences) {
    Load(session);
    Load(gameplay);
    session.buffer.Start(Now());
}

void PerformanceTrackerService::Load(Window& window) {
    try {
        FromJson(ParseJson(preferences.GetString(window.key, "{}")), window.diagnostic);
    } catch (const DataError&) { window.diagnostic = {}; }
}

void PerformanceTrackerService::Save(Window& window) {
    window.buffer.UpdateDiagnostics(window.diagnostic);
    preferences.Set(window.key, PrintJson(ToJson(window.diagnostic)));
    if (window.buffer.IsRunning()) window.buffer.Start(Now());
}

void PerformanceTrackerService::Save() {
    Save(session);
    Save(gameplay);
}

void PerformanceTrackerService::HandleUpdate(float) {
    session.buffer.Update(Now());
    gameplay.buffer.Update(Now());
}

void PerformanceTrackerService::StartGameplayTracking() { gameplay.buffer.Start(Now()); }

void PerformanceTrackerService::OnApplicationLoadingComplete() { loadTime = Now(); }

void PerformanceTrackerService::SendReportEmail() const {
    const Json report = {
        {"loadTime", loadTime}, {"session", ToJson(session.diagnostic)}, {"gameplay", ToJson(gameplay.diagnostic)}};
    OpenDebugReportMail("Performance Report", PrintJson(report, /*indented=*/true));
}
