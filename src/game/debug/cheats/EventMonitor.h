#pragma once

class DebugRows;

void AddEventMonitor(DebugRows& rows);  // the timed events: their states, the calendar, and all that one event holds
