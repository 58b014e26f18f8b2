#pragma once

// The states of a level that other code asks about; MatchGameStates.cpp has the whole table.
namespace MatchGameStates {
inline constexpr auto WaitForGameStart = "WaitForGameStart", WaitForPlayerInput = "WaitForPlayerInput",
                      LevelWon = "LevelWon", LevelLost = "LevelLost", LevelLostPlayOn = "LevelLostPlayOn";
}
