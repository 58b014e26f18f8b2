/*
 * Steers the figure from two events, the end of an animation and the end of a loop's round, with a
 * state and a queue to decide what follows. A speech fills the queue and sets Dialogue; ending it
 * only raises shouldEndDialogueMode, and the ends of the next motions play what is left, return to
 * Idle and start the default loop. Antics use the same queue: Update counts down while idle and
 * queues one, and the end of the round plays it. PlayAnimation lowers the flag, so code that must
 * keep it has to save it first.
 */
#include "MainMenuZorbelAnimationController.h"

#include "game/framework/Refs.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/mascot/dialogue/DialogueProvider.h"

using enum MainMenuZorbelAnimationState;

// His figure stands below, once its loader has made it.
void MainMenuZorbelAnimationController::Started() {
    zorbel = Object().GetInChildren<ZorbelAnimationController>();
    zorbel->OnAnimationComplete.Add(this, &MainMenuZorbelAnimationController::OnAnimationComplete);
    zorbel->OnAnimationLoopComplete.Add(this, &MainMenuZorbelAnimationController::OnAnimationLoopComplete);
    zorbel->OnSkeletonEventFired.Add(this, [this](const std::string& event) { OnSkeletonEventFired.Raise(event); });
    PlayDefaultAnimation();
}

// ---- One animation after another ----

void MainMenuZorbelAnimationController::PlayAnimation(const ZorbelAnimationInfo& animation) {
    shouldEndDialogueMode = false;
    zorbel->PlayAnimation(animation);
    if (maskController) maskController->UpdateMaskingAnimation(zorbel);
}

bool MainMenuZorbelAnimationController::IsPlayingDefaultAnimation() const {
    return zorbel->CurrentAnimationPlaying() == defaultAnimation;
}

bool MainMenuZorbelAnimationController::PlayNextInQueue() {
    while (shouldEndDialogueMode && !queue.empty() && queue.front().loop) queue.pop_front();
    if (queue.empty()) return false;
    const ZorbelAnimationInfo next = queue.front();
    queue.pop_front();
    const bool isEnding = shouldEndDialogueMode;
    PlayAnimation(next);
    shouldEndDialogueMode = isEnding;  // a gesture may have an end of its own
    return true;
}

void MainMenuZorbelAnimationController::OnAnimationComplete() {
    if (PlayNextInQueue()) return;
    if (std::exchange(shouldEndDialogueMode, false)) {
        // The state goes to Idle before the callback runs, because the callback may start a new
        // speech and set Dialogue, which would otherwise be overwritten.
        if (std::exchange(state, Idle) == DialogueSmoothTransitionRequested) RunSmoothTransition();
        if (state == Dialogue) return;  // the next speech has begun
    }
    if (state == IdleAntic) state = Idle;
    PlayDefaultAnimation();
}

void MainMenuZorbelAnimationController::OnAnimationLoopComplete() {
    if (shouldEndDialogueMode) OnAnimationComplete();
    switch (state) {
    case Idle:
    case Dialogue: return PlayVariant();
    case DialogueSmoothTransitionRequested: state = Idle; return RunSmoothTransition();
    case IdleAnticQueued: state = IdleAntic; return OnAnimationComplete();
    case IdleAntic: break;
    }
}

// A blink, say.
void MainMenuZorbelAnimationController::PlayVariant() {
    // While idle a variant may follow each round; in a speech the random wait must have run out
    // first.
    if ((state == Dialogue && timeUntilVariant > 0) || !zorbel->IsPlayingLoopedAnimation()) return;
    auto found = variants.find(zorbel->CurrentAnimationPlaying());
    if (found == variants.end() || found->second.empty()) return;
    PlayAnimation({ListUtils::RandomElement(found->second, random), /*loop=*/false, /*blend=*/false, 0});
}

// ---- Speeches ----

