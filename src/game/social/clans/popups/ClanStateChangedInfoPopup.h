#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "packages/gamemanager/ClanModels.h"

ENUM(ClanNews, Created, Joined, JoinRequestSent, JoinRequestAccepted, Promoted, Demoted);

// Tells the player that he is in a clan now, has asked for it, or leads one.  Its texts are named after the news.
class ClanStateChangedInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanStateChangedInfoPopup";

    // He may have been demoted in a clan that he is no longer in.
    void Setup(ClanNews news, const std::optional<ClanDataModel>& clan, const std::string& leaderName = "");
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> title, info, teamName;
    Ref<Image> teamLogo;
    Ref<SceneObject> team;
};
