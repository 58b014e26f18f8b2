/*
 * Takes a level from its last move to the next scene. The constructor ties the level's events to
 * handlers: a win is counted at once and then celebrated, and OnLevelComplete follows when the
 * celebration is over; running out of moves first leads to offers, and counts as a loss only when
 * they are declined; quitting counts as a loss right away. Lost and quit attempts meet in
 * OnGivenUp, whose popup leads to a retry or home. isLeft marks the point after which the match is
 * no longer asked whether it has ended.
 */
#include "LevelEnd.h"

#include "MainLevelEnd.h"
#include "MiniGameLevelEnd.h"
#include "SideMapLevelEnd.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/level/LevelAccounts.h"
#include "game/level/Match3UIController.h"
#include "game/level/popups/InGameOptionsPopup.h"
#include "game/level/popups/LevelLostPopup.h"
#include "game/level/popups/LevelPopups.h"
#include "game/level/popups/QuitLevelPopup.h"
#include "game/level/popups/TimeAttackLosePopup.h"
#include "game/level/popups/YouWillLosePopupView.h"
#include "game/menu/HomeServices.h"

static PopupManager& Popups() { return *CurrentScene().PopupManager; }

std::unique_ptr<LevelEnd> LevelEnd::Create(MatchGameSceneController& scene) {
    if (scene.Way() == WayOfPlaying::MiniGame) return std::make_unique<MiniGameLevelEnd>(scene);
    if (scene.Way() == WayOfPlaying::SideMap) return std::make_unique<SideMapLevelEnd>(scene);
    // All other ways of playing end up here, EndOfContent included.
    return std::make_unique<MainLevelEnd>(scene);
}

static bool IsMainLevel(WayOfPlaying way) {
    return way == WayOfPlaying::MainProgression || way == WayOfPlaying::EndOfContent;
}

LevelEnd::LevelEnd(MatchGameSceneController& scene)
    : scene(scene),
      match(scene.Controller()),
      services(LevelServices::Current()),
      progress(IMatchTwoProgressListener::Create(match.level, scene.Way(), services)),
      offers(scene) {
    // Replaces the whole record, so nothing of the previous level's result is left in it until
    // Record sets the outcome. A mini game leaves the record of the last real level alone.
    if (scene.Way() != WayOfPlaying::MiniGame)
        services.levels.LastPlayedLevel = {.Way = scene.Way(), .Index = match.level.account.LevelId};
    LevelEvents& events = match.level.events;
    events.OnLevelWonEvent.Add(this, &LevelEnd::OnLevelWon);
    events.OnLevelCompleteEvent.Add(this, &LevelEnd::OnCelebrationOver);
    events.OnLevelLostEvent.Add(this, &LevelEnd::OnNoMovesLeft);
    // Runs inside Raise, so whoever raises the event finds the account closed and the loss counted
    // on the next line.
    events.OnLevelQuitEvent.Add(this, [this] {
        CloseAccount();
        CountLoss(LevelOutcome::Quit);
    });
    // The account is not closed here, since OnNoMovesLeft did that before the offers began.
    offers.OnAllDeclined.Add(this, [this] {
        CountLoss(LevelOutcome::Lost);
        OnGivenUp();
    });
    Match3UIController& ui = scene.Interface();
    ui.TimeAttackProgress().OnFinalRankAchieved.Add(this, [this] { match.OnFinalTimeAttackRankAchieved(); });
    ui.OnOptionsPressedAction.Add(this, &LevelEnd::LaunchOptionsPopup);
    ui.OnQuitPressed.Add(this, &LevelEnd::LaunchQuitPopup);
}

void LevelEnd::Update() {
    // The offers are updated even after the level is left; only the check for its end stops.
    offers.Update();
    if (!isLeft) match.CheckLevelEnd();
}

void LevelEnd::TakeBoostsAway() {
    scene.Interface().SetInGameBoostButtonsEnabled(false);
    match.selectedInGameBoost.clear();
}

void LevelEnd::Music(void (MusicTriggers::*trigger)()) {
    // Takes a pointer to one of the trigger methods, so that callers needn't test for music
    // themselves. Without MusicTriggers it does nothing.
    if (auto music = Project().MusicTriggers) (*music.*trigger)();
}

