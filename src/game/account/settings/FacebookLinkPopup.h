#pragma once
#include "game/framework/Flow.h"
#include "game/framework/popups/AbstractPopupController.h"

class GlobalRemoteSettingsProvider;
class Player;

// Invites the player to the game's page in a social network.
class FacebookLinkPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/FacebookLinkPopup";
    // After certain levels, until the player has followed the link.  Null: not now.
    static Ref<AbstractPopupController> CreateIfDue(Player& player, const GlobalRemoteSettingsProvider& remoteSettings);

    void OnCloseButtonPressed() override;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnLikePressed();
};

struct FacebookLinkFlow : Flow {  // the home screen's step for it
    std::string GetFlowName() const override { return "FacebookLinkFlow"; }
    Routine Run() override;
};
