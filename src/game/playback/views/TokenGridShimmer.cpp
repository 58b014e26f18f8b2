/*
 * Plays the shimmer clip on a token each time the board's clock passes the next common start plus
 * a delay for the token's cell. After each play the next start is worked out from the clock again,
 * not from the last one.
 */
#include "TokenGridShimmer.h"

#include "game/playback/grid/GridView.h"

void TokenGridShimmer::Settings::Describe(Fields& fields) {
    fields("shimmerAnimation", shimmerAnimation);
    fields("offsetTime", offsetTime);
    fields("timeBetweenShimmers", timeBetweenShimmers);
}

// At the same times for all, whenever they have come.
void TokenGridShimmer::Schedule() {
    float gap = settings.timeBetweenShimmers + settings.shimmerAnimation.Length();
    // The next multiple of the gap after now: with 5 seconds between and a clip of 1, the gap is
    // 6, and at time 13 trunc(19 / 6) = 3 gives 18.
    nextShimmer = gap * std::trunc((view.Board().time + gap) / gap);
}

void TokenGridShimmer::Animate(float) {
    Vec2 place = view.GetTokenLocalPosition();
    // The delay grows to the right and with falling y: none at (0, 9), and 0.1 * (2 + 9 - 7) = 0.4
    // seconds at (2, 7).
    if (view.Board().time <= nextShimmer + settings.offsetTime * (place.x + 9 - place.y)) return;
    view.PlayAnimationClip(settings.shimmerAnimation);
    Schedule();
}
