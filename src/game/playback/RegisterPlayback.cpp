#include "RegisterPlayback.h"

#include "BoardTray.h"
#include "GridInputListener.h"
#include "ScreenShakeController.h"
#include "game/playback/views/EventObjectiveGridView.h"

void RegisterPlayback(Types& types) {
    types.Add<EventInGameCollectibleView>("Vantrel.EventInGameCollectibleView");
    types.Add<GridInputListener>("Vantrel.Playback.GridInputListener");
    types.Add<ScreenShakeController>("Vantrel.Playback.ScreenShakeController");
    types.Add<StillPicture>("Vantrel.Playback.StillPicture");
}
