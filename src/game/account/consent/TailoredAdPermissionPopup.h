#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Asks once, before the first ad, whether ads may suit the player.  Going on without a tick is an answer, too; only
// closing is none.
class TailoredAdPermissionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TailoredAdPermissionPopup";

    // Ends at once where there is nothing to ask.  False: the player has closed it, and wants no ad.
    static Task<bool> AskIfDue(std::string context);

    void Setup(std::string context);  // where it is asked
    void InitWithSpoofData() override { Setup("DEBUG"); }
    void Describe(Fields& fields) override;

private:
    Task<> LoadAnswer();
    void OnAcceptPressed();

    Ref<Toggle> tailoredAdsCheck;
    Ref<SceneObject> loading, continueButton;
    std::string context, initialState = "none";
    const std::shared_ptr<bool> agreedToWatchAd = std::make_shared<bool>();  // is read when the popup is gone
};
