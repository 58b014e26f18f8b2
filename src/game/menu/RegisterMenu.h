/*
 * Declares the one call that registers the menu's types.
 */
#pragma once

void RegisterMenu(Types& types);
