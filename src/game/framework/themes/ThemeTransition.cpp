#include "ThemeTransition.h"

#include "ThemeManager.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"

void ThemeTransition::Created() {
    if (Project().ThemeManager) Project().ThemeManager->RegisterTransition(this);
    curtainsSkeleton->fired.Add(this, [this](const std::string& event) {
        if (event == "FinishOpen") curtainsSkeleton->Object().SetActive(false);
        OnSkeletonEventFired.Raise(event);
    });
}

void ThemeTransition::ChangeTheme(std::function<void()> newApply) {
    apply = std::move(newApply);
    running.Stop();
    running = StartRoutine(CloseAndOpen());
}

Routine ThemeTransition::CloseAndOpen() {
    curtainsSkeleton->Object().SetActive(true);
    curtainsSkeleton->Play("Curtains_Close");
    Engine::Current().sounds.Play(curtainsClosedAudioEventName);
    co_await Seconds(curtainsClosedMaxTime);
    ApplyTheme();
    curtainsSkeleton->Play("Curtains_Open");
    Engine::Current().sounds.Play("ui/swipe");
}

bool ThemeTransition::IsMoving() const { return IsActive() && curtainsSkeleton->Object().IsActiveSelf(); }

void ThemeTransition::ApplyTheme() {
    if (auto action = std::exchange(apply, nullptr)) Guard("a change of theme", action);
}

// Whoever waits for the change must not wait for a curtain that is gone.
void ThemeTransition::Disabled() {
    if (curtainsSkeleton) curtainsSkeleton->Object().SetActive(false);
    ApplyTheme();
}

void ThemeTransition::Describe(Fields& fields) {
    fields("themeId", themeId).Required();
    fields("OutOverridesIn", OutOverridesIn);
    fields("curtainsSkeleton", curtainsSkeleton).Required();
    fields("curtainsClosedMaxTime", curtainsClosedMaxTime);
    fields("curtainsClosedAudioEventName", curtainsClosedAudioEventName);
}
