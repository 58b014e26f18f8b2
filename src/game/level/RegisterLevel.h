/*
 * Declares the call that registers the level's types and settings models.
 */
#pragma once

void RegisterLevel(Types& types);
