/*
 * Keeps the play button's ribbon in step with PlayCaptions, which supplies both the old and the
 * new caption. Started puts up the caption from before the win; a later change plays the pill's
 * clip, and Change, called from that clip, swaps in the present caption and runs the stored
 * callback. `shown` holds the caption now on the label and is the starting point of the next
 * change.
 */
#include "PlayButtonLabel.h"

#include "game/framework/Refs.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/models/events/MiniGamesProgressModel.h"

static constexpr auto showsMiniGame = "ShouldShowMiniGamePlayButton";

// ---- What it says ----

PlayCaptions PlayButtonLabel::Captions() const {
    return {LevelServices::Current(), HomeServices::Current(), localisationKey, unlockKey};
}

void PlayButtonLabel::ShowText(Caption caption) {
    shown = std::move(caption);
    label->LocaliseWithKey(shown.key, shown.number ? TextParameters{*shown.number} : TextParameters());
}

void PlayButtonLabel::ShowDifficulty(LevelSelectionUI difficulty) {
    // Indexed by the value of LevelSelectionUI, so the order must follow that enum; at() throws on
    // a value past the third.
    static constexpr std::array clips = {"PlayButtonLabel_EnableDefaultLabel", "PlayButtonLabel_EnableHardLabel",
                                         "PlayButtonLabel_EnableSuperHardLabel"};
    animator->Play(clips.at(std::size_t(difficulty)));
    playButtonHardLevel->ShowDifficultyLevelFrame(difficulty);
}

// The mini-game's stopwatch.  It stays away from the side map, where the button starts that map's levels.
void PlayButtonLabel::ShowStopwatch(const char* clip) {
    const MiniGameProgressModel* miniGame = Captions().AvailableMiniGameProgress();
    const bool shows = miniGame && miniGame->PlayButtonSeen && !LevelServices::Current().IsPlayingSideMap();
    // The entrance plays only when the stopwatch was absent, so repeated calls leave a visible one
    // alone.
    if (shows && !hasStopwatch) panelAnimator->Play(clip);
    panelAnimator->SetBool(showsMiniGame, hasStopwatch = shows);
}

void PlayButtonLabel::Started() {
    ShowText(Captions().BeforeWin());
    ShowDifficulty(shown.difficulty);
    ShowStopwatch("PlayButtonTimeAttackIdle");
}

// ---- Changes ----

void PlayButtonLabel::ChangeToLevelIndex(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    if (WaitsForLeagueTheme() || shown == Captions().Now()) return Complete();
    PlayButtonAnimations();
}

void PlayButtonLabel::ChangeToMiniGame(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    MiniGameProgressModel* miniGame = Captions().AvailableMiniGameProgress();
    // PlayButtonSeen is set before ShowStopwatch, which shows nothing without it. A second call
    // finds it true and completes at once.
    if (!miniGame || std::exchange(miniGame->PlayButtonSeen, true)) return Complete();
    ShowStopwatch("PlayButtonTimeAttackEntrance");
    PlayButtonAnimations();
}

void PlayButtonLabel::ChangeFromMiniGameToLevelIndex(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    panelAnimator->Play("PlayButtonTimeAttackExit");
    panelAnimator->SetBool(showsMiniGame, hasStopwatch = false);
    if (WaitsForLeagueTheme()) return Complete();
    PlayButtonAnimations();
    Change();
}

// A player who enters the league sees the new text when the curtains open on its theme.
bool PlayButtonLabel::WaitsForLeagueTheme() {
    // Returning true also subscribes, so the caller completes at once and the text follows later
    // through OnThemeChanged.
    HomeServices& services = HomeServices::Current();
    auto league = services.League();
    if (!league || !league->willEnterEoc || !Project().ThemeManager) return false;
    Project().ThemeManager->OnThemeChanged.Add(this, &PlayButtonLabel::OnThemeChanged);
    return true;
}

void PlayButtonLabel::OnThemeChanged() {
    // Removed first, so that one theme change gives one update. The side map also calls this
    // directly when it opens or closes.
    if (auto& themes = Project().ThemeManager) themes->OnThemeChanged.Remove(this, &PlayButtonLabel::OnThemeChanged);
    Change();
}

void PlayButtonLabel::PlayButtonAnimations() {
    if (!IsActive()) return Change();  // no clip would call it
    // Stays set until Change runs. If the button is disabled before the clip gets that far,
    // Enabled plays it again.
    shouldTriggerChangeAnimation = true;
    LevelSelectionUI next = Captions().Now().difficulty;
    SetDifficultyParameters(*animator, int(shown.difficulty), int(next));
    playButtonHardLevel->SetIntegers(shown.difficulty, next);
    pillAnimator->Play(pillAnimation);
}

void PlayButtonLabel::Enabled() {
    if (shouldTriggerChangeAnimation) PlayButtonAnimations();
}

void PlayButtonLabel::Change() {
    Caption now = Captions().Now();
    // With a clip under way the animator's parameters carry the change of difficulty; otherwise
    // the label's own clip is played directly. The comparison needs the old `shown`, so it must
    // come before ShowText overwrites it.
    if (!std::exchange(shouldTriggerChangeAnimation, false) && now.difficulty != shown.difficulty)
        ShowDifficulty(now.difficulty);
    ShowText(std::move(now));
    ShowStopwatch("PlayButtonTimeAttackEntrance");
    SetDifficultyParameters(*animator, -1, -1);
    playButtonHardLevel->ResetIntegers();
    Complete();
}

void PlayButtonLabel::Complete() {
    // Emptied before the call, so a callback may start another change, and a second Change runs
    // nothing.
    if (Callback callback = std::exchange(onChangeComplete, nullptr)) callback();
}

void PlayButtonLabel::Describe(Fields& fields) {
    fields("localisationKey", localisationKey);
    fields("unlockKey", unlockKey);
    fields("pillAnimation", pillAnimation);
    fields("label", label).Required();
    fields("animator", animator).Required();
    fields("pillAnimator", pillAnimator).Required();
    fields("panelAnimator", panelAnimator).Required();
    fields("playButtonHardLevel", playButtonHardLevel).Required();
    fields.Operation("Change", &PlayButtonLabel::Change);
}
