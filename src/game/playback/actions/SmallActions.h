#pragma once
#include "PlayedClip.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"

// Changes the look of its entity at once, when what is under way in its cells is over: whatever its sync key says.
class InstantChange : public IGridViewAction {
public:
    using IGridViewAction::IGridViewAction;
    void CalculateViewTimings(const MappedTimeModel& timeModel) override;
    void ApplyViewTimings(MappedTimeModel& timeModel) override;
};

// A tap that leads to nothing: the token shakes its head.
class FailedMove : public IGridViewAction {
public:
    FailedMove(GridView& gridView, const GridEntity& entity);
    void Start() override { shake.Start(gridView.GetGridEntityView(Entity)); }
    void Finish() override { shake.Finish(); }

private:
    GridView& gridView;
    PlayedClip shake;
};

// Points on their way to the star bar.
class StarBarAction : public IGridViewAction {
public:
    StarBarAction(StagePlayback& stage, float startTime, int scoreToAdd);
    void Start() override { match3UI.onScoreIncrease(scoreToAdd); }
    std::string ToString() const override { return fmt::format("Points: +{}", scoreToAdd); }

private:
    Match3UI& match3UI;
    int scoreToAdd;
};

// A goal counts what was done for it.
class UpdateGameObjective : public IGridViewAction {
public:
    // startTime 0: when what was claimed goes.
    UpdateGameObjective(StagePlayback& stage, const ClaimedObjectiveData& claimed, float startTime = 0);
    void CalculateViewTimings(const MappedTimeModel& timeModel) override;
    void Start() override;

private:
    Match3UI& match3UI;
    const ClaimedObjectiveData claimed;
};
