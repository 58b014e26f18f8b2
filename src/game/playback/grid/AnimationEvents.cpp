#include "AnimationEvents.h"

#include "GridView.h"
#include "ScreenShakeController.h"
#include "engine/Engine.h"

#include <charconv>

template<class Record, EffectRef Record::* effect> static void PlayPFX(GridEntityView& view) {
    if (auto* record = view.Record<Record>()) view.Emit((record->*effect).name);
}

static void PlaySound(GridEntityView& view) {
    if (!view.Look().sound.empty()) Engine::Current().sounds.Play(view.Look().sound);
}

static void ShakeScreenDefault(GridEntityView& view) {
    if (auto shaker = view.Object().GetInParents<ScreenShakeController>()) shaker->DefaultShake();
}

static const std::map<std::string, void (*)(GridEntityView&)> events = {
    {"Sound", PlaySound},
    {"PlayDefaultParticles", PlayPFX<TokenParticleSpawner, &TokenParticleSpawner::defaultParticles>},
    {"PlayMatchAnimation", PlayPFX<TokenAnimationEvents, &TokenAnimationEvents::matchPFX>},
    {"PlayCollectAnimation", PlayPFX<TokenAnimationEvents, &TokenAnimationEvents::collectPFX>},
    {"ShakeScreenDefault", ShakeScreenDefault}};

static bool IsSoundEvent(const std::string& name) { return name.contains('/'); }

// The seconds in "StartShowGlow(0.25)"; nothing for any other event.
static std::optional<float> GlowDuration(std::string_view name) {
    constexpr std::string_view start = "StartShowGlow(";
    if (!name.starts_with(start) || !name.ends_with(')')) return {};
    float seconds = 0;
    const char* end = std::from_chars(name.data() + start.size(), &name.back(), seconds).ptr;
    return end == &name.back() && seconds > 0 ? std::optional(seconds) : std::nullopt;
}

bool IsAnimationEvent(const std::string& name) {
    return IsSoundEvent(name) || GlowDuration(name) || events.contains(name);
}

bool TryTriggerAnimationEvent(GridEntityView& view, const std::string& name) {
    if (IsSoundEvent(name))
        Engine::Current().sounds.Play(name);
    else if (auto seconds = GlowDuration(name))
        view.StartShowGlow(*seconds);
    else if (auto event = events.find(name); event != events.end())
        event->second(view);
    else
        return false;
    return true;
}
