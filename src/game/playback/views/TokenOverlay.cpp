/*
 * Makes a second view for the entity at the token's place and keeps it in step: it follows the
 * state changes of the first view, is shown and hidden with it, and is destroyed with it.
 */
#include "TokenOverlay.h"

#include "game/playback/grid/GridView.h"

void TokenOverlay::Setup(const GridEntity& entity, const GridEntityModel& model) {
    auto* look = view.Board().LookOf(settings.view);
    // Without a look there is no overlay, and no listener; the other methods test for that.
    if (!look) return;
    overlay = &view.Board().CreateView(*look, view.GetTokenLocalPosition());
    view.Board().SetUpView(*overlay, entity, model);
    if (auto states = Object().Get<ViewTransformationController>())
        states->OnViewTransformationRefreshed.Add(this, &TokenOverlay::OnViewTransformed);
}

void TokenOverlay::OnViewTransformed(const GridEntityProperties& properties, bool immediate, float) {
    // The overlay has entries of its own, so its state is sought among those instead of being
    // taken from the first view. No counter is passed on: the first view raises the event only for
    // refreshes it has not dropped as old.
    if (auto states = overlay ? overlay->Object().Get<ViewTransformationController>() : nullptr)
        states->RefreshState(states->GetDataForState(properties), properties, immediate);
}

void TokenOverlay::Show(bool isVisible) {
    if (overlay) overlay->SetVisible(isVisible);
}

void TokenOverlay::Destroyed() {
    if (overlay) overlay->Object().Destroy();
}
