#pragma once

// Samples of single components: how code feeds them, and what they look like.
void RegisterComponentSamples(Types& types);
