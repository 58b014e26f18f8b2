// Drives clans from popups, without their screens.
#include "game/debug/cheats/ClanCheats.h"
#include "game/debug/popup/DebugSections.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

namespace {
using ClanCheats::Answered;
// The order counts: WhatIsMissing tests for Clan or anything after it, so a need that implies
// membership has to stand behind Clan.
enum class Needs { Nothing, NoClan, Clan, Leadership };

struct ClanPopup {
    const char* caption;
    Needs needs;
    // Adds the rows of this kind. An action among them hands its result text to the callback,
    // which makes Fill start over.
    void (*fill)(DebugRows& rows, Answered answered);
};
}

// Returns the reason why a popup can't be used, or an empty string if nothing is missing. The clan
// controller must exist, which AddClanMenu checks before it offers the popups.
static std::string WhatIsMissing(Needs needs) {
    const ClanController& clans = *SocialServices::Current().clans;
    const bool isInClan = clans.CurrentClan().has_value();
    if (needs == Needs::NoClan && isInClan) return "Already in a clan";
    if (needs >= Needs::Clan && !isInClan) return "Not in a clan";
    // Reached by members alone, since the line above has already turned away a player without a
    // clan.
    if (needs == Needs::Leadership && !clans.IsLocalPlayerOwnerOfCurrentClan()) return "Not the leader of the clan";
    return "";
}

static void ViewClan(DebugRows& rows, Answered answered) {
    ClanCheats::AddOwnClan(rows);
    ClanCheats::AddMembers(rows, std::move(answered));
}

static void EditClan(DebugRows& rows, Answered answered) {
    ClanCheats::AddForm(rows, answered);
    // Both parts get the callback, so a saved form and an action on a member each refill the
    // popup.
    ClanCheats::AddMembers(rows, answered);
}

// After each action the rows begin anew, below what came of it.
static void Fill(DebugPopup& popup, const ClanPopup& kind) {
    if (const std::string missing = WhatIsMissing(kind.needs); !missing.empty()) return void(popup.AddLabel(missing));
    // An answer may come after the popup has gone, hence the tested Ref. The needs are checked
    // anew on each refill: once "Leave Clan" has succeeded, its result is shown above "Not in a
    // clan" and the button is no longer there.
    kind.fill(popup, [&kind, shown = Ref(&popup)](const std::string& result) {
        if (!shown) return;
        shown->ClearRows();
        shown->AddLabel(result);
        Fill(*shown, kind);
    });
}

static void AddClanMenu(DebugPopup& popup) {
    // Static because the button handlers and the callbacks in Fill keep references to these
    // entries long after this function has returned.
    static constexpr ClanPopup kinds[] = {{"Create Clan", Needs::NoClan, ClanCheats::AddForm},
                                          {"View Clan", Needs::Clan, ViewClan},
                                          {"Edit Clan", Needs::Leadership, EditClan},
                                          {"Search Clans", Needs::Nothing, ClanCheats::AddSearch},
                                          {"Recommended Clans", Needs::Nothing, ClanCheats::AddRecommended},
                                          {"See Join Requests", Needs::Leadership, ClanCheats::AddJoinRequests},
                                          {"Leave Clan", Needs::Clan, ClanCheats::AddLeaveButton}};
    if (!SocialServices::Current().clans) return void(popup.AddLabel("Not initialised"));
    ClanCheats::AddOwnClan(popup);
    popup.AddButton("Refresh Clan", [] { (void)SocialServices::Current().clans->RefreshCurrentClan(); });
    for (const ClanPopup& kind : kinds)
        popup.AddPopupButton(kind.caption, [&kind](DebugPopup& opened) { Fill(opened, kind); });
}

DEBUG_SECTION(Clans) { popup.AddNextPopupButton("Clans", AddClanMenu); }
