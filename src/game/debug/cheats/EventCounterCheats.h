#pragma once

class DebugRows;

// What the running events collect, each with an editor.
enum class CounterEditors { OnlyRaise, RaiseAndLower };
void AddEventCounters(DebugRows& rows, CounterEditors editors);

void SyncProfileScores();  // has the server rank the player by the new counts

// Has the ranks of the clans' competition fetched, and opens them as a popup; each clan leads to its members.
void PrintLeaderboardInfo();
