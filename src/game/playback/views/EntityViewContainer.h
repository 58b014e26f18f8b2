/*
 * Puts the main picture of another entity's view into one part of this view, the one named in the
 * settings; the part follows the other view only as often as UpdateContainedEntity is called.
 */
#pragma once
// Shows what it holds.
#include "game/playback/grid/GridEntityView.h"

class EntityViewContainer : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<EntityViewContainer> {
        std::string itemContainer = "content";  // a part of the view
        void Describe(Fields& fields) override { fields("itemContainer", itemContainer); }
    };
    EntityViewContainer(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void UpdateContainedEntity(const GridEntityView& contained) {
        view.SetPicture(settings.itemContainer, contained.MainPicture());
    }

private:
    const Settings& settings;
};
