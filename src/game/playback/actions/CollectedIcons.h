#pragma once
#include "game/playback/grid/GridView.h"

// Puts an icon of the interface over the view that has earned it.
inline void PlaceIcon(const Ref<SceneObject>& icon, const GridEntityView& view) {
    if (icon) icon->SetPosition(view.Board().Object().ToScreen() * view.Middle());
}
