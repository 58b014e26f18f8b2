/*
 * Declares the single call that registers the kitchen mode's types.
 */
#pragma once

void RegisterKitchenMode(Types& types);
