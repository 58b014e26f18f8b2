#pragma once
#include "game/playback/timing/PlaybackBuilder.h"

void AddShuffleMoves(StagePlayback& stage);  // all of the stage, together
void AddLeap(StagePlayback& stage, const Filed<EntityMovementData>& movement);
