#pragma once
#include "game/RunningGame.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

// The running game, with a finger, and a player who does only what the hand shows.
struct TutorialBench : RunningGame {
    TutorialController& tutorials = *Project().TutorialController;

    void Touch(Vec2 place) {  // on the canvas, which is as large as the screen here
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            game.engine.input.touches = {{0, phase, place}};
            Step();
            game.engine.input.touches.clear();
        }
    }
    bool HandPoints() { return tutorials.Canvas().pointer->Target().has_value(); }
    // Until the tutorial has ended; the number of taps that it took.
    int FollowHand() {
        int taps = 0;
        EXPECT_TRUE(WaitFor([&] { return tutorials.IsAnyTutorialActive(); }));
        while (WaitFor([&] { return !tutorials.IsPlaying() || HandPoints(); }) && tutorials.IsPlaying() && taps < 20) {
            Touch(*tutorials.Canvas().pointer->Target());
            ++taps;
            Wait(0.1f);
        }
        EXPECT_FALSE(tutorials.IsPlaying()) << "after " << taps << " taps";
        return taps;
    }
    // Nothing of a tutorial is on the screen or in the way.
    bool IsScreenFree() {
        TutorialCanvas& canvas = tutorials.Canvas();
        return !canvas.mask->IsBlocking() && !canvas.pointer->PointerDisplaying() && !canvas.prompt->IsShown();
    }
};
