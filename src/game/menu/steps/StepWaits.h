#pragma once
// What the home screen's steps wait for.  The wait for a flight or a popup also ends when that is missing or is taken
// away.
#include "game/framework/collection/CollectionManager.h"

class AbstractPopupController;

enum class Landing { First, Last };
Routine FlyUntil(Landing landing, CollectionInfo flight);  // uses the flight's first, or last, callback and OnEnded

// Does not wait, so that the player can soon go on.  The flight's callbacks may run after the step has ended, and must
// not use it.
void FlyMeanwhile(CollectionInfo flight);

Routine UntilAllHasLanded();  // what flies is above popups
Routine ShowUntilClosed(Ref<AbstractPopupController> popup);

// Calls `begin` with a callback, and ends when that has been called.
Routine UntilCalledBack(std::function<void(std::function<void()>)> begin);
