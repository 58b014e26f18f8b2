#pragma once
// What lies on the ground and yet shows round the token that stands on it: a second view, on a layer of its own.
#include "game/playback/GridView.h"

class TokenOverlay : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<TokenOverlay> {
        std::string view;
        void Describe(Fields& fields) override { fields("view", view).Required(); }
    };
    TokenOverlay(GridEntityView& view, const Settings& settings) : EntityViewComponent(view), settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel&) override {
        auto* look = view.Board().FindLook(settings.view);
        if (!look) return;
        overlay = &view.Board().CreateView(*look, view.GetTokenLocalPosition());
        overlay->SetCells(entity.GridIndices);
    }
    void Enabled() override { Show(true); }
    void Disabled() override { Show(false); }
    void Destroyed() override {
        if (overlay) overlay->Object().Destroy();
    }

private:
    void Show(bool isVisible) {
        if (overlay) overlay->SetVisible(isVisible);
    }
    const Settings& settings;
    Ref<GridEntityView> overlay;
};
