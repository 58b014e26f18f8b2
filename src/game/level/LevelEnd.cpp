/*
 * Takes a level from its last move to the next scene. Events of the level and buttons of the
 * interface start the paths: a win goes through hero mode, or a short wait in time attack, to
 * LevelCompletePopup; a loss goes through up to two offers to play on to LevelLostPopup; quitting
 * may ask for confirmation and then ends like a loss. The popups call back into this class, which
 * either continues the match or changes the scene. `isLeft` is set once a loss or a quit is final,
 * and later wins and losses from the board are then ignored.
 */
#include "LevelEnd.h"

#include "DifficultyTheme.h"
#include "InGameOptionsPopup.h"
#include "LevelCompletePopup.h"
#include "LevelLostPopup.h"
#include "Match3UIController.h"
#include "PlayOnPopup.h"
#include "QuitLevelPopup.h"
#include "engine/Screen.h"
#include "game/framework/MusicTriggers.h"
#include "game/framework/PopupManager.h"
#include "game/framework/TimeUtils.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/ShopSignals.h"

template<class T> static Ref<T> CreatePopup() { return LoadScreen<T>(T::PopupPath); }

static void Launch(Ref<AbstractPopupController> popup) {
    // The theme is applied before the popup is launched, so it is never shown without it.
    ApplyDifficultyTheme(popup->Object(), Services().levels.GetLevelSelectionUI());
    CurrentScene().PopupManager->LaunchPopup(popup);
}

// Takes the trigger as a pointer to a member, so that the check for missing music stands in one
// place.
static void Music(void (MusicTriggers::*trigger)()) {
    if (auto music = Project().MusicTriggers) (*music.*trigger)();
}

LevelEnd::LevelEnd(MatchGameSceneController& scene) : scene(scene), match(scene.Controller()), services(Services()) {
    LevelEvents& events = match.level.events;
    events.OnLevelWonEvent.Add(this, &LevelEnd::OnLevelWon);
    events.OnLevelCompleteEvent.Add(this, &LevelEnd::OnLevelComplete);
    events.OnLevelLostEvent.Add(this, &LevelEnd::OnLevelLost);
    scene.Interface().TimeAttackProgress().OnFinalRankAchieved.Add(this,
                                                                   [this] { match.OnFinalTimeAttackRankAchieved(); });
    scene.Interface().OnOptionsPressedAction.Add(this, &LevelEnd::LaunchOptionsPopup);
    scene.Interface().OnQuitPressed.Add(this, &LevelEnd::LaunchQuitPopup);
}

// ---- Leaving ----

void LevelEnd::LaunchOptionsPopup() {
    // Options stay shut until AllowOptions is called, and while another popup is queued, so that
    // popups don't pile up.
    if (!canOpenOptionsMenu || CurrentScene().PopupManager->HasPopupQueued()) return;
    scene.OnQuitOptionLaunched.Raise();
    DeselectBoost();
    auto popup = CreatePopup<InGameOptionsPopup>();
    popup->Setup(services.levels.LevelIndex());
    popup->OnQuitButtonPressed.Add(this, &LevelEnd::OnQuitButtonPressed);
    popup->OnPopupCloseButtonPressed.Add(this, [this] { scene.OnQuitOptionClosed.Raise(); });
    Launch(popup);
}

void LevelEnd::LaunchQuitPopup() {
    if (!canOpenOptionsMenu || CurrentScene().PopupManager->HasPopupQueued()) return;
    auto popup = CreatePopup<QuitLevelPopup>();
    popup->Setup(match.level.resolver->CurrentResolutionStage().objectives);
    popup->OnQuitButtonPressed.Add(this, &LevelEnd::OnQuitConfirmed);
    Launch(popup);
}

void LevelEnd::OnQuitButtonPressed() {
    // The match may have ended while the options popup was open. With no moves left the loss has
    // its own path, so quitting is not offered here.
    if (match.IsOver() || match.level.lossCondition.MovesRemaining() == 0) return;
    // The warning comes only if there is something to regret: items at stake or a level that is
    // almost won.
    if (!HasItemsToLose() && !IsNearlyWon()) return OnQuitConfirmed();
    auto popup = CreatePopup<YouWillLosePopupView>();
    // Without entries the popup offers nothing to buy. Declining here means staying in the level,
    // whereas in TryShowLevelEndPopup the same callback means giving up.
    popup->SetPlayOnEntries({}, {}, match.level.account);
    popup->OnQuitLevelCallback.Add(this, &LevelEnd::OnQuitConfirmed);
    popup->OnNonPurchaseCallback.Add(this, [this] { scene.OnQuitOptionClosed.Raise(); });
    Launch(popup);
}

