#include "PlayButtonLabel.h"

#include "game/home/PlayChoice.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/settings/models/progression/MiniGamesSettingsModel.h"

static constexpr auto showsMiniGame = "ShouldShowMiniGamePlayButton";

// Null: no mini-game is available.
static MiniGameProgressModel* AvailableMiniGameProgress() {
    LevelServices& services = LevelServices::Current();
    auto miniGame = services.miniGames ? services.miniGames->AvailableMiniGame() : std::nullopt;
    return miniGame ? &services.player->Model<MiniGamesProgressModel>()->GetOrCreate(miniGame->LevelId) : nullptr;
}

static std::string MiniGameButtonKey() {
    auto settings = LevelServices::Current().remoteSettings.GetDataModelCopy<MiniGamesSettingsModel>();
    if (!settings.HomeScreenPlayButtonLoc.empty()) return settings.HomeScreenPlayButtonLoc;
    LogOnce(LogLevel::Error, "Mini-game play button localisation key was null or empty");
    return "Rirazo Zizu";
}

// ---- What it says ----

PlayButtonLabel::Caption PlayButtonLabel::CaptionNow() const {
    LevelServices& services = LevelServices::Current();
    if (services.IsPlayingSideMap()) {
        int level = std::min(services.sideMap->CurrentLevelIndex() + 1, services.sideMap->LevelCount());
        return {localisationKey, std::max(level, 1)};
    }
    if (AvailableMiniGameProgress()) return {MiniGameButtonKey()};
    auto league = HomeServices::Current().League();
    if (league && league->isVisible && league->stage) return {"Header[StageNum]", league->stage};
    if (AreMoreLevelsComing(services, HomeServices::Current())) return {unlockKey};
    return CaptionOfLevel(services.levels.LevelIndex());
}

PlayButtonLabel::Caption PlayButtonLabel::CaptionBeforeWin() const {
    LevelServices& services = LevelServices::Current();
    const MiniGameProgressModel* miniGame = AvailableMiniGameProgress();
    if (services.IsPlayingSideMap() || (miniGame && miniGame->PlayButtonSeen)) return CaptionNow();
    auto league = HomeServices::Current().League();
    if (league && league->stage && league->stageBeforeWin) return {"Header[StageNum]", league->stageBeforeWin};
    // The gift's step moves this on, after the label's step.  It is 0 before the first visit.
    int counted = std::max(services.player->Model<MetaProgressModel>()->LevelRewardProgression, 1);
    bool hasWon = counted < services.player->LevelToPlay() && counted <= services.levels.GetLevelCount();
    if (hasWon && !(league && league->showUnlockSoon)) return CaptionOfLevel(counted);
    return miniGame ? CaptionOfLevel(services.levels.LevelIndex()) : CaptionNow();
}

PlayButtonLabel::Caption PlayButtonLabel::CaptionOfLevel(int level) const {
    return {localisationKey, level, LevelServices::Current().levels.GetLevelSelectionUIForLevelIndex(level)};
}

void PlayButtonLabel::ShowText(Caption caption) {
    shown = std::move(caption);
    label->LocaliseWithKey(shown.key, shown.number ? TextParameters{*shown.number} : TextParameters());
}

void PlayButtonLabel::ShowDifficulty(LevelSelectionUI difficulty) {
    static constexpr std::array clips = {"PlayButtonLabel_EnableDefaultLabel", "PlayButtonLabel_EnableHardLabel",
                                         "PlayButtonLabel_EnableSuperHardLabel"};
    animator->Play(clips.at(std::size_t(difficulty)));
    playButtonHardLevel->ShowDifficultyLevelFrame(difficulty);
}

void PlayButtonLabel::Started() {
    ShowText(CaptionBeforeWin());
    ShowDifficulty(shown.difficulty);
    const MiniGameProgressModel* miniGame = AvailableMiniGameProgress();
    if (!miniGame || !miniGame->PlayButtonSeen || LevelServices::Current().IsPlayingSideMap()) return;
    panelAnimator->Play("PlayButtonTimeAttackIdle");
    panelAnimator->SetBool(showsMiniGame, true);
}

// ---- Changes ----

void PlayButtonLabel::ChangeToLevelIndex(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    if (WaitsForLeagueTheme() || shown == CaptionNow()) return Complete();
    PlayButtonAnimations();
}

void PlayButtonLabel::ChangeToMiniGame(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    MiniGameProgressModel* miniGame = AvailableMiniGameProgress();
    if (!miniGame || std::exchange(miniGame->PlayButtonSeen, true)) return Complete();
    panelAnimator->Play("PlayButtonTimeAttackEntrance");
    panelAnimator->SetBool(showsMiniGame, true);
    PlayButtonAnimations();
}

void PlayButtonLabel::ChangeFromMiniGameToLevelIndex(Callback onComplete) {
    onChangeComplete = std::move(onComplete);
    panelAnimator->Play("PlayButtonTimeAttackExit");
    panelAnimator->SetBool(showsMiniGame, false);
    if (WaitsForLeagueTheme()) return Complete();
    PlayButtonAnimations();
    Change();
}

// A player who enters the league sees the new text when the curtains open on its theme.
bool PlayButtonLabel::WaitsForLeagueTheme() {
    HomeServices& services = HomeServices::Current();
    auto league = services.League();
    if (!league || !league->willEnterEoc || !services.themes) return false;
    services.themes->OnThemeChanged.Add(this, &PlayButtonLabel::OnThemeChanged);
    return true;
}

void PlayButtonLabel::OnThemeChanged() {
    if (auto themes = HomeServices::Current().themes)
        themes->OnThemeChanged.Remove(this, &PlayButtonLabel::OnThemeChanged);
    Change();
}

void PlayButtonLabel::PlayButtonAnimations() {
    if (!IsActive()) return Change();  // no clip would call it
    shouldTriggerChangeAnimation = true;
    LevelSelectionUI next = CaptionNow().difficulty;
    SetDifficultyParameters(*animator, int(shown.difficulty), int(next));
    playButtonHardLevel->SetIntegers(shown.difficulty, next);
    pillAnimator->Play(pillAnimation);
}

void PlayButtonLabel::Enabled() {
    if (shouldTriggerChangeAnimation) PlayButtonAnimations();
}

void PlayButtonLabel::Change() {
    Caption now = CaptionNow();
    if (!std::exchange(shouldTriggerChangeAnimation, false) && now.difficulty != shown.difficulty)
        ShowDifficulty(now.difficulty);
    ShowText(std::move(now));
    SetDifficultyParameters(*animator, -1, -1);
    playButtonHardLevel->ResetIntegers();
    Complete();
}

void PlayButtonLabel::Complete() {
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
