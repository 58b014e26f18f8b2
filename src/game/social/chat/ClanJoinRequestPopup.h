#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/save/models/social/ServerPlayerProfile.h"
#include "game/social/clans/ClanOutcome.h"
#include "packages/gamemanager/ClanModels.h"

// A player asks to join, and the leader decides.  Then it shows the next one.
class ClanJoinRequestPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/Clan_JoinRequestPopup";
    static Task<> OpenForFirst();  // if anybody asks

    void Setup(const ClanRequestDataModel& request, const ServerPlayerProfile& profile);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnAcceptButtonPressed();
    void OnDeclineButtonPressed();
    static Task<> ShowNextAfter(Ref<ClanJoinRequestPopup> self, Task<ClanOutcome> decision);

    ClanRequestDataModel requestModel;
    Ref<AvatarView> playerImage;
    Ref<Label> playerNameLabel, levelsPlayedLabel, description;
};

// Introduces clans.  A child is not told of the chat.
class ClanIntroTutorialPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanIntroTutorialPopup";
    void Setup(bool mayChat) { chatTextLabel->SetActive(mayChat); }
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields("chatTextLabel", chatTextLabel).Required();
    }

private:
    Ref<SceneObject> chatTextLabel;
};
