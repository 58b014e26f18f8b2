#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

class GdprService;

// Asks before an ad whether ads may suit the player.  Going on without a tick is an answer, too; only closing is none.
class TailoredAdPermissionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TailoredAdPermissionPopup";

    void Setup(std::string context);  // where it is asked
    bool AgreedToWatchAd() const { return agreedToWatchAd; }
    Event<bool> OnTargetingAccepted;  // before it closes

    void InitWithSpoofData() override { Setup("DEBUG"); }
    void Describe(Fields& fields) override;

private:
    Task<> LoadAnswer();
    void OnAcceptPressed();

    Ref<Toggle> tailoredAdsCheck;
    Ref<SceneObject> loading, continueButton;
    std::string context, initialState = "none";
    bool agreedToWatchAd = false;
};