// ---- Giving up ----

bool LevelEnd::CostsLife() const {
    // False both where no lives are at stake and while they are unlimited. The popups get this
    // answer too, to say what leaving costs.
    auto lives = scene.LivesAtStake();
    return lives && lives->GetLivesState() != PlayerLivesMode::Infinite;
}

void LevelEnd::TakeLife() {
    // Three cases: a limited stock pays what was promised, an unlimited one drops the promise, and
    // a level without lives does nothing.
    if (CostsLife())
        scene.LivesAtStake()->ApplyLifeDeductionPromises();
    else if (auto lives = scene.LivesAtStake())
        lives->ResetLifeDeductionPromises();  // or it would outlast the unlimited lives, and cost one at the next start
}

void LevelEnd::LaunchOptionsPopup() {
    if (match.IsResolving()) return;  // for a frame or two: quitting reads the board, which the worker owns
    bool isInTutorial = services.tutorials && services.tutorials->IsPlaying();
    // canOpenOptionsMenu is false until AllowOptions is called, and false again from the moment of
    // the win.
    if (!canOpenOptionsMenu || isLeft || Popups().HasPopupQueued() || isInTutorial) return;
    scene.OnQuitOptionLaunched.Raise();
    match.selectedInGameBoost.clear();
    auto popup = LoadScreen<InGameOptionsPopup>(InGameOptionsPopup::PopupPath);
    popup->Setup(CostsLife());
    popup->onQuitButtonPressed.Add(this, &LevelEnd::OnQuitButtonPressed);
    popup->OnPopupCloseButtonPressed.Add(this, &LevelEnd::GoOnPlaying);
    Popups().Open(popup);
}

// The button for it lies over the board, where a second press would be a move.
void LevelEnd::GoOnPlaying() {
    Popups().BlockUntilPause();
    scene.OnQuitOptionClosed.Raise();
}

void LevelEnd::OnQuitButtonPressed() {
    // An attempt that is over, or has no moves left, gets its outcome from the match and can't be
    // quit as well.
    if (match.IsOver() || match.level.lossCondition.MovesRemaining() == 0) return;
    // With nothing worth a warning the player quits at once; otherwise a second popup asks him,
    // and only its quit button goes on to OnQuitConfirmed.
    if (!offers.IsWorthAWarning()) return OnQuitConfirmed();
    auto popup = LoadScreen<YouWillLosePopupView>(YouWillLosePopupView::PopupPath);
    popup->Setup({.account = &match.level.account}, CostsLife());
    popup->OnQuitLevelCallback.Add(this, &LevelEnd::OnQuitConfirmed);
    popup->OnNonPurchaseCallback.Add(this, &LevelEnd::GoOnPlaying);
    Popups().Open(popup);
}

void LevelEnd::OnQuitConfirmed() {
    if (match.IsOver()) return;  // behind the popup that asked
    // The handler from the constructor counts the loss before OnGivenUp opens the popup, which
    // therefore shows the lives as they are after the deduction.
    match.level.events.OnLevelQuitEvent.Raise();
    OnGivenUp();
}

void LevelEnd::LaunchQuitPopup() {
    // Stricter than the options popup: the intro must be finished and the match not over.
    if (!match.IsIntroFinished() || match.IsResolving() || match.IsOver() || isLeft || Popups().HasPopupQueued())
        return;
    match.DisableAnySelectedInGameBoost();
    auto popup = LoadScreen<QuitLevelPopup>(QuitLevelPopup::PopupPath);
    popup->Setup(match.level, CostsLife());
    // Goes to Leave and not to OnQuitConfirmed, so no level-lost popup comes in between.
    popup->SetQuitButtonAction([this] { Leave(); });
    // The clock runs on behind it.
    for (Event<>* end : {&match.level.events.OnLevelWonEvent, &match.level.events.OnLevelLostEvent})
        end->Add(popup.Get(), &QuitLevelPopup::OnCloseButtonPressed);
    Popups().Open(popup);
}

// Straight home, and at the price that the popup has named.
void LevelEnd::Leave() {
    if (match.IsOver()) return;
    // The loss is still counted, by the constructor's handler for this event.
    match.level.events.OnLevelQuitEvent.Raise();
    LoadHomeScene();
}

