#pragma once

// The screens in data/Prefabs/Debug/Samples demonstrate the framework without a running game.  Their code shows the
// shortest way to use each part.
void RegisterSamples(Types& types);
