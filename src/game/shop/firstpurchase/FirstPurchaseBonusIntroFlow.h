/*
 * Opens the popup that announces the first purchase bonus, if the controller says that one is due,
 * and ends without showing anything otherwise.
 */
#pragma once
#include "FirstPurchaseBonusPopups.h"
#include "FirstTimePurchaseController.h"
#include "engine/Screen.h"
#include "game/framework/Flow.h"
#include "game/menu/steps/StepWaits.h"

// Tells the player of the bonus for the first purchase.
class FirstPurchaseBonusIntroFlow : public Flow {
public:
    explicit FirstPurchaseBonusIntroFlow(FirstTimePurchaseController& bonus) : bonus(bonus) {}
    std::string GetFlowName() const override { return "FirstPurchaseBonusIntroFlow"; }
    Routine Run() override {
        if (!bonus.IsAnnouncementDue()) co_return;
        co_await Announce([this] {
            auto popup = LoadScreen<FirstPurchaseBonusStartPopup>(FirstPurchaseBonusStartPopup::PopupPath);
            popup->Setup(bonus, "Home screen");
            // Starts the cool-down before the next announcement and, at the first showing, the
            // time limit of the offer itself.
            bonus.MarkAnnounced();
            return popup;
        });
    }

private:
    FirstTimePurchaseController& bonus;
};