void MainMenuZorbelAnimationController::PlayDialogueAnimations(const std::string& introAnim,
                                                               const std::string& loopAnim) {
    if (introAnim.empty() && loopAnim.empty()) return;
    const DialogueModel& model = Project().DialogueProvider->Model;
    queue.clear();
    auto intro = model.IntroAnimationMappings().find(introAnim);
    const bool hasIntro = intro != model.IntroAnimationMappings().end();
    if (hasIntro) std::ranges::copy(intro->second.AnimationInfoList, std::back_inserter(queue));
    if (!loopAnim.empty()) timeUntilVariant = random.NextSingle(minTimeBetweenBlinks, maxTimeBetweenBlinks);
    // An intro of a, b and a loop of c, d queue up as a, b, d; without the intro it is c, d.
    auto loop = model.LoopAnimationMappings().find(loopAnim);
    const bool hasLoop = loop != model.LoopAnimationMappings().end();
    // The loop's own way in is for a speech without an intro.
    if (hasLoop)
        std::ranges::copy(loop->second.AnimationInfoList | std::views::drop(hasIntro), std::back_inserter(queue));
    if (!hasIntro && !hasLoop) return;
    state = Dialogue;
    shouldEndDialogueMode = false;
    PlayNextInQueue();
}

void MainMenuZorbelAnimationController::EndDialogueAnimations() {
    // Nothing is left to wind down when the default loop runs with an empty queue, or when nothing
    // runs at all; otherwise the flag waits for the end of the present motion.
    const bool isAtRest = (queue.empty() && IsPlayingDefaultAnimation()) || !zorbel->IsPlayingAnimation();
    shouldEndDialogueMode = !isAtRest;
    if (isAtRest) state = Idle;
}

bool MainMenuZorbelAnimationController::RequestDialogueSmoothTransitionFrame(std::function<void()> callback) {
    // Accepted while idle, or while a speech is ending with nothing more queued, since then the
    // next end of a motion is free for the callback.
    if (state != Idle && !(shouldEndDialogueMode && queue.empty())) return false;
    onSmoothTransitionFrame = std::move(callback);
    state = DialogueSmoothTransitionRequested;
    return true;
}

void MainMenuZorbelAnimationController::RunSmoothTransition() {
    // The member is emptied before the call, so a request made inside the callback is kept.
    if (auto callback = std::exchange(onSmoothTransitionFrame, nullptr)) callback();
}

// ---- Antics ----

void MainMenuZorbelAnimationController::OnHomeScreenBootFlowComplete() { StartRoutine(StartAntics()); }

Routine MainMenuZorbelAnimationController::StartAntics() {
    co_await Seconds(initialDelay);
    haveAnticsStarted = true;
    timeUntilAntic = idleAnticsData->PickRandomDelay();
}

void MainMenuZorbelAnimationController::Update(float seconds) {
    if (state == Dialogue) timeUntilVariant -= seconds;
    // The subtraction stands last, so the wait shrinks only while antics have begun, are not
    // paused and he is idle: with 3 seconds left, a speech of 10 still leaves 3.
    if (!haveAnticsStarted || areAnticsPaused || state != Idle || (timeUntilAntic -= seconds) > 0) return;
    timeUntilAntic = idleAnticsData->PickRandomDelay();
    const std::string antic = idleAnticsData->PickNextAnimation();
    if (antic.empty()) return;
    QueueAnimation({antic, /*loop=*/false, /*blend=*/false, 0});
    state = IdleAnticQueued;
}

void MainMenuZorbelAnimationController::Describe(Fields& fields) {
    fields("maskController", maskController);
    fields("idleAnticsData", idleAnticsData).Required();
    fields("defaultAnimation", defaultAnimation).Required();
    fields("initialDelay", initialDelay);
    fields("minTimeBetweenBlinks", minTimeBetweenBlinks);
    fields("maxTimeBetweenBlinks", maxTimeBetweenBlinks);
    fields("variants", variants);
}