// ---- Won ----

// The features hear of the win while the player still stands at this level.  Then his progress moves on and asks for a
// save, which holds all of it.  One that fails stops no other.
void LevelEnd::OnLevelWon() {
    canOpenOptionsMenu = false;
    TakeBoostsAway();
    // A won attempt costs no life, so the promised deduction is dropped before the progress is
    // saved.
    if (auto lives = scene.LivesAtStake()) lives->ResetLifeDeductionPromises();
    if (services.metaGame) services.metaGame->LevelWon(scene.CurrentProgression);
    Guard("who counts a won level", [this] { CountWin(); });
    Guard("the player's progress", [this] { Record(LevelOutcome::Won); });
    TellFeaturesOfWin();
    Fire(LevelWonSignal{});
    // Only starts the celebration. OnLevelComplete is reached later, through OnLevelCompleteEvent.
    Celebrate();
}

void LevelEnd::Record(LevelOutcome outcome) {
    LastLevel& last = services.levels.LastPlayedLevel;
    const WayOfPlaying way = scene.Way();
    if (way != WayOfPlaying::MiniGame) last.Outcome = outcome;
    // Copied after the outcome is set, so that both records agree. Side maps change only
    // LastPlayedLevel, mini games neither; the progress listener hears of all.
    if (IsMainLevel(way)) services.levels.LastMainLevel = last;
    progress->Record(outcome);
}

void LevelEnd::TellFeaturesOfWin() {
    if (services.tutorials && match.level.setup.shouldSaveCompleteTutorials)
        Guard("the tutorials", [this] { services.tutorials->MarkCurrentTutorialComplete(); });
    // Home services may be absent in a level, and the reward is then null too.
    if (Ref<IDailyReward> reward = services.home ? services.home->dailyReward : nullptr)
        Guard("the daily reward", [&] { reward->PreCacheAd(); });
    if (services.rateUs)
        Guard("the rating prompt", [this] {
            if (services.rateUs->IsAFixedLevelToShow()) services.rateUs->SetShouldShowRating();
        });
}

void LevelEnd::Celebrate() {
    bool isTimeAttack = match.level.IsTimeAttackMode();
    Music(isTimeAttack ? &MusicTriggers::TriggerHeroModeEnd : &MusicTriggers::TriggerLevelWonPreHeroMode);
    scene.Interface().ShowDarkenLayer(true);
    // Timed levels have no moves left to turn into specials, so they skip hero mode and only pause
    // before the end.
    scene.StartRoutine(isTimeAttack ? RunTimeAttackWinFlow() : RunHeroMode());
}

static Routine UntilNoPopupIsShown() {
    // A scene without a popup manager counts as one without popups, or the wait would never end.
    return Until([] { return !CurrentScene().PopupManager || !Popups().HasPopupQueued(); });
}

// A banner, then the moves that are left go off as specials.
Routine LevelEnd::RunHeroMode() {
    const std::string& screen = match.level.content->settings.heroModeSettings.levelCompleteVisualPrefab;
    Ref<SceneObject> banner;
    if (!skipsHeroMode && !screen.empty()) banner = LoadObject(screen, &scene.Interface().Object());
    // The reference turns empty when the banner is destroyed, which ends the wait. If none was
    // loaded it is empty from the start.
    co_await Until([banner] { return !banner; });
    co_await UntilNoPopupIsShown();
    Music(&MusicTriggers::TriggerHeroModeStart);
    match.RequestHeroMode();
    // The last hero move lifts the dark layer.  Without any, the specials on the board must not go off below it.
    if (match.NumMovesRemainingOnStartHeroMode() == 0) scene.Interface().ShowDarkenLayer(false);
    if (!skipsHeroMode) co_return;
    // Hero mode has been requested even when it is to be skipped; the skip has to wait until the
    // board is no longer being resolved.
    co_await Until([this] { return !match.IsResolving(); });
    match.SkipHeroMode();
}

Routine LevelEnd::RunTimeAttackWinFlow() {
    co_await Seconds(1);  // for the last dish
    co_await UntilNoPopupIsShown();
    // No hero mode runs here to report the end, so the routine raises the event itself, and goes
    // on in OnCelebrationOver like the other modes.
    match.level.events.OnLevelCompleteEvent.Raise(false);
}

