// The play-testing bot, which does nothing until a tester starts it.
#include "game/account/consent/TermsOfServicePopup.h"
#include "game/framework/popups/PopupManager.h"
#include "game/home/HomeScreen.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// Sets up the bot for testers and gives it slots through which it acts on the game: accepting the
// terms, skipping tutorials, resetting the win streak. The bot thus needs no knowledge of popups
// or controllers.
static void AcceptTermsOfService() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // Does nothing when there is no popup manager, or when the current popup is not the terms of
    // service.
    if (auto terms = popups ? popups->CurrentPopup().As<TermsOfServicePopup>() : nullptr) terms->OnAccept();
}

STARTUP_STEP(CreateAutobotController) {
    // Leaves before anything is loaded, so this step sets no bot for ordinary players and does not
    // touch the console, which is dereferenced below.
    if (!AreTestersToolsAllowed()) return;
    auto& settings = startup.LoadSettings<AutobotGameplaySettings>(AutobotGameplaySettings::file);
    auto& autobot = startup.Make<AutobotController>(settings, LevelServices::Current(), *startup.console);
    Project().autobotController = &autobot;
    // The tutorial and first-hour controllers are looked up when their slots are called. The win
    // streak controller and endOfContentBarrier are fetched now, so they must be ready before this
    // step.
    autobot.slots = {.acceptTermsOfService = AcceptTermsOfService,
                     .isHomeFlowBusy = [] { return HomeScreen::Current() && HomeScreen::Current()->IsFlowBusy(); },
                     .completeAllTutorials = [&startup] { startup.Get<TutorialController>().CompleteAllTutorials(); },
                     .skipFirstTimeUserFlow = [&startup] { startup.Get<FTUEController>().SkipFTUE(); },
                     .resetWinStreak = [&streak = startup.Get<WinStreakEventController>()] { streak.Reset(); },
                     .endOfContentBarrier = startup.Get<IPlayerFacts>().endOfContentBarrier};
}
