#pragma once
#include "base/Base.h"

// Active events take items and hear of levels; those from Announcement to Ending show a medallion.
ENUM(EventStateCategory, Loading, Announcement, Active, Ending, Terminated);
