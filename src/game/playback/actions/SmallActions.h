#pragma once
#include "game/playback/PlaybackBuilder.h"
#include "game/playback/ViewRecords.h"

// A tap that leads to nothing: the token shakes its head.
class FailedMove : public IGridViewAction {
public:
    FailedMove(GridView& gridView, const GridEntity& entity);
    void Start() override;
    void Finish() override;

private:
    GridView& gridView;
    ClipRef clip;
};

// Points on their way to the star bar.
class StarBarAction : public IGridViewAction {
public:
    StarBarAction(StagePlayback& stage, float startTime, int scoreToAdd);
    void Start() override { match3UI.onScoreIncrease(scoreToAdd); }

private:
    Match3UI& match3UI;
    int scoreToAdd;
};
