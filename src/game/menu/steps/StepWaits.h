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

// What the game wants to say by itself.  Waits until nothing keeps the player busy, makes the popup, and ends when that
// has closed.  The maker marks its news as told, so that they come again if the scene is left before; it returns null
// if there is nothing to say any more.
Routine Announce(std::function<Ref<AbstractPopupController>()> makePopup);
Routine UntilPlayerIsFree();  // and at home

// For what home pays by itself: after a login under way, another device may turn out to have it.  So ask again whether
// it is due.  Only the first seconds of a login are worth it, however many steps there are.
Routine UntilLoginHasEnded();

// What the player has tapped, or what a script has led to: opens at once, and ends when it has closed.
Routine OpenAndWait(Ref<AbstractPopupController> popup, bool launchInstantly = false);

// Calls `begin` with a callback, and ends when that has been called.
Routine UntilCalledBack(std::function<void(std::function<void()>)> begin);
