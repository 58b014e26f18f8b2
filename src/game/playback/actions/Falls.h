#pragma once
#include "PlayedClip.h"
#include "game/playback/timing/PlaybackBuilder.h"

// A fall under gravity that ends at a highest speed.
struct FallMotion {
    float distance, initialVelocity, acceleration, maxVelocity;
    float timeToMaxVelocity, duration;

    FallMotion(const PlaybackSettings& settings, float distance, float initialVelocity);
    float FractionAt(float elapsed) const;  // of the distance
    float VelocityAtEnd() const { return std::min(maxVelocity, initialVelocity + acceleration * duration); }
};

// Plays the clips of a falling view: one for each cell that it crosses, in their order, then the idle one.
class FallAnimationController {
public:
    FallAnimationController(const PlaybackSettings& settings, PlaybackBuilder::FallingInfo before, float distance);
    void Start(GridEntityView& view);
    void Update(GridEntityView& view, float elapsed);

private:
    const ViewClip* ClipNow(const TokenAnimFallingInfo& info) const;
    void AddSegment();

    const PlaybackSettings& settings;
    std::size_t animationIndex;
    float fallingDistance, velocity, segmentTime = 0, segmentEnd = 0;
    int cellsCrossed = 0;
};

// Carries a view down to its new cells.
class FallWithGravity : public IGridViewAction {
public:
    FallWithGravity(StagePlayback& stage, const EntityMovementData& movement, PlaybackBuilder::FallingInfo before,
                    float previousFallingEndTime);

    const FallMotion motion;
    const bool isFirstFall;                                       // it was at rest before
    float VelocityAhead(const MappedTimeModel& timeModel) const;  // of the one that it sets off with, if any
    void CalculateViewTimings(const MappedTimeModel& timeModel) override;
    void ApplyViewTimings(MappedTimeModel& timeModel) override;
    void Start() override;
    void Update(float elapsed) override;
    void Finish() override { Place(endPosition, {}); }
    std::string ToString() const override;

private:
    const MappedTimeModel::TimeWindow* FallAhead(const MappedTimeModel& timeModel) const;
    void Place(Vec2 position, GridEntityView::Heights hidden);
    GridView& gridView;
    const GridEntityModel& model;
    GridIndexList destinations;
    FallAnimationController clips;
    Ref<GridEntityView> view;
    Vec2 startPosition, endPosition;
    GridEntityView::Heights gap;  // that it falls past
    float previousFallingEndTime;
};

// The squash when it has arrived.  It holds nothing up.
class MovementLanding : public IGridViewAction {
public:
    MovementLanding(StagePlayback& stage, const GridEntity& entity, CoordinateOffset offset);
    void CalculateViewTimings(const MappedTimeModel& timeModel) override;
    void Start() override;
    void Finish() override;
    std::string ToString() const override;

private:
    GridView& gridView;
    CoordinateOffset offset;
    PlayedClip landing;
};

// After the last fall of an entity: it squashes, and what it did before moves up to that, so that it never hangs still.
void AddLanding(StagePlayback& stage, int syncKey, const GridEntity& entity, CoordinateOffset offset);
