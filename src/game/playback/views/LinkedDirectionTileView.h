#pragma once
// An entity along a row of cells, drawn piece by piece: which one depends on where the row comes from and goes to.
#include "game/playback/grid/GridEntityView.h"

struct DirectionalPairView {
    Direction from{}, to{};
    std::string picture;
    void Describe(Fields& fields);
};

class LinkedDirectionTileView : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<LinkedDirectionTileView> {
        std::vector<DirectionalPairView> capSegmentsBegin, capSegmentsEnd, capSegmentsSingle, midSegments;
        bool skipFirstIndex = false, skipLastIndex = false;  // other parts of the view show these
        float x = 0, y = 0;                                  // of each piece in its cell
        void Describe(Fields& fields) override;
    };
    LinkedDirectionTileView(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;
    void CalculateViewSegments(std::span<const GridIndex> cells, Direction begin, Direction end);  // anew

private:
    void AddSegment(const std::vector<DirectionalPairView>& segments, Direction from, Direction to,
                    CoordinateOffset place);
    const Settings& settings;
};
