#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/social/clans/ClanForm.h"

// Lets a leader change his clan.  It stays open until the server has the change.
class ClanEditInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/Clan_EditTeamPopup";

    void Setup(const ClanDataModel& clan);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnSaveButtonPressed();
    Task<> Save(ClanPostModel changed);
    std::optional<ClanPostModel> before;  // which need not be sent
    Ref<ClanForm> clanForm;
};
