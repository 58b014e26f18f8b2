/*
 * Declares the one call that registers the level popups' types.
 */
#pragma once

void RegisterLevelPopups(Types& types);
