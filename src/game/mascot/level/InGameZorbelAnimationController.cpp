/*
 * Translates what happens in a level, its scene and its popups into triggers and numbers for
 * Zorbel's state machine. Started hooks up what lasts as long as the scene; each new grid then
 * clears the traces of the last level and listens to the new one. Some events are passed on at
 * once, while moves and scores are only noted, and told together from Update or when the board's
 * playback is complete. Apart from that, he is sorted before or behind popups, and slides out of
 * his window and back.
 */
#include "InGameZorbelAnimationController.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/Match3UIController.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/LevelCompletePopup.h"
#include "game/level/popups/LevelLostPopup.h"
#include "game/level/popups/PlayOnPopup.h"
#include "game/mascot/dialogue/SpicyZorbelSettingsModel.h"
#include "game/mascot/states/ZorbelStateBehaviour.h"

static MatchGameRefs& Refs() { return LevelServices::Current().matchGame; }

// What outlives a level would otherwise be heard once for each that was played in this scene.
template<class Event, class Target, class Method> static void ListenOnce(Event& event, Target* target, Method method) {
    event.Remove(target, method);
    event.Add(target, method);
}

// ---- The state machine ----

template<class Function> void InGameZorbelAnimationController::Tell(Joins joins, Function function) {
    // Whatever the machine is told counts as activity, and puts off the next antic.
    quietTime = 0;
    function(*animator);
    if (joins == Joins::Yes && isSpicy && background) function(*background);
}

void InGameZorbelAnimationController::SetTrigger(const std::string& name, Joins joins) {
    Tell(joins, [&](Animator& each) { each.SetTrigger(name); });
}

void InGameZorbelAnimationController::ResetTrigger(const std::string& name, Joins joins) {
    Tell(joins, [&](Animator& each) { each.ResetTrigger(name); });
}

void InGameZorbelAnimationController::SetInteger(const std::string& name, int value, Joins joins) {
    Tell(joins, [&](Animator& each) { each.SetInteger(name, value); });
}

void InGameZorbelAnimationController::TriggerTutorialAnimationChange(const std::string& parameter) {
    Tell(Joins::No, [&](Animator& each) { each.SetBool(parameter, true); });
}

void InGameZorbelAnimationController::StopVoice() {
    // With no key noted, nothing has been spoken that could be stopped.
    if (auto states = Object().Get<ZorbelStates>(); states && !states->LastAudioKey.empty())
        Engine::Current().sounds.StopSound(states->LastAudioKey);
}

// ---- The beginning ----

void InGameZorbelAnimationController::Created() {
    QueuedAnimations::Created();
    if (censorBar) censorBar->SetActive(false);
}

void InGameZorbelAnimationController::Started() {
    MatchGameControllerProvider& provider = Refs().MatchGameControllerProvider;
    provider.OnMatchGameControllerChanged.Add(this, &InGameZorbelAnimationController::OnMatchGameControllerChanged);
    if (Ref<PopupManager> popups = CurrentScene().PopupManager) {
        popups->OnPopupLaunchedEvent.Add(this, &InGameZorbelAnimationController::OnPopupLaunched);
        popups->OnOverlayFinishHiding.Add(this, &InGameZorbelAnimationController::OnOverlayHidden);
    }
    // Without this helper there is no portrait to sort and no background to join in, and he plays
    // on alone.
    if (auto helper = Object().GetInParents<ZorbelInGameReferenceHelper>()) {
        portrait = helper->ZorbelPortraitCanvas;
        background = helper->BackgroundAnimator;
        if (auto darkness = helper->InGameBoostDarkenLayer) {
            darkness->OnShow.Add(this, &InGameZorbelAnimationController::OnDarkenLayerShown);
            darkness->OnHide.Add(this, &InGameZorbelAnimationController::OnDarkenLayerHidden);
        }
    }
    MoveZorbelPortraitBackwards();
    PlayDefaultAnimation();
    // Taken before anything moves him: Slide and ForgetLastLevel both measure from this height.
    restHeight = mascot->y;
    // Has to be known before a board is handled below, as the background is left out of every call
    // until this is true.
    isSpicy = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<SpicyZorbelSettingsModel>().UseSpicyZorbel;
    if (provider.Current()) {
        OnMatchGameControllerChanged(provider.Current());
        OnNewGrid();  // its board may be there already
    }
}

