#pragma once
#include "base/Base.h"

// The kinds of pages in the main menu.
ENUM(TabIconType, Home, Store, LivesInbox, Leaderboards, Social, RecipeBook, Kitchen, Unknown);
