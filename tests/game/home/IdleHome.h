#pragma once
#include "game/Bot.h"
#include "game/framework/popups/PopupManager.h"
#include "game/home/HomeScreen.h"

// Waits until home has a play button that can be pressed.  What opens there by itself, such as an offer, is closed.
inline bool ComesToIdleHome(Bot& bot) {
    return bot.WaitFor([] {
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        if (auto popup = popups ? popups->CurrentPopup() : nullptr) popup->Escape();
        Ref<HomeScreen> home = HomeScreen::Current();
        return home && home->BootFlowCompleted() && home->PlayButton().Button().interactable;
    });
}
