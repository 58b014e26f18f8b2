#pragma once
// A lid over one or more cells: a door that opens to one side, with the number that it still waits for and what that
// is. While it is closed, nothing under it is seen.
#include "game/playback/grid/GridEntityView.h"

class CoveringTileController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<CoveringTileController> {
        std::string handleSprite, hingeSprite;      // pictures, drawn for a door that is hinged at its left
        std::vector<ViewPart> objectiveVisualRoot;  // the sign in its middle,
        float largeSignScale = 1;                   // larger on doors of at least 2 x 2 cells
        std::string healthText = "health", objective = "objective";  // parts of the sign
        std::map<std::string, std::string>
            SubObjectiveViewPrefabs;  // pictures of what looks unlike its view's first one
        ClipRef countClip;            // when the number changes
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
    void AddSign();
    void ShowSubObjective(const std::string& tokenSubObjective);
    void UpdateForHingeDirection(Direction direction);
    void HideContent();
    void ShowContent();

    const Settings& settings;
    std::optional<int> shownHealth;
    std::vector<NumericID> content;  // all that reaches into its cells
    std::vector<Ref<GridEntityView>> hiddenContentViews;
};