void LevelEnd::OnCelebrationOver(bool isSkipped) {
    // A timed level has already had this music, at the start of Celebrate.
    if (!match.level.IsTimeAttackMode()) Music(&MusicTriggers::TriggerHeroModeEnd);
    scene.Interface().ShowDarkenLayer(false);
    OnLevelComplete(isSkipped);
}

void LevelEnd::OnLevelCompletePopupComplete() {
    services.levels.SetLevelIndex(services.player->LevelToPlay());
    scene.ShowingLevelCompletePopup = false;
}

// ---- Lost ----

// The level isn't lost yet: the player may buy more moves.
void LevelEnd::OnNoMovesLeft() {
    // A level that was left has been counted already, and must not be lost a second time.
    if (isLeft) return;
    TakeBoostsAway();
    // Closed before the offers, while the loss itself waits for OnAllDeclined.
    CloseAccount();
    if (match.level.IsTimeAttackMode())
        OnOutOfTime();
    else
        OnOutOfMoves();
}

void LevelEnd::CloseAccount() {
    if (scene.Way() != WayOfPlaying::MiniGame) CloseLevelAccount(match.level);
}

// The features hear of it while the player's progress is that of before.  The progress asks for the save, which holds
// all of it.
void LevelEnd::CountLoss(LevelOutcome outcome) {
    TellOfLoss();
    TakeLife();
    Record(outcome);
}

void LevelEnd::TellOfLoss() {
    if (services.metaGame) services.metaGame->LevelLost(scene.CurrentProgression);
}

// Extra moves are of no use in a timed level, so none are offered.
void LevelEnd::OnOutOfTime() {
    CountLoss(LevelOutcome::Lost);
    auto popup = OpenTimeAttackLosePopup();
    // Retries directly: the loss and its life were dealt with by CountLoss, and the stock of lives
    // is not checked.
    popup->RetryPressed.Add(this, [this] { RetryLevel(/*isChosen=*/true); });
    popup->QuitPressed.Add(this, &LevelEnd::GiveLevelUp);
}

Ref<TimeAttackLosePopup> LevelEnd::OpenTimeAttackLosePopup() { return Popups().Open<TimeAttackLosePopup>(); }

void LevelEnd::OnGivenUp() {
    // Set first, so that Update stops checking for the level's end while the popup is open.
    isLeft = true;
    Music(&MusicTriggers::TriggerLevelLost);
    scene.OnQuitOptionConfirmed.Raise();
    ShowLevelLostPopup(true);
}

void LevelEnd::ShowLevelLostPopup(bool showHeartBreakAnim) {
    // Requested ahead, so that the ad has time to load while the popup is read.
    services.RequestAdIfAvailable(AdPlacements::RetryWithBoost);
    bool isAutoPlayable = IsLevelAutoPlayable();
    auto popup = LoadScreen<LevelLostPopup>(LevelLostPopup::PopupPath);
    popup->Setup({showHeartBreakAnim, scene.LivesAtStake()});
    popup->RetryPressed.Add(this, [this] { TryRestartLevel(/*isChosen=*/true); });
    popup->LeavePressed.Add(this, [this, isAutoPlayable] {
        // Leaving starts the next attempt here. With false the account keeps its outcome and is
        // not marked as a retry.
        if (isAutoPlayable) return TryRestartLevel(/*isChosen=*/false);
        if (services.crossPromo)
            services.crossPromo->OnLevelGivenUp(services.lives->GetLivesState() == PlayerLivesMode::Empty);
        GiveLevelUp();
    });
    popup->AdPressed.Add(this, [this, popup] {
        // Without a life the ad would bring boosts for an attempt that can't start, so lives are
        // offered first.
        if (!IsOutOfLives()) return void(RetryForAd(popup));
        OpenLivesPopup();  // he could not play after it
        popup->OnCloseButtonPressed();
    });
    Popups().Open(popup);
}

bool LevelEnd::IsOutOfLives() const {
    auto lives = scene.LivesAtStake();
    return lives && lives->GetLivesState() == PlayerLivesMode::Empty;
}

// ---- Retrying and leaving ----

