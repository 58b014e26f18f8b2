#pragma once
// What spreads over the board as one surface: all cells of a kind of entity, drawn by pieces half a cell wide, chosen
// by what is covered around each.  While a cell grows or breaks its entity's own view shows it.
#include "game/playback/grid/GridEntityView.h"

ENUM(SegmentType, Empty, EdgeRight, EdgeUp, EdgeLeft, EdgeDown, InnerCornerUpRight, InnerCornerUpLeft,
     InnerCornerDownLeft, InnerCornerDownRight, OuterCornerUpRight, OuterCornerUpLeft, OuterCornerDownLeft,
     OuterCornerDownRight, CornerUpRightToDownLeft, CornerUpLeftToDownRight, Fill);

struct EnumeratedSprite {
    SegmentType type{};
    std::string sprite;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("sprite", sprite);
    }
};

class LinkedSegmentView : public Component {
public:
    struct Settings : BaseTokenPlaybackInformation {
        std::vector<EnumeratedSprite> sprites;  // several of one type take turns
        void Describe(Fields& fields) override { fields("sprites", sprites); }
        void Attach(GridEntityView& view, const GridEntity& entity, const GridEntityModel& model) const override;
    };
    explicit LinkedSegmentView(const Settings& settings) : settings(settings) {}
    const Settings& settings;

    void CalculateViewSegments(std::span<const GridIndex> cells);
    void AddAndRecalculateIndex(GridIndex cell) { SetAndRecalculateIndex(cell, true); }
    void RemoveAndRecalculateIndex(GridIndex cell) { SetAndRecalculateIndex(cell, false); }
    SegmentType At(int halfX, int halfY) const;  // in halves of cells
    void Draw(Painter& painter, const Rect& rect) override;

private:
    struct Segment {
        ConnectionData connections;
        SegmentType segmentType{};
        std::shared_ptr<const Picture> picture;
    };
    void SetAndRecalculateIndex(GridIndex cell, bool isAdded);
    std::map<std::pair<int, int>, Segment> m_segmentViews;  // by their places, in halves of cells
};
