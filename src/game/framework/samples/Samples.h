#pragma once

// The screens of data/Prefabs/Debug/Samples show what the framework has, without a game round them.  Their code is the
// shortest way to use each thing.
void RegisterSamples(Types& types);
