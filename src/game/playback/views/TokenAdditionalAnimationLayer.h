#pragma once
// A clip that plays beside all others, from the moment the view is made.
#include "game/playback/grid/GridEntityView.h"

struct TokenAdditionalAnimationLayer : BaseTokenPlaybackInformation {
    ClipRef backgroundPlaybackClip;
    void Describe(Fields& fields) override { fields("backgroundPlaybackClip", backgroundPlaybackClip).Required(); }
    void Attach(GridEntityView& view, const GridEntity&, const GridEntityModel&) const override {
        view.PlayIdleClip(backgroundPlaybackClip);
    }
};
