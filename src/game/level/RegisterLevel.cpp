#include "RegisterLevel.h"

#include "LevelSelectPopup.h"

void RegisterLevel(Types& types) { types.Add<LevelSelectPopup>("Vantrel.Level.LevelSelectPopup"); }
