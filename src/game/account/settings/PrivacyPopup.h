#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// The terms, the policy, the choices about partners, and the way to leave for good.
class PrivacyPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PrivacyPopup";

    void Setup();
    void InitWithSpoofData() override { Setup(); }
    void Describe(Fields& fields) override;

private:
    void OnTermsPressed();
    void OnPolicyPressed();
    void OnManageConsentPressed();
    void OnDeletePressed();

    Ref<SceneObject> manageConsent;
};
