#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// What is known of the player's clan, and every news about it.
class ClansDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<ClanController> clans = Project().ClanController;
        if (!clans) return void(AddLabel("There are no clans."));
        AddLiveLabel([=] { return Describe(*clans); });
        AddButton("Ask the server", [=] { (void)clans->RefreshCurrentClan(); });
        if (!CurrentScene().PopupManager) return;
        for (ClanNews news : {ClanNews::Created, ClanNews::Joined, ClanNews::JoinRequestSent,
                              ClanNews::JoinRequestAccepted, ClanNews::Promoted, ClanNews::Demoted})
            AddButton(fmt::format("News: {}", news), [=] {
                auto popup = LoadScreen<ClanStateChangedInfoPopup>(ClanStateChangedInfoPopup::PopupPath);
                popup->Setup(news, clans->CurrentClan());
                CurrentScene().PopupManager->LaunchPopup(popup);
            });
    }
    static std::string Describe(const ClanController& clans) {
        const std::string id = clans.CurrentClanId();
        return fmt::format(
            "Clan: {}\nMembers: {}, the player leads it: {}\nAsked to join: {}\nAnswered by the server: {}",
            id.empty() ? "none" : id, clans.CurrentClanMembers().size(), clans.IsLocalPlayerOwnerOfCurrentClan(),
            clans.CurrentRequestSentClanId(), clans.HasUpdatedOnline());
    }
};
DEBUG_PAGE(ClansDebugPage);
