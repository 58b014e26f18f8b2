#pragma once

class DebugRows;

void AddRecipeControls(DebugRows& rows);     // the dish that is served, and every recipe with its medals
void AddRecipeStarsEditor(DebugRows& rows);  // of the dish that the player cooks; nothing without one
