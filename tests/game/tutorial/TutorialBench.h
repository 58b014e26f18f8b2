#pragma once
#include "game/RunningGame.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

// The running game, with a player who does only what the hand shows.
struct TutorialBench : RunningGame {
    TutorialController& tutorials = Made<TutorialController>();

    bool HandPoints() { return tutorials.Canvas().pointer->Target().has_value(); }
    // Until the tutorial has ended; the number of taps that it took.
    int FollowHand() {
        int taps = 0;
        EXPECT_TRUE(WaitFor([&] { return tutorials.IsAnyTutorialActive(); }));
        while (WaitFor([&] { return !tutorials.IsPlaying() || HandPoints(); }) && tutorials.IsPlaying() && taps < 20) {
            ExpectRoomForBubble();
            TouchAt(*tutorials.Canvas().pointer->Target());
            ++taps;
            Wait(0.1f);
        }
        EXPECT_FALSE(tutorials.IsPlaying()) << "after " << taps << " taps";
        return taps;
    }
    // It hides nothing that the lesson shows, and the mascot has his hat on.
    void ExpectRoomForBubble() {
        constexpr float heightOfMascot = 375, rimOfHole = 16;
        auto bubble = tutorials.Canvas().prompt->Object().GetInChildren<TutorialPromptDisplay>();
        if (!tutorials.Canvas().prompt->IsShown() || !bubble) return;
        const Rect place = bubble->Object().Bounds();
        EXPECT_LE(place.Max().y + heightOfMascot, game.engine.Root().Size().y) << tutorials.PlayingTutorial();
        for (const ScreenMask::Hole& hole : tutorials.Canvas().mask->Object().GetInChildren<ScreenMask>()->holes)
            EXPECT_LE(place.Intersection(hole.where.Grown(-rimOfHole)).Area(), 0) << tutorials.PlayingTutorial();
    }
    // Nothing of a tutorial is on the screen or in the way.
    bool IsScreenFree() {
        TutorialCanvas& canvas = tutorials.Canvas();
        return !canvas.mask->IsBlocking() && !canvas.pointer->PointerDisplaying() && !canvas.prompt->IsShown();
    }
};
