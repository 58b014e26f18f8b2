#pragma once
#include "game/match/LevelOutcome.h"

ENUM(WayOfPlaying, MainProgression, EndOfContent, SideMap, MiniGame);

// How a level has ended, for whoever looks back at it.
struct LastLevel {
    WayOfPlaying Way{};
    int Index = -1;          // in its own way: the side map counts its levels by itself
    LevelOutcome Outcome{};  // None while it is played
};
