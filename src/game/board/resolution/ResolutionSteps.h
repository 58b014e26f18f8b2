#pragma once
// The steps that a move is made of.  Each works on the resolver's current stage.
#include "GridResolver.h"

// Runs OnTransform and OnRemove where they are due, then closes the stage if anything changed on the board.
void AdvanceStageIfChanged(GridResolver& resolver);

// Turns the waiting tap, if any, into the player's action and runs what was tapped.
void ApplyPlayerInput(GridResolver& resolver);

// One step of falling: all that can moves on, free spawners spawn, and what they fall on or through reacts.
void ApplyGravityAndSpawn(GridResolver& resolver);

// Runs the Activatable rule of all that is activated now.
void ActivateEntities(GridResolver& resolver);

// Some things go off one by one, the uppermost first and of equals the one furthest left.
bool AnySingleStageVolatileEntity(const GridResolver& resolver);
void ActivateSingleStageVolatileEntity(GridResolver& resolver);

// When the board has settled: what blockers do then, and what they do at the end of a move.
void SettleBoard(GridResolver& resolver);
void EndMatch(GridResolver& resolver);
void AutoSpread(GridResolver& resolver);  // each kind that spreads takes one cell, after an ordinary move

// Deals the tokens out anew so that there is a match; false when no way was found.
bool ShuffleBoard(GridResolver& resolver, EntityMovementCause cause);
