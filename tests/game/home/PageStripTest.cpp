/*
 * Drags a strip of pages by chosen distances and times, then checks which page it settles on,
 * where it stands under the finger and where it would glide. DragStrip crosses the dead zone
 * first, so the distances given count in full.
 */
#include "game/home/pager/PageStrip.h"

#include <gtest/gtest.h>

// Drags by that part of a page beyond the dead zone.
static void DragStrip(PageStrip& strip, float by, float seconds) {
    float deadZone = std::copysign(0.06f, by);
    strip.Touch(0.5f);
    strip.Drag(0.5f + deadZone, 0, {0, 4});
    strip.Drag(0.5f + deadZone + by, seconds, {0, 4});
}

TEST(PageStrip, TurnsThePageForAShortFlickOrALongDrag) {
    struct Case {
        int from;
        float by, seconds;
        int to;
    };
    // In 0.05 s the limit lies between 0.14 and 0.15 of a page, in 3 s between 0.45 and 0.55.
    // Pages 0 and 4 are the ends and hold.
    for (Case each : {Case{2, -0.15f, 0.05f, 3},
                      {2, 0.15f, 0.05f, 1},
                      {2, -0.14f, 0.05f, 2},
                      {2, -0.45f, 3, 2},
                      {2, -0.55f, 3, 3},
                      {0, 0.4f, 0.05f, 0},
                      {4, -0.4f, 0.05f, 4}}) {
        PageStrip strip;
        strip.position = float(each.from);
        DragStrip(strip, each.by, each.seconds);
        EXPECT_EQ(strip.Release(each.from, {0, 4}), each.to) << each.by << " in " << each.seconds << " s";
    }
}

TEST(PageStrip, FollowsTheFingerWithoutAJumpAndResistsBeyondItsEnds) {
    PageStrip strip;
    DragStrip(strip, -0.25f, 0.1f);
    EXPECT_NEAR(strip.position, 0.25f, 1e-5);
    strip.position = 0;
    DragStrip(strip, 0.25f, 0.1f);
    EXPECT_NEAR(strip.position * 1080, -50.35f, 0.1f);  // 270 pixels to the power of 0.7
}

TEST(PageStrip, GlidesOnInTheDirectionOfTheDrag) {
    PageStrip strip;
    strip.position = 2;
    // This leaves the strip near 2.02, so the target must lie beyond 2.12.
    DragStrip(strip, -0.02f, 0.1f);
    EXPECT_GT(strip.GlideTarget({1, 3}), strip.position + 0.1f);
}
