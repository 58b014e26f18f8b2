/*
 * Works out how many seconds after its source a wave reaches each cell. CalculateStaggerTime takes
 * the waves in order, picks the settings for each by its position, and lets a Wave write into the
 * shared StaggerTimes by the rule that staggerType names. Most rules write through
 * SetStaggerTimeAtIndex, so a cell hit by several waves keeps its earliest time. The order of the
 * waves counts, because a ray type without rays builds on times that earlier waves have left.
 */
#include "StaggerDataInformation.h"

#include <numbers>

void StaggerInformation::Describe(Fields& fields) {
    fields("staggerType", staggerType);
    fields("stepTime", stepTime);
    fields("delay", delay);
    fields("startDelay", startDelay);
    fields("delayMultipliedNumAffectedTokens", delayMultipliedNumAffectedTokens);
    fields("delayPerPreviousStaggeredToken", delayPerPreviousStaggeredToken);
    fields("logMagnitude", logMagnitude);
    fields("logOffset", logOffset);
    fields("verticalManhattanDelay", verticalManhattanDelay);
    fields("horizontalManhattanDelay", horizontalManhattanDelay);
    fields("staggeredManhattanDelay", staggeredManhattanDelay);
    fields("cartesianDistanceSyncFurthest", cartesianDistanceSyncFurthest);
    fields("ignoreForSelfDamage", ignoreForSelfDamage);
}

void StaggerDataInformation::Describe(Fields& fields) {
    fields("StaggerInformationList", StaggerInformationList);
    fields("TransformStaggerInformationList", TransformStaggerInformationList);
}

static float Distance(GridIndex from, GridIndex to) { return std::hypot(float(to.x - from.x), float(to.y - from.y)); }

// The sign of the turn is dropped, so {1, 0} and {-1, 0} are both 90 degrees from {0, -1}; a
// caller that needs a full circle must tell the sides apart itself.
static float AngleBetween(CoordinateOffset a, CoordinateOffset b) {  // 0 to 180 degrees
    if (a == CoordinateOffset() || b == CoordinateOffset()) return 0;
    float cross = float(a.x * b.y - a.y * b.x), dot = float(a.x * b.x + a.y * b.y);
    return std::abs(std::atan2(cross, dot)) * 180 / std::numbers::pi_v<float>;
}

// Distance 0 gives 0 whatever the offset. With logOffset 1 and logMagnitude 0.1, distance 3 gives
// ln(4) * 0.1, about 0.14 seconds. The result is negative if offset and distance add up to less
// than 1.
float StaggerInformation::GetLogarithmicTiming(float distance, const StaggerInformation& information) {
    return distance > 0 ? std::log(information.logOffset + distance) * information.logMagnitude : 0;
}

float StaggerInformation::GetManhattanTiming(GridIndex source, GridIndex cell, const StaggerInformation& information,
                                             int numAffectedIndices, int numPreviousStaggeredTokens) {
    return float((cell - source).ManhattanDistance()) * information.stepTime + information.delay
           + information.delayMultipliedNumAffectedTokens * float(numAffectedIndices)
           + information.delayPerPreviousStaggeredToken * float(numPreviousStaggeredTokens);
}

// Waves beyond the end of the list start again at its beginning: with two entries, waves 0, 1 and
// 2 take entries 0, 1 and 0. An empty transform list falls back to the normal one, which must then
// have an entry.
const StaggerInformation& StaggerDataInformation::FindStaggerInformation(std::size_t wave,
                                                                         bool useTransformList) const {
    bool usesTransforms = useTransformList && !TransformStaggerInformationList.empty();
    auto& list = usesTransforms ? TransformStaggerInformationList : StaggerInformationList;
    if (list.empty()) throw DataError("a view has no StaggerInformationList");
    return list[wave % list.size()];
}

namespace {
// Holds only references, so it must not outlive the wave, settings and times it was made from.
struct Wave {
    const StaggerDataParameters& data;
    const StaggerInformation& info;
    StaggerTimes& times;

    float Crowd() const { return info.delayMultipliedNumAffectedTokens * float(data.damagedIndices.size()); }

    // The time of each cell, from how many cells were reached before it.
    template<class TimeOf> void Spread(TimeOf timeOf) {
        int previous = 0;
        // The count follows the order of damagedIndices, not the distance: with 0.05 for each
        // previous cell, the third in the list waits 0.1 longer.
        for (GridIndex cell : data.damagedIndices)
            times.SetStaggerTimeAtIndex(cell, timeOf(cell) + info.delayPerPreviousStaggeredToken * float(previous++));
    }

    void ByDistance() {
        auto timeOf = [&](GridIndex cell) {
            // The source cell skips only the delay; the start delay and the share for the size of
            // the wave apply to it too.
            return Distance(data.sourceGridIndex, cell) * info.stepTime + info.startDelay + Crowd()
                   + (cell == data.sourceGridIndex ? 0 : info.delay);
        };
        if (!info.cartesianDistanceSyncFurthest) return Spread(timeOf);
        // Needs a pass of its own, as the furthest time must be known before any cell is set.
        // Starting from 0 keeps the shared time from being negative, and the extra for previous
        // cells is not part of it.
        float furthest = 0;
        for (GridIndex cell : data.damagedIndices) furthest = std::max(furthest, timeOf(cell));
        for (GridIndex cell : data.damagedIndices) times.SetStaggerTimeAtIndex(cell, furthest);
    }

