#pragma once
// A large blocker that loses cells at one end.  It is drawn with that end to the right.
#include "game/playback/grid/GridEntityView.h"

class ShrinkingBlockerViewController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<ShrinkingBlockerViewController> {};
    ShrinkingBlockerViewController(GridEntityView& view, const Settings&) : EntityViewComponent(view) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override {
        view.isMirrored = model.GetProperty(Property::ShrinkDirection, entity) == Direction::Right;
    }
};
