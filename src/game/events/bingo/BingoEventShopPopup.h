#pragma once
#include "BingoEventPopup.h"
#include "game/events/popups/EventShopPopup.h"

// Sells tickets for a bingo.  Every way out of it leads back to the card.
class BingoEventShopPopup : public EventShopPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BingoEventShopPopup";
    void InitWithSpoofData() override { SetupSample<BingoEvent>(); }
    void OnCloseButtonPressed() override {
        if (TakesPresses() && !IsOver()) event->OpenPopup<BingoEventPopup>("BingoEvent_ShopPopup");
        EventShopPopup::OnCloseButtonPressed();
    }

private:
    void OnNoAdShown() override { OnCloseButtonPressed(); }
};
