#include "game/debug/cheats/ClanCheats.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The player's clan, others to join, and every news about them.
class ClansDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<ClanController> clans = Project().ClanController;
        if (!clans) return void(AddLabel("There are no clans."));
        if (!result.empty()) AddLabel(std::exchange(result, ""));
        auto answered = [this](const std::string& text) {
            result = text;
            Refresh();
        };
        ClanCheats::AddOwnClan(*this);
        AddButton("Ask the server", [=] { (void)clans->RefreshCurrentClan(); });
        ClanCheats::AddLeaveButton(*this, answered);
        ClanCheats::AddMembers(*this, answered);
        ClanCheats::AddForm(*this, answered);
        ClanCheats::AddJoinRequests(*this, answered);
        ClanCheats::AddSearch(*this, answered);
        if (!CurrentScene().PopupManager) return;
        for (ClanNews news : {ClanNews::Created, ClanNews::Joined, ClanNews::JoinRequestSent,
                              ClanNews::JoinRequestAccepted, ClanNews::Promoted, ClanNews::Demoted})
            AddButton(fmt::format("News: {}", news), [=] {
                auto popup = LoadScreen<ClanStateChangedInfoPopup>(ClanStateChangedInfoPopup::PopupPath);
                popup->Setup(news, clans->CurrentClan());
                CurrentScene().PopupManager->LaunchPopup(popup);
            });
    }
    std::string result;
};
DEBUG_PAGE(ClansDebugPage);
