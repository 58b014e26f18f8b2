/*
 * Drives a Bot through home and levels without a test naming each popup. RestAtHome and EndLevel
 * call DeclineCurrent every frame, so whatever opens is refused while they wait. EnterLevel
 * declines nothing and just waits for the level to settle. Time limits count the bot's game time,
 * except the patience with one popup, which counts the main loop's real time.
 */
#pragma once
#include "Bot.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/menu/HomeServices.h"

// Whoever only wants to play: he presses the cross of each popup, or whatever goes on.
class HastyPlayer {
public:
    explicit HastyPlayer(Bot& bot) : bot(bot) {}

    // Until nothing more comes there; false: it never ends.
    bool RestAtHome(const std::function<void()>& eachFrame) {
        const float latest = bot.time + 300;
        // Eight quiet seconds in a row are needed: a popup, another scene, a transition or a busy
        // attention queue starts the count again.
        for (float quietSince = bot.time; bot.time < quietSince + 8; bot.Step()) {
            if (bot.time > latest) return false;
            eachFrame();
            const bool isThere = Is("MainMenuScene") && !Project().TransitionService->IsTransitioning();
            if (DeclineCurrent() || !isThere || !HomeServices::Current().attention.IsFree()) quietSince = bot.time;
        }
        return true;
    }
    bool EnterLevel() {
        LevelServices::Current().levels.SetLevelIndex(Project().Player->LevelToPlay());
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
        return bot.WaitFor([&] { return bot.IsSettled(); });
    }
    bool EndLevel(LevelOutcome outcome) {  // and go home
        outcome == LevelOutcome::Won ? LevelCheats::Win() : LevelCheats::Lose();
        auto isHome = [&] {
            DeclineCurrent();
            return Is("MainMenuScene");
        };
        return bot.WaitFor(isHome, 60);
    }

private:
    static bool Is(const char* scene) { return Engine::Current().scenes.ActiveName() == scene; }

    // What has neither is taken away after a while.
    bool DeclineCurrent() {
        Ref<PopupManager> manager = CurrentScene().PopupManager;
        Ref<AbstractPopupController> popup = manager ? manager->CurrentPopup() : nullptr;
        // A popup still moving is left alone but reported as there, so the quiet time of
        // RestAtHome does not run on.
        if (!popup || !popup->IsAtRest()) return bool(popup);
        const double now = MainLoop::Current().realTime;
        // The 20 seconds begin when a different popup appears, not anew at each frame's attempt.
        if (std::exchange(declined, popup) != popup) declinedSince = now;
        Ref<SceneObject> refusal;
        for (const char* button : {"RejectBundleButton", "LeaveBingoButton"})
            if (!refusal) refusal = ObjectIdentifier::Find(button);
        refusal ? refusal->Get<Button>()->Press() : popup->Escape();
        if (popup && now > declinedSince + 20) popup->Close(/*instant=*/true);
        return true;
    }
    Bot& bot;
    Ref<AbstractPopupController> declined;
    double declinedSince = 0;
};