void LevelEnd::OnQuitConfirmed() {
    if (match.IsOver()) return;  // behind the popup that asked
    match.level.events.OnLevelQuitEvent.Raise();
    // Set before OnChosenLevelLost, which leaves the outcome alone, so a quit remains distinct
    // from a loss.
    services.levels.LastPlayedLevelOutcome = LevelOutcome::Quit;
    OnChosenLevelLost();
}

bool LevelEnd::HasItemsToLose() const { return services.metaGame && !services.metaGame->GetItemsToLose().empty(); }

bool LevelEnd::IsNearlyWon() const {
    const Level& level = match.level;
    auto [current, total] = GetCompletionRateForLevel(level.resolver->CurrentResolutionStage(), *level.content);
    // The check of `total` comes first and prevents a division by zero: a stage with nothing to
    // count is never nearly won.
    return total > 0 && current / total >= services.playOns.SettingsModel.closeToWinningCompletionRate;
}

// ---- Won ----

void LevelEnd::OnLevelWon() {
    if (isLeft) return;
    canOpenOptionsMenu = false;
    Music(&MusicTriggers::TriggerLevelWonPreHeroMode);
    // A win cancels the promised loss of a life. OnChosenLevelLost is the counterpart that makes
    // it real.
    services.lives->ResetLifeDeductionPromises();
    scene.Interface().SetInGameBoostButtonsEnabled(false);
    DeselectBoost();
    if (services.metaGame) services.metaGame->LevelWon(scene.CurrentProgression);
    Fire(LevelWonSignal{});
    // Time attack has no hero mode and completes by itself after a second. Otherwise hero mode is
    // requested, and OnLevelComplete is reached through OnLevelCompleteEvent.
    scene.StartRoutine(match.level.IsTimeAttackMode() ? CompleteTimeAttack() : StartHeroMode());
}

Routine LevelEnd::CompleteTimeAttack() {
    co_await Seconds(1);
    OnLevelComplete(false);
}

// The moves that are left go off as specials.
Routine LevelEnd::StartHeroMode() {
    co_await Seconds(0.5);
    Music(&MusicTriggers::TriggerHeroModeStart);
    match.RequestHeroMode();
}

void LevelEnd::OnLevelComplete(bool isSkipped) {
    Level& level = match.level;
    // The end time and the results must be in the account before LevelAccountSignal is fired
    // below, since its listeners read them from there.
    level.account.SetLevelEndTime(TimeUtils::GetDateTimeUtcNow());
    level.SetResultsInAccount();
    scene.Interface().ShowDarkenLayer(false);  // where hero mode was skipped
    // In time attack the medal takes the place of the stars earned by score.
    int stars = level.IsTimeAttackMode() ? scene.Interface().TimeAttackProgress().Medal()
                                         : level.scoreController.GetNumberOfStars();
    services.levels.LastPlayedLevelIndex = services.levels.LevelIndex();
    services.levels.LastPlayedLevelOutcome = LevelOutcome::Won;
    services.levels.LastPlayedLevelNumStarsWon = stars;
    // A debug level leaves the player's progress untouched, though the outcome of the last played
    // level is still recorded above.
    if (!services.levels.IsDebugLevel()) services.progress->OnLevelWon(services.levels.LevelIndex(), stars);
    Fire(LevelAccountSignal{level.account});

    auto popup = CreatePopup<LevelCompletePopup>();
    popup->Initialise({services.levels.LevelIndex(), level.scoreController.score, stars, isSkipped});
    popup->OnPopupClosed.Add(this, &LevelEnd::LoadHomeScene);
    Launch(popup);
    Music(&MusicTriggers::TriggerLevelWonPostHeroModeCelebrationStart);
}

// ---- Lost ----

void LevelEnd::OnLevelLost() {
    if (isLeft) return;
    services.levels.LastPlayedLevelOutcome = LevelOutcome::Lost;
    scene.Interface().SetInGameBoostButtonsEnabled(false);
    DeselectBoost();
    // Time attack offers no moves to buy and goes directly to its own popup, without applying the
    // life deduction. Otherwise the player gets an offer if there is an entry, and loses at once
    // if there is none.
    if (match.level.IsTimeAttackMode())
        ShowLevelLostPopup(LevelLostPopup::TimeAttackPopupPath);
    else if (services.playOns.TryGetPlayOnEntry())
        OfferToPlayOn<OutOfMovesPopupView>()->OnNonPurchaseCallback.Add(this, &LevelEnd::TryShowLevelEndPopup);
    else
        OnChosenLevelLost();
}

