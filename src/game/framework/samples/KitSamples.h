#pragma once

// The screens data/Prefabs/Debug/Samples/Kit*.xml put the shared frames together. Their code shows how a screen fills
// them.
void RegisterKitSamples(Types& types);
