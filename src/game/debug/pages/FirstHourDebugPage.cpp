/*
 * Two live labels tell the state of the first hour and of the tutorials. The jumps all go through
 * Restart, which sets the level and wipes the progress of both controllers, and then return home.
 * The last button goes the other way and completes everything without touching the level.
 */
#include "game/debug/cheats/TestUtils.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

static TutorialController& Tutorials() { return *LevelServices::Current().tutorials.As<TutorialController>(); }
static FTUEController& FirstHour() { return *LevelServices::Current().firstTimeUser.As<FTUEController>(); }

// Where the player stands in the first hour, and the way to each of its parts on the home screen.
class FirstHourDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLiveLabel([] {
            return fmt::format("{}, group {}", FirstHour().RefreshFTUEState(), Tutorials().IsInGroupA() ? "A" : "B");
        });
        AddLiveLabel([] {
            const TutorialController& tutorials = Tutorials();
            if (!tutorials.IsPlaying()) return std::string("No tutorial is playing.");
            return fmt::format("{}, action {}", tutorials.PlayingTutorial(), tutorials.CurrentActionIndex());
        });
        AddJump("Greeting", 1);
        AddJump("Kitchen and cabinets", 3);
        // Starts like a jump to level 4, but then skips the kitchen part. That has to follow
        // Restart, whose reset would undo the skip.
        AddButton("Worktop", [] {
            if (!Restart(4)) return;
            FirstHour().SkipKitchenFTUE();
            TestUtils::ReturnHome();
        });
        AddButton("All is over", [] {
            FirstHour().SkipFTUE();
            Tutorials().CompleteAllTutorials();
        });
    }
    // Returns home only if the level could be set; otherwise the player stays where he is.
    void AddJump(const std::string& caption, int level) {
        AddButton(caption, [=] {
            if (Restart(level)) TestUtils::ReturnHome();
        });
    }
    // The level is set first, so that a refused level leaves the first hour and the tutorials as
    // they were.
    static bool Restart(int level) {
        if (!TestUtils::SetLevelNumber(level)) return false;
        FirstHour().Reset();
        Tutorials().ResetAllTutorials();
        return true;
    }
};
DEBUG_PAGE(FirstHourDebugPage);