// Shows a popup of type T with the current offers and returns it, so that the caller can decide
// what declining leads to. Buying always leads to TryContinueGameWithMoves.
template<class T> Ref<T> LevelEnd::OfferToPlayOn() {
    bool hasAd = services.ads && services.ads->IsAdAvailable("AdPlace_PlayOn");
    auto popup = CreatePopup<T>();
    popup->SetPlayOnEntries(services.playOns.TryGetPlayOnEntry(), services.playOns.TryGetAdPlayOnEntry(hasAd),
                            match.level.account);
    popup->OnPurchaseCallback.Add(this, &LevelEnd::TryContinueGameWithMoves);
    Launch(popup);
    return popup;
}

void LevelEnd::TryShowLevelEndPopup() {
    // The second offer, after the first was declined. It appears only if items are at stake or the
    // level is nearly won; declining it too makes the loss final.
    if (HasItemsToLose() || IsNearlyWon())
        OfferToPlayOn<YouWillLosePopupView>()->OnNonPurchaseCallback.Add(this, &LevelEnd::OnChosenLevelLost);
    else
        OnChosenLevelLost();
}

void LevelEnd::TryContinueGameWithMoves(const PlayOnEntry& entry) {
    // The price is taken before anything is granted. If the coins don't suffice, the shop opens
    // where there is one, and the offer stays open behind it so that the player can try again.
    if (!services.inventory->TryTake("Coin", entry.cost)) {
        if (services.shop) services.shop->Open("play_on_out_of_coins");
        return;
    }
    LevelAccountData& account = match.level.account;
    account.ContinueUsed = true;
    ++account.TimesPlayedOn;
    account.CurrencyValueUsed += entry.cost;
    Fire(CurrencySpentSignal{entry.cost, "PlayOnPopup", "extra_moves", 1, services.levels.LevelIndex()});
    services.playOns.IncreasePlayOnsUsed(entry);

    std::map<std::string, int> boosts;
    // Quantities of the same boost are added up: 1 and 2 of one id become 3.
    for (const PlayOnEntry::Boost& boost : entry.boosts) boosts[boost.id] += boost.quantity;
    match.ContinueGameWithMoves(entry.extraMoves, std::move(boosts));
    scene.Interface().SetInGameBoostButtonsEnabled(true);
    scene.Interface().RefreshMovesUI();
    CurrentScene().PopupManager->ClosePopup();
    // Raised only if the loss condition reports a number of moves.
    if (auto moves = match.level.lossCondition.MovesRemaining()) scene.OnMovesAdded.Raise(*moves);
}

void LevelEnd::OnChosenLevelLost() {
    // Set first, so that a win or a loss the board still reports while the popup is up is ignored.
    isLeft = true;
    canOpenOptionsMenu = false;
    Music(&MusicTriggers::TriggerLevelLost);
    if (services.metaGame) services.metaGame->LevelLost(scene.CurrentProgression);
    // The life is paid only here, once the offers are declined or the quit is confirmed, so
    // playing on costs none.
    services.lives->ApplyLifeDeductionPromises();
    services.levels.LastPlayedLevelIndex = services.levels.LevelIndex();
    scene.OnQuitOptionConfirmed.Raise();
    auto popup = ShowLevelLostPopup(LevelLostPopup::PopupPath);
    // Only this popup is set up with a level number and an ad button; the one for time attack is
    // shown as it is.
    popup->Setup(services.levels.LevelIndex(), services.ads && services.ads->IsAdAvailable("AdPlace_RetryWithBoost"));
}

Ref<LevelLostPopup> LevelEnd::ShowLevelLostPopup(const char* path) {
    auto popup = LoadScreen<LevelLostPopup>(path);
    popup->OnRetry.Add(this, &LevelEnd::RestartLevel);
    popup->OnLeave.Add(this, &LevelEnd::LoadHomeScene);
    Launch(popup);
    return popup;
}

// ---- Away from here ----

static void ChangeScene(std::string SceneSettings::* scene) {
    // Without a transition service nothing happens and the scene stays.
    auto transitions = Project().TransitionService;
    if (transitions) transitions->StartTransition({.target = (*Project().SceneSettings).*scene});
}

void LevelEnd::RestartLevel() {
    // The outcome is set before the signal, so that listeners see the account marked as a retry.
    match.level.account.Outcome = "Retry";
    Fire(LevelAccountSignal{match.level.account});
    // A retry needs a life. Without one the player is sent home instead.
    if (services.lives->GetLivesState() == PlayerLivesMode::Empty) return LoadHomeScene();
    ChangeScene(&SceneSettings::matchGameScene);
}

void LevelEnd::LoadHomeScene() {
    // Leaving a debug level switches back to the main progression, so that the next level isn't
    // the debug one again.
    if (services.levels.IsDebugLevel()) services.levels.SetMainProgressionLevelFileName();
    // The count of play-ons used is reset only on the way home; RestartLevel leaves it as it is.
    services.playOns.ResetPlayOns();
    ChangeScene(&SceneSettings::mainMenuScene);
}
