#pragma once
// Items of live events on the cells where clearing earns them.  Several on one cell stand beside each other.
#include "engine/Widgets.h"
#include "game/board/GridIndex.h"

class EventInGameCollectibleView : public Component {
public:
    struct Parameters {
        ::GridIndex GridIndex;
        std::string Text, Sprite;
        int Priority = 0;  // greater ones come first
    };
    void Initialise(const Parameters& parameters);
    void Destroyed() override { destroyed.Raise(GridIndex, this); }
    void Describe(Fields& fields) override;

    Event<::GridIndex, EventInGameCollectibleView*> destroyed;
    ::GridIndex GridIndex;
    int Priority = 0;

private:
    Ref<Image> icon;
    Ref<Label> text;
};

class EventObjectiveGridView : public Tracked {
public:
    // Below the board's object.  Null: its screen could not be loaded.
    Ref<EventInGameCollectibleView>
    InstantiateEventInGameCollectibleView(const EventInGameCollectibleView::Parameters& parameters, SceneObject& board);

private:
    void OnDestroyed(GridIndex cell, EventInGameCollectibleView* view);
    void Arrange(GridIndex cell);
    std::map<GridIndex, std::vector<EventInGameCollectibleView*>> _collectibles;
};
