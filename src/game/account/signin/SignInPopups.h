#pragma once
#include "SaveConflictPopups.h"
#include "game/framework/popups/AbstractPopupController.h"

// What signing in has to say or to ask: that the player waits, how it ended, and whether to sign out.
class SignInPopup : public AbstractPopupController {
public:
    static constexpr auto SigningInPath = "Prefabs/UI/Popups/SigningInPopup";
    static constexpr auto SigningOutPath = "Prefabs/UI/Popups/SigningOutPopup";
    static constexpr auto SuccessPath = "Prefabs/UI/Popups/SignInSuccessPopup";
    static constexpr auto ErrorPath = "Prefabs/UI/Popups/SignInErrorPopup";
    static constexpr auto UnfinishedPath = "Prefabs/UI/Popups/SignInUnfinishedPopup";
    static constexpr auto SignOutPath = "Prefabs/UI/Popups/SignOutConfirmPopup";

    static Ref<SignInPopup> Open(const char* path);  // above the current popup
    const std::shared_ptr<ConfirmResult> answer = std::make_shared<ConfirmResult>();

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnConfirmPressed();
};
