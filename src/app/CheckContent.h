#pragma once

class Game;

// Runs the start-up, loads every screen, tries every level, draws every entity, and prints what is wrong.  True when
// nothing is.
bool CheckContent(Game& game);
