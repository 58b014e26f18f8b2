/*
 * Builds debug rows that show the player's clan and act on clans through the ClanController. A
 * button starts a task and returns at once; TellEnd awaits the outcome and passes a line of text
 * to `answered`. Lists that the server must supply go through AddWaitingLabel and ShowReply, which
 * swap a placeholder for the real rows when the reply comes. Those late callbacks hold `rows` by
 * reference, so the placeholder still being there is their only sign that the rows may be used.
 */
#include "ClanCheats.h"

#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "packages/DebugMenuSystem/DebugRows.h"

using ClanCheats::Answered;

// Looked up on every call, so a button acts on the controller that is current when it is pressed.
static ClanController& Clans() { return *SocialServices::Current().clans; }

// Takes its parameters by value because the coroutine goes on after the button's callback has
// returned. Any outcome but Done is reported as false.
static Task<> TellEnd(std::string action, Task<ClanOutcome> outcome, Answered answered) {
    const bool isDone = co_await outcome == ClanOutcome::Done;
    answered(fmt::format("{}: {}", action, TrueOrFalse(isDone)));
}

// Until the answer has come, a label holds its place.  If that is gone by then, so are the rows.
static Ref<Label> AddWaitingLabel(DebugRows& rows) { return rows.AddLabel("The server is asked ..."); }

template<class Reply>
static Task<> ShowReply(Ref<Label> waiting, Task<Reply> request, std::function<void(const Reply&)> show) {
    const Reply reply = co_await request;
    // This has to come before `show`, which writes to rows that went together with the label.
    if (!waiting) co_return;
    waiting->Object().Destroy();
    show(reply);
}

// ---- The player's clan ----

void ClanCheats::AddOwnClan(DebugRows& rows) {
    rows.AddLiveLabel([] {
        const std::optional<ClanDataModel>& clan = Clans().CurrentClan();
        // Having no clan can mean two things, and HasUpdatedOnline tells a real absence from an
        // answer that is still to come.
        if (!clan)
            return std::string(Clans().HasUpdatedOnline() ? "---NO CLAN---" : "The server has not answered yet.");
        return fmt::format("Clan: {}\nId: {}\nDescription: {}\nLanguage: {}, region: {}, image: {}\n"
                           "Members: {}, needs approval: {}",
                           clan->name, clan->id, clan->description, clan->language, clan->locale, clan->image,
                           clan->numMembers, TrueOrFalse(clan->requireApproval));
    });
}

void ClanCheats::AddMembers(DebugRows& rows, Answered answered) {
    for (const ClanMember& member : Clans().CurrentClanMembers()) {
        rows.AddLabel(fmt::format("{} (owner: {}) (Is me: {})", member.PlayerId, TrueOrFalse(member.IsClanOwner),
                                  TrueOrFalse(member.IsLocalPlayer)));
        // Everybody gets a label, but the buttons appear only if the local player owns the clan,
        // and never beside himself.
        if (member.IsLocalPlayer || !Clans().IsLocalPlayerOwnerOfCurrentClan()) continue;
        rows.BeginRow();
        // The member is copied into the callback, so the button still names the same player if the
        // controller's list changes.
        rows.AddButton("Kick", [=] { (void)TellEnd("Kick", Clans().KickPlayer(member, false), answered); });
        rows.AddButton("Promote", [=] { (void)TellEnd("Promote", Clans().PromotePlayer(member), answered); });
    }
}

void ClanCheats::AddLeaveButton(DebugRows& rows, Answered answered) {
    rows.AddButton("Leave Clan", [=] {
        // Tested when pressed rather than when the row is built, as the clan may have gone in
        // between. The answer then comes at once, without a request.
        if (!Clans().CurrentClan()) return answered("Not in a clan");
        (void)TellEnd("Clan leaving successful", Clans().LeaveClan(), answered);
    });
}

// ---- Founding and changing it ----

static std::vector<std::string> CodesOf(const std::vector<MetaRegionsConfig::Entry>& entries) {
    std::vector<std::string> codes;
    for (const MetaRegionsConfig::Entry& entry : entries) codes.push_back(entry.code);
    return codes;
}
static std::vector<std::string> Languages() {
    return CodesOf(SocialServices::Current().regions->GetLocalisedOrderedLanguageCodes());
}
static std::vector<std::string> Regions() {
    return CodesOf(SocialServices::Current().regions->GetLocalisedOrderedRegionCodes());
}

void ClanCheats::AddForm(DebugRows& rows, Answered answered) {
    // Fixed when the rows are built, and it decides both the caption and the call. After a clan is
    // founded or left the form must be built anew, or it would still make the former call.
    const bool isNew = !Clans().CurrentClan();
    const ClanPostModel own = isNew ? ClanPostModel() : ClanPostModel::Of(*Clans().CurrentClan());
    std::vector<std::string> images;
    // Gives Team_Logo_Original_1 to Team_Logo_Original_6.
    for (int i = 1; i <= 6; ++i) images.push_back(fmt::format("Team_Logo_Original_{}", i));
    auto name = rows.AddChoice(
        "Name", {"Red Hats", "Blue Chefs", "Yellow Stoves", "Green Steaks", "Purple Fires", "Orange Forks"}, own.name);
    auto description = rows.AddChoice("Description",
                                      {"We're the Best", "We make food Tasty and Hasty", "Never Under Pressure",
                                       "Rare and Fair", "The Masters", "Zorbel's Friends"},
                                      own.description);
    auto language = rows.AddChoice("Language", Languages(), own.language);
    auto region = rows.AddChoice("Region", Regions(), own.locale);
    auto image = rows.AddChoice("Image", images, own.image);
    auto approval = rows.AddToggle("Needs approval", own.requireApproval, nullptr);
    rows.AddButton(isNew ? "Create Clan" : "Update Clan", [=] {
        // The choices are read at the press. The minimum level has no row of its own, so it is
        // carried over from the present clan; otherwise an update would put the default in its
        // place.
        const ClanPostModel clan{.name = name->GetSelectedValue(),
                                 .description = description->GetSelectedValue(),
                                 .language = language->GetSelectedValue(),
                                 .locale = region->GetSelectedValue(),
                                 .image = image->GetSelectedValue(),
                                 .requireApproval = approval->IsOn(),
                                 .minimumLevel = own.minimumLevel};
        (void)TellEnd(isNew ? "Create Clan" : "Update Clan",
                      isNew ? Clans().CreateClan(clan) : Clans().UpdateClan(clan), answered);
    });
}

