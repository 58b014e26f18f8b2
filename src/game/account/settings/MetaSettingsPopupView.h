#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// The player's switches, his number, and the ways to everything about the account.  AccountServices says how other
// features fill their buttons.
class MetaSettingsPopupView : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SettingsPopup";

    void Setup();
    void Update(float) override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void ShowPlayerId(const std::string& id);
    void OnFeatureButtonPressed(Ref<Button> button);
    void OnFeatureSwitched(Ref<Toggle> toggle);
    void OnSoundSwitched(bool isOn);
    void OnCopyIdPressed();
    void OnPrivacyPressed();
    void OnSocialConnectPressed();
    void OnSocialDisconnectPressed();
    void OnSocialPagePressed();

    std::string playerId;
    Ref<Label> version, playerIdText;
    Ref<SceneObject> socialConnect, socialDisconnect, playerIdPanel, copiedNotice;
    std::vector<Ref<Button>> featureButtons;
    std::vector<Ref<Toggle>> featureSwitches;
};
