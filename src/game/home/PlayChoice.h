#pragma once
#include "base/Base.h"

struct HomeServices;
struct LevelServices;

// What a press of the play button leads to.
ENUM(PlayChoice, Nothing, SideMapLevelPopup, ComingSoonPopup, MiniGamePopup, LevelPopup, Level);
PlayChoice ChooseWhatToPlay(const LevelServices& levels, const HomeServices& home);

bool AreMoreLevelsComing(const LevelServices& levels, const HomeServices& home);  // the player has won all there are
