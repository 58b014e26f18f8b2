#pragma once
#include "SaveConflictPopups.h"
#include "SocialFlow.h"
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
    static Ref<SignInPopup> OpenInPlaceOfCurrent(const char* path);
    const std::shared_ptr<ConfirmResult> answer = std::make_shared<ConfirmResult>();
    Event<> confirmed;  // before it closes: what opens now takes its place, and nothing below comes up in between

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnConfirmPressed();
};

// Offers to link an account, or to unlink the one that is linked, where there may be several.
class SignInOptionsPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SignInOptionsPopup";

    static void Open(const std::string& analyticsContext, SocialFlow::Completed completed);

    void Setup(const std::string& analyticsContext, SocialFlow::Completed completed);
    void InitWithSpoofData() override { Setup("debug", nullptr); }
    void Describe(Fields& fields) override;

private:
    void OnConnectPressed();
    void OnDisconnectPressed();
    Ref<SceneObject> signedIn, signedOut;
    std::string context;
    SocialFlow::Completed completed;
};
