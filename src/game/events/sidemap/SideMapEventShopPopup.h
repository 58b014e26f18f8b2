#pragma once
#include "SideMapEvent.h"
#include "game/events/popups/EventShopPopup.h"

// Sells lives for the side map.
struct SideMapEventShopPopup : EventShopPopup {
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SideMapEventShopPopup";
    void InitWithSpoofData() override { SetupSample<SideMapEvent>(); }
};