void InGameZorbelAnimationController::OnMatchGameControllerChanged(MatchGameController* controller) {
    match = controller;
    if (match) match->level.events.OnNewGridEvent.Add(this, &InGameZorbelAnimationController::OnNewGrid);
}

void InGameZorbelAnimationController::OnNewGrid() {
    if (!match) return;
    // Makes him the one whom the rest of the level finds; Destroyed takes this back.
    Refs().InGameZorbelAnimationController = this;
    ForgetLastLevel();
    ListenToLevel();
    ListenToScene();
    Ref<TransitionService> transitions = Project().TransitionService;
    // While a transition still covers the scene, "BoardLoaded" waits for its end, so that his
    // greeting is not missed.
    if (!transitions || !transitions->IsTransitioning()) return OnBoardLoaded();
    ListenOnce(transitions->TransitionCompleteEvent, this, &InGameZorbelAnimationController::OnBoardLoaded);
}

// The next level may begin in the same scene, where he may have left his window and still be sad, or nervous.
void InGameZorbelAnimationController::ForgetLastLevel() {
    // Has to come before the height is reset, or a slide that is still under way would move him
    // again in the next frame.
    StopAllRoutines();
    mascot->y = restHeight;
    isShowing = true;
    isLevelWon = wasMoveSuccessful = wasScoreAdded = wasLevelProcessed = hasValidMove = false;
    // A trigger that was set late in the last level and not yet used could otherwise set off a
    // reaction in this one.
    for (const char* trigger : {"Move Resolved", "Level Complete", "5 Moves Added", "StarGained", "QuitOptionOpen",
                                "QuitOptionClosed", "Tutorial Started", "Tutorial Ended", "Play Antic", "Level failed"})
        ResetTrigger(trigger, Joins::Yes);
    SetInteger("Nervous Trigger Move", 0, Joins::Yes);
}

void InGameZorbelAnimationController::ListenToLevel() {
    using Self = InGameZorbelAnimationController;
    LevelEvents& events = match->level.events;
    ListenOnce(events.OnPlayerSuccessfulMove, this, &Self::OnSuccessfulMove);
    ListenOnce(events.onScoreAdded, this, &Self::OnScoreAdded);
    ListenOnce(events.OnLevelProcessed, this, &Self::OnLevelProcessed);
    ListenOnce(events.OnMatchEnded, this, &Self::OnMatchEnded);
    ListenOnce(events.OnLevelWonEvent, this, &Self::OnLevelWon);
    ListenOnce(events.OnLevelCompleteEvent, this, &Self::OnLevelComplete);
}

void InGameZorbelAnimationController::ListenToScene() {
    using Self = InGameZorbelAnimationController;
    if (Ref<ITutorials> tutorials = LevelServices::Current().tutorials) {
        ListenOnce(tutorials->onPlayTutorial, this, &Self::OnPlayTutorial);
        ListenOnce(tutorials->onTutorialComplete, this, &Self::OnTutorialComplete);
    }
    if (Ref<Match3UIController> screen = Refs().Match3UIController)
        ListenOnce(screen->GetStarBarController().OnStarGained, this, &Self::OnStarGained);
    Ref<MatchGameSceneController> scene = Refs().MatchGameSceneController;
    if (!scene) return;
    ListenOnce(scene->BoardsPlayback().director.onPlaybackComplete, this, &Self::OnPlaybackComplete);
    ListenOnce(scene->OnQuitOptionLaunched, this, &Self::OnQuitOptionLaunched);
    ListenOnce(scene->OnQuitOptionClosed, this, &Self::OnQuitOptionClosed);
    ListenOnce(scene->OnQuitOptionConfirmed, this, &Self::PlayFailureReaction);
    ListenOnce(scene->OnMovesAdded, this, &Self::OnMovesAdded);
}

void InGameZorbelAnimationController::Destroyed() {
    // Another one may have taken the place by now, and must keep it.
    if (Refs().InGameZorbelAnimationController == Ref<IInGameZorbel>(this)) Refs().InGameZorbelAnimationController = {};
}

// ---- What happens in a level ----

void InGameZorbelAnimationController::OnSuccessfulMove() {
    // Only where moves are limited is the move reported later, as only there can he get nervous
    // about what is left.
    wasMoveSuccessful = match->level.lossCondition.Type == LossConditionType::MoveCount;
    lastMoveScore = 0;
}

