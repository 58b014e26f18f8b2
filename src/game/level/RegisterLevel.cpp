#include "RegisterLevel.h"

#include "LevelSelectPopup.h"
#include "MatchGameSceneController.h"

void RegisterLevel(Types& types) {
    types.Add<LevelSelectPopup>("Vantrel.Level.LevelSelectPopup");
    types.Add<MatchGameSceneController>("Vantrel.Level.MatchGameSceneController");
}
