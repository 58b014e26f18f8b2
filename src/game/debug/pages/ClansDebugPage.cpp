/*
 * Three pages about clans share one loop. A row starts a cheat, the answer comes back as text
 * through the callback, is kept in result, and the page is built again with that text above its
 * rows. The pages differ only in the rows they add through AddClanRows, and without a clan service
 * none of them gets that far.
 */
#include "game/debug/cheats/ClanCheats.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Base of the pages about clans, which show what came of the last action.
class ClanActionsPage : public DebugMenuPage {
    void OnPageOpened() override {
        if (!SocialServices::Current().clans) return void(AddLabel("There are no clans."));
        // The exchange empties result while showing it, so an answer is seen for one build of the
        // page and is gone at the next.
        if (!result.empty()) AddLabel(std::exchange(result, ""));
        AddClanRows([this](const std::string& text) {
            result = text;
            Refresh();
        });
    }
    virtual void AddClanRows(ClanCheats::Answered answered) = 0;
    std::string result;
};

// The player's clan, who wants to join it, and every news about clans.
class ClansDebugPage : public ClanActionsPage {
    void AddClanRows(ClanCheats::Answered answered) override {
        Ref<ClanController> clans = SocialServices::Current().clans;
        ClanCheats::AddOwnClan(*this);
        // The answer of the server is not awaited here, and this button reports nothing through
        // answered.
        AddButton("Ask the server", [=] { (void)clans->RefreshCurrentClan(); });
        ClanCheats::AddLeaveButton(*this, answered);
        ClanCheats::AddMembers(*this, answered);
        // The news open a popup, so their buttons are left out in a scene without a popup manager.
        if (CurrentScene().PopupManager) AddNews(*clans);
        ClanCheats::AddJoinRequests(*this, answered);
        ClanCheats::AddRecommended(*this, answered);
    }
    void AddNews(ClanController& clans) {
        for (ClanNews news : {ClanNews::Created, ClanNews::Joined, ClanNews::JoinRequestSent,
                              ClanNews::JoinRequestAccepted, ClanNews::Promoted, ClanNews::Demoted})
            AddButton(fmt::format("News: {}", news), [=, &clans] {
                // The clan is asked for when the button is pressed, so the popup shows the clan of
                // that moment and not the one the page was built with.
                CloseDebugMenu();
                CurrentScene().PopupManager->Open<ClanStateChangedInfoPopup>(news, clans.CurrentClan());
            });
    }
};
DEBUG_PAGE(ClansDebugPage);

class ClanEditPage : public ClanActionsPage {
    void AddClanRows(ClanCheats::Answered answered) override { ClanCheats::AddForm(*this, answered); }
};
DEBUG_PAGE(ClanEditPage);

class ClanSearchPage : public ClanActionsPage {
    void AddClanRows(ClanCheats::Answered answered) override { ClanCheats::AddSearch(*this, answered); }
};
DEBUG_PAGE(ClanSearchPage);