void InGameZorbelAnimationController::OnScoreAdded(int /*before*/, int added) {
    wasScoreAdded = true;
    // One move can score several times: 300 and then 150 are reported as 450.
    lastMoveScore += added;
}

void InGameZorbelAnimationController::OnPlaybackComplete() {
    // Playback can also complete without a finished match before it; the flag lets each one
    // through just once.
    if (std::exchange(hasValidMove, false)) SetTrigger("Move Resolved", Joins::Yes);
}

void InGameZorbelAnimationController::OnMovesAdded(int moves) {
    SetTrigger("5 Moves Added", Joins::Yes);
    SetInteger("Nervous Trigger Move", moves, Joins::Yes);
}

void InGameZorbelAnimationController::OnQuitOptionClosed() {
    SetTrigger("QuitOptionClosed", Joins::Yes);
    // If the opening has not been reacted to yet, it must not be played after the closing.
    ResetTrigger("QuitOptionOpen", Joins::Yes);
}

// With nothing to choose from, the index is 0 and no number is drawn.
static int IndexBelow(int count, RandomNumberProvider& random) { return count > 0 ? random.Next(count) : 0; }

void InGameZorbelAnimationController::OnPlayTutorial() {
    RandomNumberProvider random;
    SetTrigger("Tutorial Started");
    // How many variants there are is read from the state machine itself, so data can add one
    // without a change here.
    SetInteger("TutorialIndex", IndexBelow(animator->GetInteger("Tutorial Animations"), random));
}

void InGameZorbelAnimationController::PlayFailureReaction() {
    SetTrigger("Level failed", Joins::Yes);
    RandomNumberProvider random;
    // At an angryChance of 100 a spicy Zorbel is angry at each failure, at 0 never. One who is not
    // spicy just fails.
    bool isAngry = random.Next(100) < angryChance && isSpicy;
    int count = animator->GetInteger(isAngry ? "Angry Animations" : "Failure Animations");
    SetInteger(isAngry ? "AngryIndex" : "FailureIndex", IndexBelow(count, random));
    // Also written when false, so that the anger of an earlier failure does not linger.
    Tell(Joins::No, [&](Animator& each) { each.SetBool("AngryFailBool", isAngry); });
}

// ---- Every frame ----

void InGameZorbelAnimationController::Update(float seconds) {
    // Without a match the flag is not even read, since the report needs the level's loss
    // condition.
    if (match && std::exchange(wasLevelProcessed, false)) TellOfMove();
    std::string state = animator->CurrentState();
    // In these two states he stays excited for as long as the board plays. The second condition
    // writes the end once: after 0.4 comes a 0, and then nothing more. Writing on every frame
    // would keep the quiet time at 0, and no antic would ever come.
    if (state == "Gameplay_ExBobbing_idle" || state == "Gameplay_neutral_>_thumbsup")
        if (float remaining = RemainingPlaybackTime();
            remaining > 0 || animator->GetFloat("Excited Loop Threshold") > 0)
            Tell(Joins::No, [&](Animator& each) { each.SetFloat("Excited Loop Threshold", remaining); });
    WaitForAntic(seconds);
}

void InGameZorbelAnimationController::TellOfMove() {
    if (std::exchange(wasMoveSuccessful, false)) {
        SetInteger("Nervous Trigger Move", match->level.lossCondition.MovesRemaining().value_or(0), Joins::Yes);
        // One left from the move before would be taken for this one, whose playback has yet to
        // complete.
        ResetTrigger("Move Resolved", Joins::Yes);
    }
    if (std::exchange(wasScoreAdded, false)) {
        SetInteger("Thumbs Up Points Threshold", lastMoveScore);
        SetInteger("Pumped Gesture Points Threshold", lastMoveScore, Joins::Yes);
    }
}

void InGameZorbelAnimationController::WaitForAntic(float seconds) {
    // Draws a wait, counts quiet seconds up to it, then plays an antic and draws anew in the next
    // frame. With a wait of 3 seconds, a trigger after 2.9 makes him wait the full 3 again.
    if (!anticWait) {
        anticWait = RandomNumberProvider().NextSingle(minTimeToPlayRandomAnitc, maxTimeToPlayRandomAnitc);
    } else if (quietTime < *anticWait) {
        quietTime += seconds;
    } else {
        SetTrigger("Play Antic");
        anticWait.reset();
    }
}

