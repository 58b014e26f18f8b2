/*
 * Ties the portrait's entrance clip to the position of the home page. While the page rests or is
 * dragged, FollowPage() freezes the clip and sets its time from the page's distance. AnimateIn()
 * and AnimateOut() play the clips at normal speed instead, and hold `follows` false so that the
 * two ways of driving the animator don't fight.
 */
#include "PlayerHud.h"

void PlayerHud::FollowPage() {
    if (!follows || isHeld || !profileRoundAnimator->IsActive()) return;
    const SceneObject& object = page.Object();
    const float distance = std::abs(object.x + object.Parent()->x);
    // 0 at the tolerance and 1 at the maximum distance. With the defaults 20 and 300, a distance
    // of 160 gives 140 / 280 = 0.5, so the clip stands at half its length.
    const float gone = (distance - topHudScrollTolerance) / (topHudScrollMaxDistance - topHudScrollTolerance);
    if (profileRoundAnimator->CurrentState() != profileRoundEnterAnim)
        profileRoundAnimator->Play(profileRoundEnterAnim);
    // The clip must not run on by itself, since its time is set anew on each call. AnimateIn() and
    // AnimateOut() have to put the speed back to 1.
    profileRoundAnimator->speed = 0;
    profileRoundAnimator->SetTime(std::clamp(1 - gone, 0.0f, 1.0f)
                                  * profileRoundAnimator->Find(profileRoundEnterAnim)->length);
}

void PlayerHud::AnimateIn() {
    isIn = true;
    follows = false;
    profileRoundAnimator->speed = 1;
    profileRoundAnimator->Play(profileRoundEnterAnim);
    // A timer left from an earlier entrance would turn `follows` on too early in this one.
    following.Stop();
    following = page.StartRoutine(LetFollowSoon());
}

Routine PlayerHud::LetFollowSoon() {
    co_await Seconds(0.2f);
    follows = true;
}

void PlayerHud::AnimateOut(float normalisedTime) {
    isIn = follows = false;
    // Otherwise a pending LetFollowSoon() would set `follows` again and FollowPage() would bring
    // the portrait back.
    following.Stop();
    profileRoundAnimator->speed = 1;
    profileRoundAnimator->PlayFrom(profileRoundExitAnim, normalisedTime);
}

void PlayerHud::Describe(Fields& fields) {
    fields("profileRoundAnimator", profileRoundAnimator).Required();
    fields("profileRoundEnterAnim", profileRoundEnterAnim);
    fields("profileRoundExitAnim", profileRoundExitAnim);
    fields("hudDelayAfterDialogue", hudDelayAfterDialogue);
    fields("topHudScrollMaxDistance", topHudScrollMaxDistance);
    fields("topHudScrollTolerance", topHudScrollTolerance);
}
