#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"
#include "packages/gamemanager/ClanModels.h"

// Says that a clan does not let the player in, and for how long.
class ClanBannedNoticePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanBannedNoticePopup";

    void Setup(const ClanDataModel& clan);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> info, teamName;
    Ref<SceneObject> timer;
    Ref<TimerLabel> timeLeft;
};