float InGameZorbelAnimationController::RemainingPlaybackTime() const {
    Ref<MatchGameSceneController> scene = Refs().MatchGameSceneController;
    return match && scene ? scene->BoardsPlayback().director.GetRemainingPlaybackTime() : 0;
}

// ---- In front of popups, or behind them ----

void InGameZorbelAnimationController::SortPortrait(int newOrder) {
    order = newOrder;
    // The order is remembered even while a layer darkens the screen, and is applied once the last
    // layer has gone. Until then the portrait has no order of its own.
    if (portrait) portrait->order = darkenLayers == 0 ? std::optional(order) : std::nullopt;
}

void InGameZorbelAnimationController::OnPopupLaunched() {
    const PopupManager& popups = *CurrentScene().PopupManager;
    Ref<AbstractPopupController> popup = popups.CurrentPopup();
    // Noted before the check below, so that this popup no longer moves him either. From here to
    // the next grid, only ShowZorbel decides his order.
    if (popup.As<LevelCompletePopup>()) isLevelWon = true;
    if (!popup || isLevelWon) return;
    if (popups.CurrentPopupQueueCount() > 0) return MoveZorbelPortraitBackwards();  // not onto the one that is covered
    // These tell of the loss, and would have his window in their corner.
    const bool isKeptClear = popup.As<PlayOnPopup>() || popup.As<LevelLostPopup>();
    if (!isKeptClear) MoveZorbelPortraitForwards();
}

void InGameZorbelAnimationController::OnOverlayHidden() {
    if (!isLevelWon) MoveZorbelPortraitBackwards();
}

// A chosen boost dims the whole interface, and he is part of it.
void InGameZorbelAnimationController::OnDarkenLayerShown() {
    // Layers are counted, as they may overlap: after two shows and one hide he is still dimmed.
    ++darkenLayers;
    SortPortrait(order);
}

void InGameZorbelAnimationController::OnDarkenLayerHidden() {
    darkenLayers = std::max(darkenLayers - 1, 0);
    SortPortrait(order);
}

// ---- Out of the window, and back ----

void InGameZorbelAnimationController::OnLevelComplete(bool isSkipped) {
    // He leaves once only; a second slide would start again from his resting height.
    if (!isSkipped && !match->level.IsTimeAttackMode() && isShowing) MakeZorbelDisappear();
}

void InGameZorbelAnimationController::MakeZorbelDisappear() {
    isShowing = false;
    StartRoutine(Slide(true));
}

void InGameZorbelAnimationController::ShowZorbel() {
    SortPortrait(orderAfterWin);
    // The order changes in any case, but he slides only if he had left.
    if (!std::exchange(isShowing, true)) StartRoutine(Slide(false));
}

// What is still shown on the board delays it.  The curve has to be half a second long: only then does he come back from
// where he went.
Routine InGameZorbelAnimationController::Slide(bool isOut) {
    // Without keys the length is 0, the loop is skipped and he stays where he is.
    const float length = disappearCurve.keys.empty() ? 0 : disappearCurve.keys.back().time;
    const float begin = RemainingPlaybackTime();
    const double start = MainLoop::Current().time;
    for (float passed = 0; passed < length; co_await NextFrame()) {
        // Clamped, so that the last round lands exactly on the end of the curve, however long the
        // frame was.
        passed = std::min(float(MainLoop::Current().time - start), length);
        float time = isOut ? passed : length - passed;
        // The last round counts even if the board plays for longer; he then jumps to the end. With
        // a curve that reaches -200 at 0.5 seconds, going out ends at -200 * 0.5 = -100, and
        // coming back starts at -200 * (1 - 0.5) = -100.
        if (time > begin || passed == length)
            mascot->y = restHeight + disappearCurve.At(time, 0) * (isOut ? time : 1 - time);
    }
}

void InGameZorbelAnimationController::Describe(Fields& fields) {
    QueuedAnimations::Describe(fields);
    fields("animator", animator).Required();
    fields("mascot", mascot).Required();
    fields("censorBar", censorBar);
    fields("disappearCurve", disappearCurve).Required();
    fields("minTimeToPlayRandomAnitc", minTimeToPlayRandomAnitc);
    fields("maxTimeToPlayRandomAnitc", maxTimeToPlayRandomAnitc);
    fields("angryChance", angryChance);
    fields("orderBehind", orderBehind).Required();
    fields("orderInFront", orderInFront).Required();
    fields("orderAfterWin", orderAfterWin).Required();
}
