#include "game/debug/cheats/TestUtils.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Where the player stands in the first hour, and the way to each of its parts on the home screen.
class FirstHourDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLiveLabel([] {
            return fmt::format("{}, group {}",
                               LevelServices::Current().firstTimeUser.As<FTUEController>()->RefreshFTUEState(),
                               LevelServices::Current().tutorials.As<TutorialController>()->IsInGroupA() ? "A" : "B");
        });
        AddLiveLabel([] {
            const TutorialController& tutorials = *LevelServices::Current().tutorials.As<TutorialController>();
            if (!tutorials.IsPlaying()) return std::string("No tutorial is playing.");
            return fmt::format("{}, action {}", tutorials.PlayingTutorial(), tutorials.CurrentActionIndex());
        });
        AddJump("Greeting", 1);
        AddJump("Kitchen and cabinets", 3);
        AddButton("Worktop", [] {
            if (!Restart(4)) return;
            LevelServices::Current().firstTimeUser.As<FTUEController>()->SkipKitchenFTUE();
            TestUtils::ReturnHome();
        });
        AddButton("All is over", [] {
            LevelServices::Current().firstTimeUser.As<FTUEController>()->SkipFTUE();
            LevelServices::Current().tutorials.As<TutorialController>()->CompleteAllTutorials();
        });
    }
    void AddJump(const std::string& caption, int level) {
        AddButton(caption, [=] {
            if (Restart(level)) TestUtils::ReturnHome();
        });
    }
    static bool Restart(int level) {
        if (!TestUtils::SetLevelNumber(level)) return false;
        LevelServices::Current().firstTimeUser.As<FTUEController>()->Reset();
        LevelServices::Current().tutorials.As<TutorialController>()->ResetAllTutorials();
        return true;
    }
};
DEBUG_PAGE(FirstHourDebugPage);