void LevelEnd::SendAccount() { Fire(LevelAccountSignal{match.level.account}); }

void LevelEnd::TryRestartLevel(bool isChosen) {
    // Comes before the check, which must see the lives that are left after the deduction.
    TakeLife();
    if (IsOutOfLives())
        OpenLivesPopup();
    else
        RetryLevel(isChosen);
}

void LevelEnd::RetryLevel(bool isChosen) {
    // Set before SendAccount, since the signal carries the account as it is at that moment.
    if (isChosen) match.level.account.Outcome = LevelOutcome::Retry;
    SendAccount();
    ReloadScene();
}

void LevelEnd::GiveLevelUp() {
    SendAccount();
    LoadHomeScene();
}

// The next attempt begins with the first boost of the reward, and with the first that the ad adds.
static void TakeRetryBoosts(LevelServices& services) {
    LevelConfigurationDataProvider& levels = services.levels;
    // Boosts from an earlier ad are dropped even if no new reward is found.
    levels.AdvertPreGameBoosts.clear();
    // For example, payouts of A and B with ad payouts of C and D give A and C. An empty list adds
    // nothing, and without a reward the loop is skipped.
    if (auto reward = services.rewards ? services.rewards->GetRetryBoostReward(levels.LevelIndex()) : std::nullopt)
        for (auto* payouts : {&reward->payouts, &reward->adPayouts})
            if (!payouts->empty()) levels.AdvertPreGameBoosts.insert(payouts->front().itemId);
    levels.PreGameBoostsContext = PreGameBoostsContext::Retry;
}

// The popup stays until the scene is covered.
Task<> LevelEnd::RetryForAd(Ref<LevelLostPopup> popup) {
    // The level end and the popup may both be gone when the ad is over, so both references are
    // tested before any member is touched.
    Ref<LevelEnd> self = this;
    popup->isBusyWithAd = true;
    const bool isSeen = co_await WatchAdIfPossible(AdPlacements::RetryWithBoost);
    if (!self || !popup) co_return;
    // After a watched ad the popup stays busy, which covers the time until the scene changes;
    // otherwise it can be used again.
    popup->isBusyWithAd = isSeen;
    if (!isSeen) co_return;
    services.player->RequestWriteProgressSaveDataToExternal("Retry with ads Ad Watched", {.forceOfflineSave = true});
    TakeRetryBoosts(services);
    TryRestartLevel(/*isChosen=*/true);
    // Endless lives may have ended during the ad: then the popup for more lives waits behind this one.
    if (popup && IsOutOfLives()) popup->OnCloseButtonPressed();
}

void LevelEnd::OpenLivesPopup() {
    auto popup = scene.LivesAtStake()->CreateLivesPopup();
    // With no way to get lives the player goes home rather than being left without a popup.
    if (!popup) return GiveLevelUp();
    popup->OnPopupClosed.Add(this, [this] { ShowLevelLostPopup(/*showHeartBreakAnim=*/false); });
    Popups().Open(popup);
}

static void ChangeScene(std::string SceneSettings::* scene, SceneTransition transition) {
    // The pointer to a member chooses which scene name of the settings is the target. Without a
    // transition service nothing happens.
    auto transitions = Project().TransitionService;
    if (!transitions) return;
    transition.target = (*Project().SceneSettings).*scene;
    transitions->StartTransition(std::move(transition));
}

void LevelEnd::ReloadScene() {
    // The balancing bot restarts within the same scene, so isLeft stays false and no transition
    // runs.
    if (services.autobot == AutobotMode::Balancing) return scene.ReInitScene();
    isLeft = true;
    services.playOns.ResetPlayOns();
    ChangeScene(&SceneSettings::matchGameScene, {});
}

void LevelEnd::LoadHomeScene(SceneTransition transition) {
    isLeft = true;
    // Switches back from the debug level's file to the main progression before the home scene
    // loads.
    if (services.levels.IsDebugLevel()) services.levels.SetMainProgressionLevelFileName();
    services.playOns.ResetPlayOns();
    // Must come before ChangeScene, which takes the transition by move.
    if (services.IsPlayingSideMap()) transition.sceneAudioTrigger = "SideMap";
    ChangeScene(&SceneSettings::mainMenuScene, std::move(transition));
}
