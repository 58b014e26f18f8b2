/*
 * Turns the properties of an entity into pictures and clips. The work has two steps:
 * GetDataForState finds the entry and moves `current` on, and RefreshState shows that entry,
 * perhaps later, and tells the listeners. So `current` may run ahead of `shown`, which is what the
 * view really looks like. Set-up does both steps at once, without a spawn clip. StateProperties,
 * which is read from text, decides which entry fits.
 */
#include "ViewTransformationController.h"

#include "TokenIconController.h"

// ---- Data ----

// What has no health goes with the first hit, as if it had 1.
bool StateProperties::Fit(const GridEntityProperties& properties) const {
    // Only an entry's Health=1 is forgiven in this way: Health=2 does not fit an entity without
    // health.
    static const GridEntityPropertyData weakest(Property::Health, 1);
    return std::ranges::all_of(all, [&](auto& each) {
        return properties.Holds(each) || (each == weakest && !properties.Has(Property::Health.number));
    });
}

std::string StateProperties::ToText() const {
    std::string text;
    for (auto& each : all) text += fmt::format("{}{}={}", text.empty() ? "" : " ", each.TypeName(), each.ValueText());
    return text;
}

StateProperties StateProperties::FromText(const std::string& text) {
    StateProperties properties;
    if (text.empty()) return properties;
    for (const std::string& each : Split(text, " ")) {
        auto equals = each.find('=');
        if (equals == each.npos) throw DataError("expected a property like Health=2, found \"" + each + "\"");
        std::string value = each.substr(equals + 1);
        // Only digits, true and false are parsed as JSON: Health=2 gives the number 2, while
        // SplitOrientation=A gives the text "A".
        bool isPlain = value == "true" || value == "false" || value.find_first_not_of("0123456789") == value.npos;
        auto data = GridEntityPropertyData::FromJson(
            {{"name", each.substr(0, equals)}, {"value", isPlain ? ParseJson(value) : Json(value)}});
        if (data.type < 0) throw DataError("no entity has a " + each.substr(0, equals));
        properties.all.push_back(data);
    }
    return properties;
}

void ViewTransformationController::StateEntry::Describe(Fields& fields) {
    fields("properties", properties).Required();
    fields("enterProperties", enterProperties);
    fields("picture", picture);
    fields("pictures", pictures);
    fields("spawnClip", spawnClip);
    fields("idleClip", idleClip);
    fields("collectibleTokenToDisconnect", collectibleTokenToDisconnect);
}

std::map<std::string, std::string> ViewTransformationController::StateEntry::AllPictures() const {
    auto all = pictures;
    // The part without a name has the key "", so `picture` wins over an entry of that key in
    // `pictures`.
    if (picture) all[""] = *picture;
    return all;
}

void ViewTransformationController::Settings::Describe(Fields& fields) {
    fields("entries", entries).Required();
    fields("spawnClip", spawnClip);
    fields("stateTransitionMode", stateTransitionMode);
    fields("allowMultiTransformAnims", allowMultiTransformAnims);
    fields("multiTransformDelayPerAnim", multiTransformDelayPerAnim);
    fields("transformsOffBoard", transformsOffBoard);
    fields("alwaysReportRemainingPlayableTimeAsZero", alwaysReportRemainingPlayableTimeAsZero);
}

// ---- States ----

void ViewTransformationController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    const GridEntityProperties& properties = model.Properties(entity);
    RefreshState(GetDataForState(properties), properties, true);
}

// Not a mere question: it moves `current` on, and in the cyclic mode the next answer depends on
// that. Call it once for each change, in the order of the changes. If nothing fits, `current`
// stays.
const ViewTransformationController::StateEntry*
ViewTransformationController::GetDataForState(const GridEntityProperties& properties) {
    const StateEntry* found = nullptr;
    // Before the first state there is nothing to count from, so the first fit is taken in this
    // mode too.
    if (settings.stateTransitionMode == StateTransitionMode::CyclicFirstMatch && current)
        found = NextInCycle(properties);
    else {
        auto first =
            std::ranges::find_if(settings.entries, [&](auto& each) { return each.properties.Fit(properties); });
        if (first != settings.entries.end()) found = &*first;
    }
    if (found) current = found;
    return found;
}

// Two entries may show the same state: then it counts from where it is reached.
const ViewTransformationController::StateEntry*
ViewTransformationController::NextInCycle(const GridEntityProperties& properties) const {
    const StateEntry* same = nullptr;
    for (const StateEntry& entry : settings.entries) {
        if (!entry.properties.Fit(properties)) continue;
        // With `current` at A and properties that now fit B, the entry for B whose enterProperties
        // are A is taken at once.
        if (entry.enterProperties == current->properties) return &entry;
        // Keeps `current` itself, not this entry, which may be another one with equal properties.
        // It is only a fallback, as an entry further down may still be the one to enter.
        if (entry.properties == current->properties) same = current;
    }
    return same;
}

void ViewTransformationController::RefreshState(const StateEntry* state, const GridEntityProperties& properties,
                                                bool immediate, int counter) {
    // A counter of 0 stands outside the count and always passes. After 5, a 4 is dropped before
    // anything is shown or raised, while another 5 goes through.
    if (counter > 0 && counter < playbackCounter) return;  // a newer one is shown already
    playbackCounter = std::max(playbackCounter, counter);
    // Before the test of the state, as the colour may have changed where no entry fits.
    if (auto icon = Object().Get<TokenIconController>(); icon && properties.Has(Property::MatchCategory.number))
        icon->ForceRefreshCurrentIcon(properties.Get(Property::MatchCategory));
    if (!state) return;
    if (!isDisabled) Show(*state, immediate);
    // Raised even when transformations are disabled, so listeners still follow the properties. An
    // immediate change takes no time.
    OnViewTransformationRefreshed.Raise(properties, immediate, immediate ? 0 : SpawnClipOf(*state).Length());
}

void ViewTransformationController::Show(const StateEntry& state, bool immediate) {
    auto pictures = state.AllPictures();
    // Must come before `shown` is replaced: parts that only the old state named go back to how
    // they were made. From an entry that hides "lid" to one that does not name it, the lid is
    // reset.
    if (shown && shown != &state) {
        for (auto& [part, picture] : shown->AllPictures())
            if (!pictures.contains(part)) view.ResetPicture(part);
        view.RemoveAnimationClip(shown->idleClip);
    }
    for (auto& [part, picture] : pictures) view.SetPicture(part, picture);
    shown = &state;
    // A clip that still runs is left alone in two cases: an immediate refresh lets it play out,
    // and allowMultiTransformAnims lets the next one play beside it.
    if (view.TimeLeftOf(LastPlayedClip) <= 0 || !(immediate || settings.allowMultiTransformAnims))
        view.RemoveAnimationClip(LastPlayedClip);
    // Returns before LastPlayedClip is set, so RemainingPlaybackTime still tells of the clip that
    // runs.
    if (immediate) return view.PlayIdleClip(state.idleClip);
    LastPlayedClip = SpawnClipOf(state);
    view.PlayAnimationClip(LastPlayedClip);
}

void ViewTransformationController::DisableTransformations() {
    // Nothing sets this back. The pictures stay as they are; only the clips are taken off.
    isDisabled = true;
    view.RemoveAnimationClip(LastPlayedClip);
    if (shown) view.RemoveAnimationClip(shown->idleClip);
}
