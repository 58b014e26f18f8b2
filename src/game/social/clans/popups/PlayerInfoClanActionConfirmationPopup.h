#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/social/clans/ClanMember.h"
#include "game/social/clans/ClanOutcome.h"

ENUM(ClanAction, ePromote, eKick);

// Asks the leader whether he really wants to hand his clan over to a member, or to remove him: for a day, or for good.
class PlayerInfoClanActionConfirmationPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlayerInfoClanActionConfirmationPopup";
    // The profile closes with it once the action is done.
    static void Open(ClanAction action, const std::string& playerId, Ref<AbstractPopupController> profile);

    void Setup(ClanAction action, const ClanMember& member, Ref<AbstractPopupController> profile);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnPromoteButtonPressed();
    void OnKickTemporarilyButtonPressed() { Kick(false); }
    void OnBanButtonPressed() { Kick(true); }
    void Kick(bool isPermanent);
    Task<> CloseWhenDone(Task<ClanOutcome> action);

    ClanMember member;
    Ref<AbstractPopupController> profile;
    Ref<Label> title, info, memberName;
    Ref<AvatarView> memberFace;
    Ref<SceneObject> promoteButtons, kickButtons;
};
