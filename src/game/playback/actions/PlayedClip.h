#pragma once
#include "game/playback/grid/GridEntityView.h"

// A clip that an action plays for as long as it runs.  Where another action has begun it anew, it is that one's to end.
class PlayedClip {
public:
    ClipRef clip;

    void Start(Ref<GridEntityView> on) {
        view = std::move(on);
        if (view) playable = view->PlayAnimationClip(clip);
    }
    void Finish() {
        if (view) view->RemovePlayable(playable);
    }

private:
    Ref<GridEntityView> view;
    GridEntityView::Playable playable = 0;
};
