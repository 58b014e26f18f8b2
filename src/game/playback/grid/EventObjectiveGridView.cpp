/*
 * Puts a picture with a text over a cell for something that was counted there. Each newcomer makes
 * the views still alive on that cell line up anew by priority.
 */
#include "EventObjectiveGridView.h"

#include "GridView.h"
#include "engine/Screen.h"

void EventInGameCollectibleView::Initialise(const Parameters& parameters) {
    Priority = parameters.Priority;
    if (spriteRenderer) {
        spriteRenderer->picture = parameters.Sprite;
        spriteRenderer->SetEnabled(!parameters.Sprite.empty());
    }
    if (text) text->text = parameters.Text;
}

void EventInGameCollectibleView::Describe(Fields& fields) {
    fields("spriteRenderer", spriteRenderer).Required();
    fields("text", text).Required();
}

void EventObjectiveGridView::InstantiateEventInGameCollectibleView(
    const EventInGameCollectibleView::Parameters& parameters) {
    // The row is chosen by how many views there are, in offsets of cells. Above four the last row
    // is used again from its start, so a fifth stands on the first.
    static const std::vector<Vec2> places[] = {{{0, 0}},
                                               {{-0.5f, 0}, {0.5f, 0}},
                                               {{-0.5f, 0.5f}, {0.5f, -0.5f}, {0, 0.5f}},
                                               {{-0.5f, 0.5f}, {0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}}};
    auto view = LoadScreen<EventInGameCollectibleView>(EventInGameCollectibleView::path, &Object());
    if (!view) return;
    view->Initialise(parameters);
    view->Object().scale = 1 / GridEntityView::cellPixels;

    auto& views = collectibles[parameters.GridIndex];
    // Views that have ended would otherwise still take up a place.
    std::erase_if(views, [](auto& each) { return !each; });
    views.push_back(view);
    // Stable, so that views of equal priority keep the order in which they came.
    std::ranges::stable_sort(views, std::greater(), [](auto& each) { return each->Priority; });
    auto& offsets = places[std::min(views.size(), std::size(places)) - 1];
    for (std::size_t i = 0; i < views.size(); ++i) {
        Vec2 place = GridView::PositionOf(parameters.GridIndex) + offsets[i % offsets.size()];
        views[i]->Object().x = place.x, views[i]->Object().y = place.y;
    }
}
