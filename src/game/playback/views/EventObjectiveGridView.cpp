/*
 * Creates the views of event items on the board and spreads those that share a cell. Each new view
 * is filled from its parameters, listed under its cell and then arranged with the others there.
 * The lists hold plain pointers, so the destroyed event has to take a view out before it is gone,
 * and a view's GridIndex must stay the one it was listed under.
 */
#include "EventObjectiveGridView.h"

#include "engine/Screen.h"
#include "game/playback/GridEntityView.h"

void EventInGameCollectibleView::Describe(Fields& fields) {
    fields("icon", icon).Required();
    fields("text", text).Required();
}

void EventInGameCollectibleView::Initialise(const Parameters& parameters) {
    GridIndex = parameters.GridIndex;
    Priority = parameters.Priority;
    icon->picture = parameters.Sprite;
    text->text = parameters.Text;
}

Ref<EventInGameCollectibleView>
EventObjectiveGridView::InstantiateEventInGameCollectibleView(const EventInGameCollectibleView::Parameters& parameters,
                                                              SceneObject& board) {
    auto view = LoadScreen<EventInGameCollectibleView>("Prefabs/UI/InGameCollectionVFX/Event_InGame_Collected", &board);
    if (!view) return nullptr;
    view->Initialise(parameters);
    // The prefab is laid out in pixels, the board in cells.
    view->Object().scale = 1 / GridEntityView::cellPixels;
    view->destroyed.Add(this, &EventObjectiveGridView::OnDestroyed);
    _collectibles[view->GridIndex].push_back(view.Get());
    Arrange(view->GridIndex);
    return view;
}

void EventObjectiveGridView::OnDestroyed(GridIndex cell, EventInGameCollectibleView* view) {
    EraseFirst(_collectibles[cell], view);
}

void EventObjectiveGridView::Arrange(GridIndex cell) {
    static const std::vector<Vec2> offsets[] = {{{0, 0}},
                                                {{-0.5f, 0}, {0.5f, 0}},
                                                {{-0.5f, 0.5f}, {0.5f, -0.5f}, {0, 0.5f}},
                                                {{-0.5f, 0.5f}, {0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}}};
    auto& views = _collectibles[cell];
    std::ranges::stable_sort(views, std::greater(), &EventInGameCollectibleView::Priority);
    // The caller has just added a view, so there is at least one and the index can't fall below
    // zero.
    auto& places = offsets[std::min<std::size_t>(views.size(), 4) - 1];
    for (std::size_t i = 0; i < views.size(); ++i) {
        // From the fifth on they lie in the middle of the cell.
        Vec2 offset = i < places.size() ? places[i] : Vec2();
        views[i]->Object().x = float(cell.x) + offset.x, views[i]->Object().y = float(cell.y) + offset.y;
    }
}
