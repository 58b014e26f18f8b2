/*
 * Turns the event names that clips carry into sounds, particles, a glow or a shake on one view. A
 * name is tried as a sound path, then as "Sound(...)", then as a timed glow, and last in the table
 * of fixed names. IsAnimationEvent makes the same tests without doing anything, so a new kind of
 * event must go into both functions, or into the table that serves both.
 */
#include "AnimationEvents.h"

#include "GridView.h"
#include "ScreenShakeController.h"
#include "engine/Engine.h"

#include <charconv>

// Which record and which of its effects are template arguments, so each use is a plain function
// that fits the table. A view without that record emits nothing.
template<class Record, EffectRef Record::* effect> static void PlayPFX(GridEntityView& view) {
    if (auto* record = view.Record<Record>()) view.Emit((record->*effect).name);
}

// An empty entry for the moment silences it: the general sound is used only when there is no
// entry.
static void PlaySoundOf(const GridEntityView& view, const std::string& moment) {
    auto own = view.Look().sounds.find(moment);
    const std::string& sound = own == view.Look().sounds.end() ? view.Look().sound : own->second;
    if (!sound.empty()) Engine::Current().sounds.Play(sound);
}

static void PlaySound(GridEntityView& view) { PlaySoundOf(view, ""); }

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

// The moment in "Sound(Failed)"; "" for any other event.
static std::string MomentOfSound(const std::string& name) {
    constexpr std::size_t begin = std::string_view("Sound(").size();
    // "Sound(Failed)" has 13 characters, and 13 - 6 - 1 leaves the 6 of "Failed". "Sound()" gives
    // "" and so counts as no event.
    return name.starts_with("Sound(") && name.ends_with(')') ? name.substr(begin, name.size() - begin - 1) : "";
}

// The seconds in "StartShowGlow(0.25)"; nothing for any other event.
static std::optional<float> GlowDuration(std::string_view name) {
    constexpr std::string_view start = "StartShowGlow(";
    if (!name.starts_with(start) || !name.ends_with(')')) return {};
    float seconds = 0;
    const char* end = std::from_chars(name.data() + start.size(), &name.back(), seconds).ptr;
    // The number must reach right up to the closing bracket, so "0.25s" is refused. Empty brackets
    // leave the zero, which is refused too.
    return end == &name.back() && seconds > 0 ? std::optional(seconds) : std::nullopt;
}

bool IsAnimationEvent(const std::string& name) {
    return IsSoundEvent(name) || !MomentOfSound(name).empty() || GlowDuration(name) || events.contains(name);
}

bool TryTriggerAnimationEvent(GridEntityView& view, const std::string& name) {
    if (IsSoundEvent(name))
        Engine::Current().sounds.Play(name);
    else if (const std::string moment = MomentOfSound(name); !moment.empty())
        PlaySoundOf(view, moment);
    else if (auto seconds = GlowDuration(name))
        view.StartShowGlow(*seconds);
    else if (auto event = events.find(name); event != events.end())
        event->second(view);
    else
        return false;
    return true;
}
