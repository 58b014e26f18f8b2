#pragma once

class Engine;

// Loads every screen, tries every level, draws every entity, and prints what is wrong with them.  True: nothing is.
bool CheckContent(Engine& engine);
