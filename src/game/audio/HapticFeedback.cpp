#include "HapticFeedback.h"

#include "engine/Engine.h"
#include "game/framework/LocalSaveData.h"
#include "packages/BuildManager/Build.h"

#include <SDL.h>

bool HapticServiceIntegrator::IsAllowedOnCurrentPlatform() {
    bool isIPad = SDL_IsTablet() && std::string_view(SDL_GetPlatform()) == "iOS";
    return Build::Data().StoreVendor != StoreVendor::Amazon && !isIPad;
}

void HapticServiceIntegrator::Integrate(HapticFeedbackService& service) {
    service.SetEnabled(IsAllowedOnCurrentPlatform() && !LocalSaveData::IsHapticsMuted());
}

// ---- Effects ----

void HapticClipFrame::Describe(Fields& fields) {
    fields("Delay", Delay);
    fields("Effect", Effect);
}

void HapticFeedbackPlayer::PlayHapticEffect(HapticEffectType effect) {
    ServiceManager::Get<HapticFeedbackService>()->QueueHapticEffect(effect, priority);
}

void HapticFeedbackPlayer::PlayHapticClip(std::string file) {
    auto text = Engine::Current().resources.ReadText(file, ".json");
    if (!text) return LogOnce(LogLevel::Warn, "there is no haptic clip \"" + file + "\"");
    std::vector<HapticClipFrame> frames;
    FromJson(ParseJson(*text), frames);
    for (const HapticClipFrame& frame : frames)
        ServiceManager::Get<HapticFeedbackService>()->QueueHapticEffect(frame.Effect, priority,
                                                                        float(frame.Delay) / 1000);
}

void HapticFeedbackPlayer::Describe(Fields& fields) {
    fields("priority", priority);
    fields.Operation("PlayHapticEffect", &HapticFeedbackPlayer::PlayHapticEffect);
    fields.Operation("PlayHapticClip", &HapticFeedbackPlayer::PlayHapticClip);
}

// ---- The switch ----

void HapticFeedbackSwitcher::Created() {
    ServiceManager::Get<HapticFeedbackService>()->onEnabledChanged.Add(this, &HapticFeedbackSwitcher::OnEnabledChanged);
}

void HapticFeedbackSwitcher::Enabled() {
    (ServiceManager::Get<HapticFeedbackService>()->IsEnabled() ? onInitEnabled : onInitDisabled).Raise();
}

void HapticFeedbackSwitcher::SwitchHapticsEnabled() {
    Ref<HapticFeedbackService> service = ServiceManager::Get<HapticFeedbackService>();
    service->SetEnabled(!service->IsEnabled());
}

void HapticFeedbackSwitcher::OnEnabledChanged(bool isEnabled) {
    LocalSaveData::SetHapticsMuted(!isEnabled);
    (isEnabled ? onChangedEnabled : onChangedDisabled).Raise();
}

void HapticFeedbackSwitcher::Describe(Fields& fields) {
    fields("onInitEnabled", onInitEnabled);
    fields("onInitDisabled", onInitDisabled);
    fields("onChangedEnabled", onChangedEnabled);
    fields("onChangedDisabled", onChangedDisabled);
    fields.Operation("SwitchHapticsEnabled", &HapticFeedbackSwitcher::SwitchHapticsEnabled);
}
