/*
 * Declares the function that registers the kitchen room's components.
 */
#pragma once

void RegisterKitchenRoom(Types& types);
