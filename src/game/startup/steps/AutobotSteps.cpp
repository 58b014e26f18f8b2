// The play-testing bot, which does nothing until a tester starts it.
#include "game/account/consent/TermsOfServicePopup.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/framework/popups/PopupManager.h"
#include "game/home/HomeScreen.h"
#include "game/progression/recipechallenge/RecipeEventWinPopup.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// These pay only who has tapped them open, and home brings them until then.  They take the back key as a tap, and close
// themselves after the last.
static bool TryPressPopup(AbstractPopupController& popup) {
    // A pointer cast gives null for a popup of another type. Such a popup is left untouched and
    // the answer is false, so the caller can tell that nothing was pressed.
    const bool hasPrize = dynamic_cast<RewardHamperPopup*>(&popup) || dynamic_cast<RecipeEventWinPopup*>(&popup);
    if (hasPrize) popup.Escape();
    return hasPrize;
}

// Tells whether there was a tutorial to clear away. With none active it returns early and leaves
// the tutorials enabled.
static bool TryDismissTutorial() {
    TutorialController& tutorials = *LevelServices::Current().tutorials.As<TutorialController>();
    if (!tutorials.IsAnyTutorialActive()) return false;
    tutorials.Reset();
    tutorials.DisableTutorials();  // or it would begin again
    return true;
}

static void AcceptTermsOfService() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // Nothing happens when the scene has no popup manager or when the popup on show is of another
    // type.
    if (auto terms = popups ? popups->CurrentPopup().As<TermsOfServicePopup>() : nullptr) terms->OnAccept();
}

STARTUP_STEP(CreateAutobotController) {
    // Without testers' tools no bot is made, and this step leaves the project's pointer to it as
    // it was.
    if (!AreTestersToolsAllowed()) return;
    auto& settings = startup.LoadSettings<AutobotGameplaySettings>(AutobotGameplaySettings::file);
    auto& autobot = startup.Make<AutobotController>(settings, LevelServices::Current(), *startup.console);
    Project().autobotController = &autobot;
    // The slots let the bot act on features through plain functions. Tutorials and the first-time
    // flow are looked up in startup at each call, so startup must live as long as the bot may use
    // them. The win streak and the end-of-content barrier are fetched while this step runs, so
    // their owners must have been made before it. Without a home screen the home flow counts as
    // not busy.
    autobot.slots = {.acceptTermsOfService = AcceptTermsOfService,
                     .isHomeFlowBusy = [] { return HomeScreen::Current() && HomeScreen::Current()->IsFlowBusy(); },
                     .tryPressPopup = TryPressPopup,
                     .tryDismissTutorial = TryDismissTutorial,
                     .completeAllTutorials = [&startup] { startup.Get<TutorialController>().CompleteAllTutorials(); },
                     .skipFirstTimeUserFlow = [&startup] { startup.Get<FTUEController>().SkipFTUE(); },
                     .resetWinStreak = [&streak = startup.Get<WinStreakEventController>()] { streak.Reset(); },
                     .endOfContentBarrier = startup.Get<IPlayerFacts>().endOfContentBarrier};
}
