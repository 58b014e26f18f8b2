#pragma once
// A lid over one or more cells: a door that opens to one side, with the number that it still waits for and what that
// is. While it is closed, nothing under it is seen.
#include "game/playback/GridEntityView.h"

class CoveringTileController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<CoveringTileController> {
        std::string handleSprite;                                    // a picture, across from the hinge
        std::string healthText = "health", objective = "objective";  // parts of the view
        void Describe(Fields& fields) override;
    };
    CoveringTileController(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;
    void Started() override { HideContent(); }
    void Update(float seconds) override;
    void Destroyed() override { ShowContent(); }

    void RefreshVisual(const GridEntity& entity, int health);

private:
    void HideContent();
    void ShowContent();

    const Settings& settings;
    std::vector<Ref<GridEntityView>> m_hiddenContentViews;
};
