/*
 * Draws the streak as a thermometer and ties the one on a button to the player's streak. Show()
 * jumps to a streak at once, while MoveTo() sets the same target but puts the fill back, leaving
 * Animate() to carry it there over time. The add-on picks the number to show, either the streak
 * seen last or the one for the next level, and a mini-game can turn both into 0.
 */
#include "WinStreakThermometer.h"

#include "WinStreakEventController.h"
#include "WinStreakPopup.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"

// ---- The thermometer ----

float WinStreakThermometer::RiseLevelOf(int streak) const {
    if (streak < 1 || riseLevels.empty()) return 0;
    // With levels 0.3, 0.6 and 1, a streak of 2 gives 0.6 and one of 7 stays at the last, 1.
    return riseLevels[std::min(std::size_t(streak), riseLevels.size()) - 1];
}

void WinStreakThermometer::Show(int streak) {
    shown = streak;
    // The target is set along with the level, which leaves Animate() nothing to do.
    SetLevel(target = RiseLevelOf(streak));
    // Unlike the fill, a look needs an exact match: a streak beyond the list shows none.
    for (std::size_t i = 0; i < states.size(); ++i) states[i]->SetActive(int(i) + 1 == streak);
}

void WinStreakThermometer::MoveTo(int streak) {
    if (streak == shown) return;
    // Counts from 1 and stops at the last sound: a streak of 5 with three sounds gives 3. An empty
    // list gives 0, which falls back to the unfill sound below.
    auto place = std::min(std::size_t(std::max(streak, 1)), audioEventFilling.size());
    Engine::Current().sounds.Play(streak < shown || place == 0 ? audioEventUnfill : audioEventFilling[place - 1]);
    // Show() overwrites the level, so it is kept here and put back afterwards; the new target
    // remains.
    const float before = level;
    Show(streak);
    SetLevel(before);
}

void WinStreakThermometer::Animate(float seconds) {
    // Limits the step in both directions without passing the target. At the default speeds, 0.1
    // seconds fill at most 0.06 or drain at most 0.12.
    if (level != target) SetLevel(level + std::clamp(target - level, -unfillSpeed * seconds, fillSpeed * seconds));
}

void WinStreakThermometer::SetLevel(float value) {
    // The level and the image change together here, so the effects below always follow the fill on
    // screen.
    level = fill->fill = value;
    if (bubbles) bubbles->Object().SetActive(level > 0);
    if (atMaxVFX) atMaxVFX->SetActive(level > 0.9f);
}

void WinStreakThermometer::Describe(Fields& fields) {
    fields("thermometerFill", fill).Required();
    fields("thermometerStates", states);
    fields("riseLevels", riseLevels).Required();
    fields("bubbles", bubbles);
    fields("atMaxVFX", atMaxVFX);
    fields("fillSpeed", fillSpeed);
    fields("unfillSpeed", unfillSpeed);
    fields("audioEventFilling", audioEventFilling);
    fields("audioEventUnfill", audioEventUnfill);
}

// ---- The player's ----

static Ref<WinStreakEventController> VisibleStreak() {
    auto streak = LevelServices::Current().metaGame->TryGetFeature<WinStreakEventController>();
    return streak && streak->IsVisible() ? streak : nullptr;
}

// The next level may be a mini-game, which the streak has no part in.
static int StreakOfNextLevel(WinStreakEventController& streak) {
    Ref<IMiniGames> miniGames = LevelServices::Current().miniGames;
    return miniGames && miniGames->AvailableMiniGame() ? 0 : streak.GetState();
}

// It has emptied itself for a mini-game, and fills again when that is over.
static int LastSeenStreak(WinStreakEventController& streak) {
    Ref<IMiniGames> miniGames = LevelServices::Current().miniGames;
    return miniGames && miniGames->HasSeenMiniGame() ? 0 : streak.GetStateHistory(false).lastSeen;
}

void WinStreakButtonAddon::Created() {
    auto streak = VisibleStreak();
    Object().SetActive(bool(streak));
    if (!streak) return;
    Object().Get<WinStreakThermometer>()->Show(beginsWithLastSeen ? LastSeenStreak(*streak)
                                                                  : StreakOfNextLevel(*streak));
    // New models may bring another streak, so the button moves to it.
    Project().Player->Models.OnNewDataModelsSet.Add(this, &WinStreakButtonAddon::UpdateToCurrentState);
}

void WinStreakButtonAddon::UpdateToCurrentState() {
    auto streak = VisibleStreak();
    if (!streak) return;
    Object().SetActive(true);  // home may have been made under the side map, where there is no streak
    Object().Get<WinStreakThermometer>()->MoveTo(StreakOfNextLevel(*streak));
}

void WinStreakButtonAddon::Destroyed() {
    // Called for its effect alone: it marks the present streak as seen. A button that doesn't
    // begin with the last seen streak leaves the history untouched.
    if (auto streak = beginsWithLastSeen ? VisibleStreak() : nullptr) streak->GetStateHistory(true);
}

void WinStreakButtonAddon::OnPressed() {
    if (HomeServices::Current().TakesPresses()) WinStreakPopup::Open();
}

void WinStreakButtonAddon::Describe(Fields& fields) {
    fields("beginsWithLastSeen", beginsWithLastSeen);
    fields.Operation("OnPressed", &WinStreakButtonAddon::OnPressed);
}