// ---- Other clans ----

static void AddClan(DebugRows& rows, const ClanDataModel& clan, Answered answered) {
    rows.AddLabel(fmt::format("Name: {} Description: {}\nMembers: {} Language: {} Region: {} Needs Approval: {}",
                              clan.name, clan.description, clan.numMembers, clan.language, clan.locale,
                              TrueOrFalse(clan.requireApproval)));
    // Somebody who is in a clan already sees the others but gets no button to join them.
    if (Clans().CurrentClan()) return;
    const char* action =
        clan.requireApproval ? "Join Clan (still needing approval)" : "Join Clan (not needing approval)";
    rows.AddButton("Join", [=] { (void)TellEnd(action, Clans().JoinClan(clan, "DebugMenu"), answered); });
}

// `heading` is kept as a bare pointer until the reply comes, so pass a literal. An empty reply
// still leaves a heading with the count 0.
static void AddClansOf(Task<ClanController::Clans> request, const char* heading, DebugRows& rows, Answered answered) {
    (void)ShowReply<ClanController::Clans>(AddWaitingLabel(rows), std::move(request), [=, &rows](auto& reply) {
        rows.AddHeading(fmt::format("{} ({})", heading, reply.data.size()));
        for (const ClanDataModel& clan : reply.data) AddClan(rows, clan, answered);
    });
}

void ClanCheats::AddRecommended(DebugRows& rows, Answered answered) {
    (void)AddClansOf(Clans().RequestRecommendedClans(), "Recommended Clans", rows, answered);
}

void ClanCheats::AddSearch(DebugRows& rows, Answered answered) {
    // Static, so that `chosen` can use it without a capture: the Search button keeps a copy of
    // that lambda long after this function has returned.
    static const std::string any = "any";
    auto addChoice = [&](const char* caption, std::vector<std::string> values) {
        values.insert(values.begin(), any);
        return rows.AddChoice(caption, std::move(values));
    };
    // Turns "any" into an empty text, which the search below takes as no wish.
    auto chosen = [](const Ref<ButtonWithStringClanValue>& choice) {
        return choice->GetSelectedValue() == any ? "" : choice->GetSelectedValue();
    };
    auto name = addChoice("Name", {"Red", "Blue", "Yellow", "Green", "Purple", "Orange"});
    auto language = addChoice("Language", Languages());
    auto region = addChoice("Region", Regions());
    auto approval = addChoice("Needs approval", {"True", "False"});
    auto active = addChoice("Active", {"True", "False"});
    // Both bounds start at 0. They are shared because the step callbacks write them and the Search
    // button reads them after this function has ended.
    auto members = std::make_shared<std::pair<int, int>>();
    // `bound` points into the shared pair, so each callback also captures `members` to keep it
    // alive. The result never drops below 0: a step of -10 from 5 gives 0.
    for (auto [caption, bound] :
         {std::pair("members at least", &members->first), {"members at most", &members->second}})
        rows.AddMultiStepItem(caption, 0, {1, 10},
                              [members, bound](int step) { return *bound = std::max(*bound + step, 0); });
    rows.AddButton("Search", [=, &rows] {
        ClansSearchParameters wanted{.Name = chosen(name), .Language = chosen(language), .Locale = chosen(region)};
        // The flag has three states: "any" leaves it unset, while "True" and "False" ask for just
        // those clans.
        if (!chosen(approval).empty()) wanted.RequiresApproval = chosen(approval) == "True";
        if (!chosen(active).empty()) wanted.Active = chosen(active) == "True";
        // A bound of 0 means no limit and is left out of the search.
        if (members->first) wanted.MinMembers = members->first;
        if (members->second) wanted.MaxMembers = members->second;
        (void)AddClansOf(Clans().SearchForClans(wanted), "Results", rows, answered);
    });
}

// ---- Who wants to join ----

void ClanCheats::AddJoinRequests(DebugRows& rows, Answered answered) {
    // Anybody but the owner gets no rows here, not even the waiting label, and no request is sent.
    if (!Clans().IsLocalPlayerOwnerOfCurrentClan()) return;
    (void)ShowReply<ClanOutcome>(AddWaitingLabel(rows), Clans().FetchJoinRequests(), [=, &rows](auto&) {
        // The reply holds only an outcome; the requests themselves are read from the controller
        // once the fetch has ended.
        const std::vector<ClanRequestDataModel>& requests = Clans().CacheClanJoinRequests();
        rows.AddHeading(fmt::format("Join Requests ({})", requests.size()));
        for (const ClanRequestDataModel& request : requests) {
            rows.AddLabel("PlayerId: " + request.requester);
            rows.BeginRow();
            rows.AddButton("Accept", [=] { (void)TellEnd("Accept", Clans().AcceptJoinRequest(request), answered); });
            rows.AddButton("Decline", [=] { (void)TellEnd("Decline", Clans().DeclineJoinRequest(request), answered); });
        }
    });
}
