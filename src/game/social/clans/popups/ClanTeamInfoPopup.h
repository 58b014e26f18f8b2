#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/social/clans/ClanMember.h"
#include "game/social/clans/ClanOutcome.h"

class LongList;

// All about one clan.  The player joins it from here, or asks to; his own he can leave, and change if he leads it.
class ClanTeamInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/Clan_TeamInfoPopup";
    // How an attempt to join from here has ended; NotSent while there was none.
    const std::shared_ptr<ClanOutcome> joined = std::make_shared<ClanOutcome>(ClanOutcome::NotSent);

    void Setup(const ClanDataModel& clan, const ClanMembers& members, const std::string& context);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void ShowButtons();
    void OnJoinButtonPressed();
    void OnLeaveButtonPressed();
    void OnEditButtonPressed();
    void OnReportButtonPressed();
    void ToggleChat();
    void Refuse(const std::string& key, const TextParameters& parameters = {});
    Task<> Join();
    Task<> Leave();
    void OnClanChanged();

    ClanDataModel clan;
    std::string context;
    Ref<Label> teamName, playersCount, teamDescription, teamRegion, teamLanguage, teamScore, teamWeeklyHelps, teamType,
        teamMinLevelReq, joinInvalid;
    Ref<Image> badge;
    Ref<LongList> teamMembers;
    Ref<SceneObject> joinButton, blockedJoinButton, pendingNotice, editButton, leaveButton, reportButton,
        clanChatButton;
    Ref<Label> teamChat;
    Ref<::Animator> joinInvalidAnimator;
};
