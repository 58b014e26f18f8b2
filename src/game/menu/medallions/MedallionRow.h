#pragma once
#include "base/Base.h"

ENUM(HudColumnPosition, Left, Right, Middle);

// A row of the table of medallions.  The home page loads its screen on each visit; a medallion that has nothing to
// show switches its own object off, and the others close up.
struct MedallionRow {
    std::string screen;
    HudColumnPosition column = HudColumnPosition::Left;
    int priority = 0;  // lower ones stand higher; equal ones in the order of the table
};
