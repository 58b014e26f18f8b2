#pragma once
// How much health an entity has left, as a number, and as a clip that runs from full health to none: a jar that fills,
// a roast that is sliced.  The clip moves on while the view shows its next state.
#include "ViewTransformationController.h"

class ViewVaryController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<ViewVaryController> {
        ClipRef healthIndicatorClip;
        std::string healthNumericIndicator, initialHealthNumericIndicator;  // parts of the view that show a number
        int healthNumericFrom = 0;                                          // less is seen without one
        std::vector<std::string> healthNumericAudioEvents;                  // by health
        void Describe(Fields& fields) override;
    };
    ViewVaryController(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;

    void OnCollectStarted(float duration);  // it flies to a goal: the clip runs to its end
    void Update(float seconds) override;

private:
    void OnViewTransformed(const GridEntityProperties& properties, bool immediate, float duration);
    void Show(int health);
    float SeekOf(int health) const;

    const Settings& settings;
    int lastShownHealth = 0;
    float maxHealth = 0;
    float seek = 0, target = 0, speed = 0;  // seconds of the clip
};
