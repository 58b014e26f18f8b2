#pragma once
#include "game/playback/templates/MovementRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"

// Carries a view to its goal in the interface, above everything else, while its shadow crosses the board.
class ObjectiveFlight {
public:
    static constexpr int sortingOrder = 14;  // over the interface

    ObjectiveFlight(StagePlayback& stage, NumericID objective, const TokenAnimClaimFlyUpInfo& info);
    float Duration() const { return introLength + travelDuration; }
    float IntroLength() const { return introLength; }  // until it leaves its place

    void Start(Ref<GridEntityView> view, int playbackCounter);
    void Update(float elapsed);
    void Finish();  // it vanishes into the goal

    bool fliesAsGrid = false;  // at first together with others

private:
    void TakeOff();
    void FlyAsGrid(float part, Vec2 point);

    GridView& gridView;
    const PlaybackSettings& settings;
    Match3UI& match3UI;
    const NumericID objective;
    const TokenAnimClaimFlyUpInfo& info;
    float introLength, travelDuration;
    int playbackCounter = 0;
    Ref<GridEntityView> view, shadow;
    std::optional<BezierFlight> way, shadowWay;
    Vec2 start;
};
