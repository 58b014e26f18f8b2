#pragma once
// What is heard when an entity comes to another state: the first of the `states` that fits, else the one sound.
#include "ViewTransformationController.h"

class ViewTransformationControllerAudioTrigger : public EntityViewComponent {
public:
    struct StateSound {
        StateProperties properties;
        std::string audioEventName;
        void Describe(Fields& fields);
    };
    struct Settings : ViewComponentSettings<ViewTransformationControllerAudioTrigger> {
        std::string audioEventName;
        std::vector<StateSound> states;
        void Describe(Fields& fields) override;
    };
    ViewTransformationControllerAudioTrigger(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;

private:
    void OnViewTransformed(const GridEntityProperties& properties, bool immediate, float duration);
    const Settings& settings;
};
