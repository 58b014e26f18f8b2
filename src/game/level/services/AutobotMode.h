#pragma once
#include "base/Base.h"

// The play-testing bot.  To balance levels it plays one after another without leaving the scene.
ENUM(AutobotMode, Off, Playing, Balancing);
