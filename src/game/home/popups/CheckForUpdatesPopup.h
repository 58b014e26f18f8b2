#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Tells a player who has won every level that more are coming, and leads to the game's page in the store.
class CheckForUpdatesPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CheckForUpdatesPopup";

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void DownloadButtonPressed();
};
