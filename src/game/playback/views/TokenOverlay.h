#pragma once
// What lies on the ground and yet shows round the token that stands on it: a second view of the entity, on a layer of
// its own.
#include "ViewTransformationController.h"

class TokenOverlay : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<TokenOverlay> {
        std::string view;
        void Describe(Fields& fields) override { fields("view", view).Required(); }
    };
    TokenOverlay(GridEntityView& view, const Settings& settings) : EntityViewComponent(view), settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;
    void Enabled() override { Show(true); }
    void Disabled() override { Show(false); }
    void Destroyed() override;

private:
    void Show(bool isVisible);
    void OnViewTransformed(const GridEntityProperties& properties, bool immediate, float);
    const Settings& settings;
    Ref<GridEntityView> overlay;
};
