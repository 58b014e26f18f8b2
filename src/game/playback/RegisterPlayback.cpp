#include "RegisterPlayback.h"

#include "EventObjectiveGridView.h"
#include "GridInputListener.h"
#include "PreGameBoostRewardContainer.h"
#include "ScreenShakeController.h"

void RegisterPlayback(Types& types) {
    types.Add<EventInGameCollectibleView>("Vantrel.Playback.EventInGameCollectibleView");
    types.Add<GridInputListener>("Vantrel.Playback.GridInputListener");
    types.Add<PreGameBoostRewardContainer>("Vantrel.Playback.PreGameBoostRewardContainer");
    types.Add<ScreenShakeController>("Vantrel.Playback.ScreenShakeController");
}
