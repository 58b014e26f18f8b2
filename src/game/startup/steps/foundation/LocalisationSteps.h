#pragma once

class Startup;

// The one thing that comes before the start-up: the launcher and its error screen need texts.
void LoadTextsForLauncher(Startup& startup);
