// The win streak, and who else asks for it.
#include "EventControllerSteps.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/progression/winstreak/WinStreakPopup.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/tutorial/TutorialController.h"

// Makes the win streak's controller and lets the player facts, the tutorial and the mascot's
// dialogues ask it through small functions. These hold a reference and read the controller when
// they are called, so the answers follow its present state, and it must outlive those who ask.
STARTUP_STEP(AddWinStreakEventController) {
    auto& streak = AddEventController<WinStreakEventController>(startup);
    startup.Get<IPlayerFacts>().winStreak = [&streak] { return streak.GetState(); };
    TutorialQuestions& questions = startup.Get<TutorialController>().questions;
    questions.isWinStreakActive = [&streak] { return streak.IsActive(); };
    questions.popups["WinStreakPopup"] = &WinStreakPopup::Open;

    DialogueConditionsController& mascot = startup.Get<DialogueConditionsController>();
    // An inactive streak counts as tier 0, whatever its history still holds. The same goes for the
    // previous tier below.
    mascot.AddNumber("Current_Win_Streak_Tier",
                     [&streak] { return streak.IsActive() ? streak.GetStateHistory(false).current : 0; });
    mascot.AddNumber("Previous_Win_Streak_Tier",
                     [&streak] { return streak.IsActive() ? streak.GetStateHistory(false).lastSeen : 0; });
    mascot.AddValue("{{WinStreakUnlockLevel}}", [&streak] { return streak.UnlockLevel(); });
    mascot.AddValue("{{WinStreakVisibleLevel}}", [&streak] { return streak.VisibleLevel(); });
}
