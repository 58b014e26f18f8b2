#pragma once
// Every entity of the library in each of its states, to look at and to find what is missing.
#include "game/playback/grid/GridView.h"

class GridEntityLibrary;

struct EntityState {
    std::string name;       // of its view
    std::string state;      // "Health=2"
    GridEntityData entity;  // as if it stood at 0, 0
};

std::vector<EntityState> AllEntityStates(const GridEntityLibrary& library, const EntityViewTable& views);
std::vector<std::string> EntitiesWithoutView(const GridEntityLibrary& library, const EntityViewTable& views);
