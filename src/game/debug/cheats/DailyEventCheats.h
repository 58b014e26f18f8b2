/*
 * Declares the rows that show and change the daily event's progress.
 */
#pragma once

class DebugRows;

void AddDailyEventControls(DebugRows& rows);
