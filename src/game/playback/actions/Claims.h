#pragma once
#include "game/playback/timing/PlaybackBuilder.h"

// Whether the claim of a goal shows how the entity leaves: its removal then shows nothing.
bool IsShownByClaim(const StagePlayback& stage, const GridEntity& entity);
