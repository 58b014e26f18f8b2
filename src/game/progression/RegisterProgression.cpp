#include "RegisterProgression.h"

#include "game/progression/winstreak/WinStreakPopup.h"
#include "game/progression/winstreak/WinStreakThermometer.h"

void RegisterProgression(Types& types) {
    types.Add<WinStreakBoostUI>("Vantrel.Progression.WinStreakBoostUI");
    types.Add<WinStreakButtonAddon>("Vantrel.Progression.WinStreakButtonAddon");
    types.Add<WinStreakPopup>("Vantrel.Progression.WinStreakPopup");
    types.Add<WinStreakThermometer>("Vantrel.Progression.WinStreakThermometer");
}
