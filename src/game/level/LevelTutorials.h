#pragma once
struct LevelSetup;

// What each level has to do with the tutorials, in the game and in the editor's test runs.
void LoadTutorialsOf(LevelSetup& setup);  // ends those before, and notes the cells that its own highlight
bool IsBoardBlockedByTutorial();
