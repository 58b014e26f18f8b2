#include "RegisterPlayback.h"

#include "BoardTray.h"
#include "GridInputListener.h"

void RegisterPlayback(Types& types) {
    types.Add<GridInputListener>("Vantrel.Playback.GridInputListener");
    types.Add<StillPicture>("Vantrel.Playback.StillPicture");
}
