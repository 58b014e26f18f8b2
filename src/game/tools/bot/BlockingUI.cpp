/*
 * Clears the screen one obstacle at a time, so the caller repeats the call until it returns true.
 * A popup comes first; only when there is none does a running tutorial get ended. Before a popup
 * that ends an attempt is closed, the bot is told, so that it can finish its own count of the
 * level.
 */
#include "BlockingUI.h"

#include "AutobotController.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/level/popups/LevelCompletePopup.h"
#include "game/level/popups/LevelLostPopup.h"
#include "game/level/popups/OutOfMovesPopupView.h"
#include "game/level/popups/TimeAttackLosePopup.h"
#include "game/progression/recipechallenge/RecipeEventWinPopup.h"
#include "game/tutorial/TutorialController.h"

static bool EndsAnAttempt(Ref<AbstractPopupController> popup) {
    return popup.As<LevelCompletePopup>() || popup.As<OutOfMovesPopupView>() || popup.As<TimeAttackLosePopup>()
           || popup.As<LevelLostPopup>();  // comes first where no extra moves are on offer
}

static bool TryDismissTutorial() {
    TutorialController& tutorials = *LevelServices::Current().tutorials.As<TutorialController>();
    if (!tutorials.IsAnyTutorialActive()) return false;
    tutorials.Reset();
    tutorials.DisableTutorials();  // or it would begin again
    return true;
}

bool TryBypassBlockingUI() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    Ref<AbstractPopupController> popup = popups ? popups->CurrentPopup() : nullptr;
    // Ending a tutorial counts as a removal, so this call still returns false and the next one
    // looks again.
    if (!popup) return !TryDismissTutorial();
    // A popup on its way out is left alone, or the bot would hear of the same ending twice.
    if (popup->IsClosing()) return false;
    if (Ref<AutobotController> bot = Project().autobotController; bot && EndsAnAttempt(popup))
        bot->Gameplay().OnGameplayFinished();
    if (popup.As<RewardHamperPopup>() || popup.As<RecipeEventWinPopup>())
        popup->Escape();  // a tap: they close themselves after the last, and would come again without their prize
    else
        popup->OnCloseButtonPressed();
    return false;
}
