#pragma once
#include "IdleAnticsData.h"
#include "game/mascot/figure/ZorbelMaskController.h"

ENUM(MainMenuZorbelAnimationState, Idle, Dialogue, IdleAntic, IdleAnticQueued, DialogueSmoothTransitionRequested);

// Keeps the mascot of the home screen moving: his idle loop with its variants, an antic now and then, and the gestures
// of his speeches.  Whatever he does begins when the motion before has come round, so he never jerks.
class MainMenuZorbelAnimationController : public Component {
public:
    // ---- Animations of other features ----
    void PlayAnimation(const ZorbelAnimationInfo& animation);  // at once; what is queued follows
    void PlayDefaultAnimation() { PlayAnimation({defaultAnimation, /*loop=*/true, /*blend=*/false, 0}); }
    void QueueAnimation(ZorbelAnimationInfo animation) { queue.push_back(std::move(animation)); }
    void ClearZorbelAnimationQueue() { queue.clear(); }
    bool IsPlayingDefaultAnimation() const;

    // ---- Speeches ----
    // The names are those of a dialogue's mappings.
    void PlayDialogueAnimations(const std::string& introAnim, const std::string& loopAnim);
    void EndDialogueAnimations();  // as soon as the present motion has ended
    // Called when the present motion has come round.  False: he is busy, and it never will be.
    bool RequestDialogueSmoothTransitionFrame(std::function<void()> onSmoothTransitionFrame);

    bool IsBusy() const { return state != MainMenuZorbelAnimationState::Idle; }
    void SetIdleAnticsPaused(bool arePaused) { areAnticsPaused = arePaused; }
    void OnHomeScreenBootFlowComplete();
    Event<std::string> OnSkeletonEventFired;

    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    bool PlayNextInQueue();
    void OnAnimationComplete();
    void OnAnimationLoopComplete();
    void PlayVariant();
    void RunSmoothTransition();
    Routine StartAntics();

    Ref<ZorbelAnimationController> zorbel;
    Ref<ZorbelMaskController> maskController;  // optional
    Ref<IdleAnticsData> idleAnticsData;
    std::string defaultAnimation;
    float initialDelay = 2;
    float minTimeBetweenBlinks = 0, maxTimeBetweenBlinks = 0;
    std::map<std::string, std::vector<std::string>> variants;  // that may follow a round of a loop, by its name

    MainMenuZorbelAnimationState state = MainMenuZorbelAnimationState::Idle;
    std::deque<ZorbelAnimationInfo> queue;
    std::function<void()> onSmoothTransitionFrame;
    RandomNumberProvider random;
    float timeUntilAntic = 0, timeUntilVariant = 0;
    bool shouldEndDialogueMode = false, haveAnticsStarted = false, areAnticsPaused = false;
};
