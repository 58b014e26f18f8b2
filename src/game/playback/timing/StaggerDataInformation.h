#pragma once
// How a wave of damage spreads from its source: when it reaches each cell.
#include "game/board/resolution/ResolutionRecords.h"
#include "game/playback/templates/EntityViewTable.h"

ENUM(StaggerType, CartesianDistance, HalfRadial, Instant, Logarithmic, LogarithmicFirstThenManhattan, Manhattan, Queue,
     Radial, XHorizontalThenStaggeredVertical, XVerticalThenStaggeredHorizontal, HorizontalAndVertical);

// The delay of each cell in seconds; none where no wave arrives.
class StaggerTimes {
public:
    explicit StaggerTimes(const GridLayout& layout) : height(layout.Height), delays(layout.Width * layout.Height) {}
    std::optional<float>& operator[](GridIndex cell) { return delays[cell.x * height + cell.y]; }
    void SetStaggerTimeAtIndex(GridIndex cell, float time) {  // the earliest wave counts
        auto& delay = (*this)[cell];
        delay = std::min(delay.value_or(time), time);
    }

private:
    int height;
    std::vector<std::optional<float>> delays;
};

// One wave.
struct StaggerDataParameters {
    NumericID sourceEntityID;
    GridIndex sourceGridIndex;
    std::vector<GridIndex> damagedIndices;
    std::vector<OrderedIndicesPair> orderedIndices;  // rays from the source, nearest cells first
};

struct StaggerInformation {
    StaggerType staggerType{};
    float stepTime = 0;  // for each cell of distance, degree or place in the queue
    float delay = 0, startDelay = 0;
    float delayMultipliedNumAffectedTokens = 0;  // for each cell of the wave
    float delayPerPreviousStaggeredToken = 0;    // for each cell that it reached before
    float logMagnitude = 0, logOffset = 0;
    float verticalManhattanDelay = 0, horizontalManhattanDelay = 0, staggeredManhattanDelay = 0;
    bool cartesianDistanceSyncFurthest = false;  // all cells have the time of the furthest one
    bool ignoreForSelfDamage = false;            // a wave that hits only its source starts at once
    void Describe(Fields& fields);

    static float GetLogarithmicTiming(float distance, const StaggerInformation& information);
    static float GetManhattanTiming(GridIndex source, GridIndex cell, const StaggerInformation& information,
                                    int numAffectedIndices, int numPreviousStaggeredTokens);
};

struct StaggerDataInformation : BaseTokenPlaybackInformation {
    std::vector<StaggerInformation> StaggerInformationList;           // the waves take them in turn
    std::vector<StaggerInformation> TransformStaggerInformationList;  // of waves that transform, if there are some
    void Describe(Fields& fields) override;

    void CalculateStaggerTime(StaggerTimes& times, std::span<const StaggerDataParameters> waves,
                              const GridEntity& source, bool useTransformStaggerInfo) const;
    const StaggerInformation& FindStaggerInformation(std::size_t wave, bool useTransformList) const;
};