    void ByAngle() {
        Spread([&](GridIndex cell) {
            CoordinateOffset offset = cell - data.sourceGridIndex;
            float angle = AngleBetween(offset, {0, -1});
            // Splitting by the sign of x turns the 0 to 180 degrees into a full sweep. Offset {0,
            // 1} comes first with 180 steps, then {1, 0} with 270, {0, -1} with 360 and {-1, 0}
            // with 450.
            return (360 - (offset.x >= 0 ? angle : -angle)) * info.stepTime + info.delay + Crowd();
        });
    }

    void BySteps() {
        int previous = 0;
        for (GridIndex cell : data.damagedIndices) {
            float time = float((cell - data.sourceGridIndex).ManhattanDistance()) * info.stepTime + info.delay;
            // The source cell neither pays these extras nor counts as a previous cell, so the
            // first other cell in the list still has a count of 0.
            if (cell != data.sourceGridIndex) time += Crowd() + info.delayPerPreviousStaggeredToken * float(previous++);
            times.SetStaggerTimeAtIndex(cell, time + info.startDelay);
        }
    }

    void AsQueue() {
        // Sorts a copy, since the wave is constant. The stable sort keeps cells of equal distance
        // in their listed order, so their places in the queue do not vary. With stepTime 0.1 and
        // 0.05 for each previous cell, the third place waits 0.3 seconds plus the common delays.
        auto cells = data.damagedIndices;
        std::ranges::stable_sort(cells, {}, [&](GridIndex cell) { return Distance(data.sourceGridIndex, cell); });
        for (int i = 0; i < (int)cells.size(); ++i)
            times.SetStaggerTimeAtIndex(cells[i], (info.stepTime + info.delayPerPreviousStaggeredToken) * float(i)
                                                      + info.delay + Crowd());
    }

    void AlongRays() {
        for (const OrderedIndicesPair& ray : data.orderedIndices) {
            float delay =
                ray.direction == Direction::Right || ray.direction == Direction::Left ? info.horizontalManhattanDelay
                : ray.direction == Direction::Up || ray.direction == Direction::Down  ? info.verticalManhattanDelay
                                                                                      : 0;
            // Steps count from the first cell of the ray, not from the source, so that cell waits
            // only for the start delay and that of its direction. An empty ray never reaches
            // indices[0].
            for (GridIndex cell : ray.indices)
                times.SetStaggerTimeAtIndex(
                    cell, info.startDelay + delay + float((cell - ray.indices[0]).ManhattanDistance()) * info.stepTime);
        }
        if (!data.orderedIndices.empty()) return;
        float latest = 0;  // all of it follows what came before
        for (GridIndex cell : data.damagedIndices) latest = std::max(latest, times[cell].value_or(0));
        // Assigned directly, because SetStaggerTimeAtIndex would keep the earlier times. Cells
        // with 0.2, none and 0.5 all end at 0.5; if none has a time yet, all get 0.
        for (GridIndex cell : data.damagedIndices) times[cell] = latest;
    }

    void Calculate(const GridEntity& source) {
        auto logarithmic = [&](float distance) {
            return StaggerInformation::GetLogarithmicTiming(distance, info) + info.startDelay;
        };
        switch (info.staggerType) {
        case StaggerType::CartesianDistance: return ByDistance();
        case StaggerType::HalfRadial:
            return Spread([&](GridIndex cell) {
                return AngleBetween(cell - data.sourceGridIndex, {-1, 0}) * info.stepTime + info.delay + Crowd();
            });
        // Writes nothing: cells keep the time of an earlier wave, or have none.
        case StaggerType::Instant: return;
        case StaggerType::Logarithmic:
            for (GridIndex cell : data.damagedIndices)
                times.SetStaggerTimeAtIndex(cell, logarithmic(Distance(data.sourceGridIndex, cell)));
            return;
        case StaggerType::LogarithmicFirstThenManhattan:
            // The logarithmic part, from the origin of the source entity to the start of the wave,
            // is the same for all cells; only the steps from there differ. The count of previous
            // cells is passed as 0, so delayPerPreviousStaggeredToken has no effect here.
            for (GridIndex cell : data.damagedIndices)
                times.SetStaggerTimeAtIndex(
                    cell, logarithmic(Distance(source.Origin(), data.sourceGridIndex))
                              + StaggerInformation::GetManhattanTiming(data.sourceGridIndex, cell, info,
                                                                       (int)data.damagedIndices.size(), 0));
            return;
        case StaggerType::Manhattan: return BySteps();
        case StaggerType::Queue: return AsQueue();
        case StaggerType::Radial: return ByAngle();
        case StaggerType::XHorizontalThenStaggeredVertical:
        case StaggerType::XVerticalThenStaggeredHorizontal:
        case StaggerType::HorizontalAndVertical: return AlongRays();
        }
        throw DataError("a view has an unknown staggerType");
    }
};
}

void StaggerDataInformation::CalculateStaggerTime(StaggerTimes& times, std::span<const StaggerDataParameters> waves,
                                                  const GridEntity& source, bool useTransformStaggerInfo) const {
    for (std::size_t i = 0; i < waves.size(); ++i) {
        auto& info = FindStaggerInformation(i, useTransformStaggerInfo);
        auto& cells = waves[i].damagedIndices;
        // Written directly, so this 0 also replaces a time from an earlier wave.
        if (info.ignoreForSelfDamage && cells.size() == 1 && cells[0] == waves[i].sourceGridIndex)
            times[cells[0]] = 0;
        else
            Wave{waves[i], info, times}.Calculate(source);
    }
}
