/*
 * Declares the single call that registers the components of the kitchen's sets.
 */
#pragma once

void RegisterKitchenSets(Types& types);
