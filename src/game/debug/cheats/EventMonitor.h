#pragma once
#include "base/Base.h"

class DebugRows;

std::string TimeLeftUntil(DateTime time);  // "1.04:00:09"; zero once it has passed

void AddEventMonitor(DebugRows& rows);  // the timed events: their states, the calendar, and all that one event holds
