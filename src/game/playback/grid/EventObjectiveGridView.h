#pragma once
#include "engine/Widgets.h"
#include "game/board/model/GridIndex.h"

// Pops up over a cell: a picture and how many.  Its own clip ends it.
class EventInGameCollectibleView : public Component {
public:
    struct Parameters {
        ::GridIndex GridIndex;
        std::string Text, Sprite;  // a picture
        int Priority = 0;          // the highest stands first where several meet
    };
    static constexpr const char* path = "Prefabs/UI/InGameCollectionVFX/Event_InGame_Collected";

    void Initialise(const Parameters& parameters);
    int Priority = 0;

    void Describe(Fields& fields) override;

private:
    Ref<Image> spriteRenderer;
    Ref<Label> text;
};

// What live events count on the board.  Several on one cell stand beside each other.
class EventObjectiveGridView : public Component {
public:
    void InstantiateEventInGameCollectibleView(const EventInGameCollectibleView::Parameters& parameters);

private:
    std::map<GridIndex, std::vector<Ref<EventInGameCollectibleView>>> collectibles;
};
