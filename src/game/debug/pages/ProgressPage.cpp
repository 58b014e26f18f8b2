// Where the player stands in the game, and what he has stored.
#include "game/debug/cheats/EndOfContentCheats.h"
#include "game/debug/cheats/ProgressCheats.h"
#include "game/debug/cheats/RecipeCheats.h"
#include "game/debug/cheats/ShareSaveGame.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Takes the pointer by value, so the coroutine's frame keeps the string alive until ShareSaveGame
// answers, even if the page has let go of it. In a lambda with captures, these would end with the
// lambda and not with the coroutine.
static Task<> ShareAndShow(std::shared_ptr<std::string> result) { *result = co_await ShareSaveGame(); }

class ProgressPage : public DebugMenuPage {
    void OnPageOpened() override {
        // Without a player only this label is shown, and none of the editors below is built.
        if (!Project().Player) return void(AddLabel("There is no player yet."));
        AddLevelEditor(*this);
        AddRecipeStarsEditor(*this);
        AddButton("Skip Intro", TestUtils::SkipIntro);
        AddButton("Full Skip", TestUtils::FullSkip);
        AddButton("Reset all tutorials", TestUtils::ResetAllTutorials);
        AddSyncPlayerLevelButton(*this);
        auto shared = std::make_shared<std::string>();
        // Starts the task and does not wait for it. The label below reads the same string, which
        // is empty until the first answer.
        AddButton("Share Save File", [=] { (void)ShareAndShow(shared); });
        AddLiveLabel([=] { return *shared; });

        AddHeading("Season");
        AddSeasonButtons(*this);
        EndOfContentCheats::AddControls(*this);
        AddHeading("A new player");
        AddButton("Full player reset", [] { TestUtils::ResetSaveData(AfterWipe::Restart); })->MarkDangerous();
    }
};
DEBUG_PAGE(ProgressPage);

// Does not ask for a player first, unlike ProgressPage, so its button is there even when none is
// loaded.
class SaveDataDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLabel(
            "Removes all that the game has stored on this device, and ends it.  The next start is a new player's.");
        AddButton("Reset save data", [] { TestUtils::ResetSaveData(AfterWipe::Quit); })->MarkDangerous();
    }
};
DEBUG_PAGE(SaveDataDebugPage);
