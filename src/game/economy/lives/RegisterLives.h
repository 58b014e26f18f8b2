/*
 * Declares the one call that registers the types of the lives.
 */
#pragma once

void RegisterLives(Types& types);
