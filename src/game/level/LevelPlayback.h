#pragma once
#include "Match3UIController.h"
#include "game/playback/BoardPlayback.h"

// The playback of a board inside a level's interface.  In timed levels the progress bar decides which targets are met.
class LevelPlayback : public BoardPlayback {
public:
    LevelPlayback(const PlaybackContent& content, SceneObject& room, Match3UIController& match3UI)
        : BoardPlayback(content, room, match3UI),
          bar(match3UI.TimeAttackProgress()) {}

    bool IsTimeAttackTargetMet() const override { return bar.IsMet(); }
    bool IsBronzeTargetMet() const override { return bar.IsBronzeTargetMet(); }

private:
    const TimeAttackProgressBar& bar;
};
