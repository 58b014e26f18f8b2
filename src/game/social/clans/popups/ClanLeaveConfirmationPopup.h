#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/social/clans/ClanMember.h"

// Asks whether the player really wants to leave his clan.  It shows to whom he hands over if he leads it, or else to
// which clan he goes next.
class ClanLeaveConfirmationPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanLeaveConfirmationPopup";
    const std::shared_ptr<bool> confirmedLeaving = std::make_shared<bool>(false);

    void Setup(const ClanDataModel& current, const std::optional<ClanMember>& successor,
               const std::optional<ClanDataModel>& next);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnConfirmPressed();
    Ref<Label> info, currentName, nextName, successorName;
    Ref<Image> currentLogo, nextLogo;
    Ref<AvatarView> successorFace;
    Ref<SceneObject> successorView, nextView;
};
