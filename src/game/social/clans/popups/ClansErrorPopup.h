#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/social/clans/ClanFlow.h"

// Says that an operation of clans has failed or has no answer, or that the player has written too much in a short time.
class ClansErrorPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClansErrorPopup";

    void Setup(ClanErrorType error);
    void SetupTooManyMessages();
    void InitWithSpoofData() override { Setup(ClanErrorType::eGeneral); }
    void Describe(Fields& fields) override;

private:
    void ShowHeading(bool isConnection, const std::string& title);
    Ref<Label> title, description;
    Ref<SceneObject> connectionErrorBadge, undefinedErrorBadge;
};
