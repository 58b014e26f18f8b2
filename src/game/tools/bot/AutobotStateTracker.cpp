/*
 * Copies the service's settings and progress texts into four labels on every late update, for as
 * long as the service is enabled.
 */
#include "AutobotStateTracker.h"

#include "packages/Autobot/AutobotService.h"

void AutobotStateTracker::LateUpdate(float) {
    Ref<AutobotService> service = ServiceManager::Get<AutobotService>();
    // The service may be gone altogether, not just stopped; both end the panel.
    if (!service || !service->Enabled()) return Object().Destroy();
    const AutoBotSettings& settings = service->Settings();
    settingsLabel->text =
        fmt::format("Mode: {} Map: {}", std::string(ToJson(settings.mode)), settings.GetSelectedMap().id);
    levelProgressLabel->text = service->GetLevelProgressString();
    iterationProgressLabel->text = service->GetIterationProgressString();
    currentMoveInfoLabel->text = service->GetCurrentMoveString();
}

// LateUpdate writes to the labels without a null check, so each of them is required here.
void AutobotStateTracker::Describe(Fields& fields) {
    fields("settingsLabel", settingsLabel).Required();
    fields("levelProgressLabel", levelProgressLabel).Required();
    fields("iterationProgressLabel", iterationProgressLabel).Required();
    fields("currentMoveInfoLabel", currentMoveInfoLabel).Required();
}
