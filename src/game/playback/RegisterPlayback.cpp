/*
 * Registers the playback components under dotted names. These are strings of their own, so
 * renaming a class or moving it leaves the name it is registered under as it was.
 */
#include "RegisterPlayback.h"

#include "GridInputListener.h"
#include "game/playback/grid/EventObjectiveGridView.h"
#include "game/playback/grid/PreGameBoostRewardContainer.h"
#include "game/playback/grid/ScreenShakeController.h"

void RegisterPlayback(Types& types) {
    types.Add<EventInGameCollectibleView>("Vantrel.Playback.EventInGameCollectibleView");
    types.Add<GridInputListener>("Vantrel.Playback.GridInputListener");
    types.Add<PreGameBoostRewardContainer>("Vantrel.Playback.PreGameBoostRewardContainer");
    types.Add<ScreenShakeController>("Vantrel.Playback.ScreenShakeController");
}
