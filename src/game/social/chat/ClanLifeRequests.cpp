/*
 * Keeps the clan's open requests for lives, posts the player's own and helps with those of others.
 * Fetch replaces the whole list, unless the clan has changed or a post is under way. A help is
 * first a stored record: Finish reports it to the server and grants the coin, then SendLife sends
 * the life. The record goes only when the life is sent or the server refuses the help, and Fetch
 * takes up those that are left.
 */
#include "ClanLifeRequests.h"

#include "game/economy/lives/GiftController.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/clans/ClanCacheDataModel.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/GiftService/GiftService.h"

// With 9 gifts waiting the player may still ask, but GetNotificationNumber no longer counts that;
// with 10 he may not ask either.
static constexpr int giftsThatStopAsking = 10, giftsThatHideTheBadge = 9;
static constexpr int secondsOfHopping = 3600;
static constexpr std::size_t joinsOfHopping = 3;

ClanLifeRequests::ClanLifeRequests(Surroundings surroundings)
    : s(std::move(surroundings)),
      pending(s.stores.RegisterDeviceStorage<PendingHelpsDataStore>()) {
    s.clans.OnLeftClanEvent.Add(this, &ClanLifeRequests::Forget);
}

// With lastFetch at 0 the next DoClanGiftRequest is due at once, so a new clan's list does not
// wait for the cooldown. Stored helps are left alone.
void ClanLifeRequests::Forget() {
    requests.clear();
    lastFetch = 0;
}

// ---- Fetching ----

void ClanLifeRequests::DoClanGiftRequest() {
    // Also after the clock was set back.
    const bool isDue = std::abs(TimeUtils::GetUtcNow() - lastFetch) >= s.clans.Settings().clanRequestGiftCooldown;
    if (isDue && s.clans.CurrentClan()) (void)GetListOfGiftRequest();
}

Task<> ClanLifeRequests::GetListOfGiftRequest() {
    // Whoever asks during a fetch gets the running one, so no two fetches overwrite each other's
    // list.
    if (fetching.IsEnded()) fetching = Fetch();
    return fetching;
}

Task<> ClanLifeRequests::Fetch() {
    // Set before anything is awaited, so that a failed fetch also waits out the cooldown and is
    // not repeated each frame.
    lastFetch = TimeUtils::GetUtcNow();
    (void)FinishPendingHelps();
    co_await s.inbox.RedeemGifts();
    const std::string asked = s.login.Id(), clan = s.clans.CurrentClanId();
    if (clan.empty()) co_return;
    auto answer = co_await s.server.GetListOfGiftRequests(clan);
    const ClanOutcome outcome = s.clans.Judge("GetListOfGiftRequest", asked, answer);
    // A list fetched during a post may lack the player's new line, so it is dropped, and a later
    // fetch brings it.
    if (clan != s.clans.CurrentClanId() || outcome != ClanOutcome::Done || isPosting) co_return;
    requests = std::move(answer.Data);
    std::ranges::sort(requests, {}, [](const ClanGiftRequestModel& each) { return each.attributes.createdAt; });
    NoteOwnRequests();
    UpdateChatRequestCompleteEvent.RaiseGuarded("requests for lives");
    s.clans.OnClanNotificationsUpdated.RaiseGuarded("requests for lives");
}

// One whose answer was lost stands there, too, and the next must wait as long.
void ClanLifeRequests::NoteOwnRequests() {
    std::int64_t& last = s.player.Model<PlayerBehaviour>()->LastGiftRequestUtc;
    // createdAt is in milliseconds: 1700000000500 counts as second 1700000000. The maximum keeps
    // an older line from shortening the wait.
    for (const ClanGiftRequestModel& each : requests)
        if (each.attributes.playerId == s.login.Id())
            last = std::max(last, std::int64_t(each.attributes.createdAt / 1000));
}

// ---- Asking ----

std::int64_t ClanLifeRequests::SecondsUntilAsking() const {
    const std::int64_t last = s.player.Model<PlayerBehaviour>()->LastGiftRequestUtc;
    return std::max<std::int64_t>(last + s.clans.Settings().requestLivesCooldown - TimeUtils::GetUtcNow(), 0);
}

bool ClanLifeRequests::IsInboxFull() const { return s.inbox.GiftCount() >= giftsThatStopAsking; }

void ClanLifeRequests::ShowOwnRequest(ClanGiftRequestModel request) {
    std::erase_if(requests, [&](const ClanGiftRequestModel& each) {
        return each.attributes.playerId == request.attributes.playerId;
    });
    requests.push_back(std::move(request));
    UpdateChatRequestCompleteEvent.RaiseGuarded("the player's request for lives");
}

// His line is in the chat at once, and goes again if the server does not take it.
Task<ClanOutcome> ClanLifeRequests::PostGiftRequest() {
    const std::string asker = s.login.Id(), clan = s.clans.CurrentClanId();
    // This one moment becomes the life's giftID, the line's creation time and, on success, the
    // start of the cooldown, which so runs from the asking and not from the answer.
    const std::int64_t now = TimeUtils::GetUtcNow();
    const Json life = {{"rewardType", int(RewardType::eExtraLives)}, {"giftID", now}};
    const auto before = requests;
    isPosting = true;
    ownLine = std::to_string(now) + asker;
    ShowOwnRequest(
        {.id = ownLine, .attributes = {.clanId = clan, .playerId = asker, .createdAt = std::uint64_t(now) * 1000}});
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    const bool isSent = s.login.AuthenticatedAndOnline();
    auto answer = co_await s.server.PostGiftRequest(clan, s.clans.Settings().maxRequestLivesContributors,
                                                    GiftService::Wrapped(asker, s.playerName(), life));
    isPosting = false;
    const ClanOutcome outcome = isSent ? s.clans.Judge("PostGiftRequest", asker, answer) : ClanOutcome::NotSent;
    if (outcome != ClanOutcome::Done) {
        // After a change of clan the old copy would bring back the former clan's lines.
        if (clan == s.clans.CurrentClanId()) requests = before;
        UpdateChatRequestCompleteEvent.RaiseGuarded("the player's request for lives");
        co_return outcome;
    }
    s.player.Model<PlayerBehaviour>()->LastGiftRequestUtc = now;
    s.player.RequestWriteProgressSaveDataToExternal("ClanGiftRequested", {.immediate = true});
    Fire(ClanRequestLivesSignal{});
    if (clan == s.clans.CurrentClanId()) ShowOwnRequest(std::move(answer.Data));
    s.clans.OnClanNotificationsUpdated.RaiseGuarded("the player's request for lives");
    co_return outcome;
}

// ---- Helping ----

bool ClanLifeRequests::HasHelped(const ClanGiftRequestModel& request) const {
    return std::ranges::find(request.attributes.contributors, s.login.Id()) != request.attributes.contributors.end();
}

// Joins at 0, 1000 and 3000 are hopping, as 3000 lies before 0 + 3600. UpdateLastJoinDate moves
// the last entry up to the present while he stays in the clan, so the span grows until the wait is
// over.
bool ClanLifeRequests::IsClanHopping() const {
    const auto& joins = s.player.Model<ClanCacheDataModel>()->ClanJoinDates;
    return joins.size() >= joinsOfHopping && joins.back() < joins.front() + secondsOfHopping;
}

// For joins at 0, 1000 and 3000 it gives 600. The joins are not counted: a single one gives 3600,
// so ask IsClanHopping first.
int ClanLifeRequests::GetTimeUntilHelp() const {
    const auto& joins = s.player.Model<ClanCacheDataModel>()->ClanJoinDates;
    return joins.empty() ? 0 : int(std::max<std::int64_t>(joins.front() + secondsOfHopping - joins.back(), 0));
}

// The life's id is the same whenever it is sent, so that its receiver takes it once.
Task<ClanReply<bool>> ClanLifeRequests::PutFulfilGiftRequest(ClanGiftRequestModel request) {
    const PendingHelp help = {.helper = s.login.Id(),
                              .requestId = request.id,
                              .clanId = request.attributes.clanId,
                              .receiver = request.attributes.playerId,
                              .giftId = std::int64_t(request.attributes.createdAt / 1000)};
    if (std::ranges::find(pending->helps, help) == pending->helps.end()) pending->helps.push_back(help);
    // Committed before anything is sent, so that FinishPendingHelps finds the help if the game is
    // killed during Finish.
    s.stores.Commit(pending);
    return Finish(help, /*isCoinFlown=*/true);
}

Task<ClanReply<bool>> ClanLifeRequests::Finish(PendingHelp help, bool isCoinFlown) {
    using Reply = ClanReply<bool>;
    // A second Finish for the same request, say from FinishPendingHelps while the player's press
    // is still waiting, gives up here and leaves the record to the first.
    if (!underWay.insert(help.requestId).second) co_return Reply{ClanOutcome::Outdated};
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    const bool isSent = s.login.AuthenticatedAndOnline();
    const auto answer = co_await s.server.PutFulfilGiftRequest(help.clanId, help.requestId);
    underWay.erase(help.requestId);
    const ClanOutcome outcome =
        isSent ? s.clans.Judge("PutFulfilGiftRequest", help.helper, answer) : ClanOutcome::NotSent;
    if (outcome == ClanOutcome::Refused) Remove(help);
    if (outcome != ClanOutcome::Done) co_return Reply{outcome};

    // A help whose life did not go out passes here again. The grant's id is made from the
    // request's and is the same each time, and the reply is true only if this call granted the
    // coin.
    const GrantResult coin = s.player.Inventory.Grant({{"Coin", 1}}, "clan-help:" + help.requestId, isCoinFlown);
    for (ClanGiftRequestModel& request : requests)
        if (request.id == help.requestId && !HasHelped(request)) request.attributes.contributors.push_back(help.helper);
    OnLifeGiven.Raise();
    Fire(ClanGiftSentSignal{});
    (void)SendLife(help);
    (void)s.clans.RefreshCurrentClan();  // which counts the helps of its members
    s.clans.OnClanNotificationsUpdated.RaiseGuarded("a help");
    co_return Reply{outcome, coin == GrantResult::Granted};
}

Task<> ClanLifeRequests::SendLife(PendingHelp help) {
    const Json life = {{"rewardType", int(RewardType::eExtraLives)}, {"giftID", help.giftId}};
    if (co_await s.gifts.SendGift(s.playerName(), life, help.receiver)) Remove(help);
}

void ClanLifeRequests::Remove(const PendingHelp& help) {
    std::erase(pending->helps, help);
    s.stores.Commit(pending);
}

Task<> ClanLifeRequests::FinishPendingHelps() {
    // A copy, since Finish changes the stored list while this loop waits. Helps of another login
    // are kept until that player is back.
    const std::vector<PendingHelp> helps = pending->helps;
    for (const PendingHelp& help : helps)
        if (help.helper == s.login.Id()) (void)co_await Finish(help, /*isCoinFlown=*/false);
}

int ClanLifeRequests::GetNotificationNumber() const {
    // Counts 1 if the player may ask, and 1 for each request of another member that he has not
    // helped. With the cooldown over, 2 gifts, and three requests of which one is his and one
    // already helped, that makes 2.
    int number = SecondsUntilAsking() == 0 && s.inbox.GiftCount() < giftsThatHideTheBadge;
    for (const ClanGiftRequestModel& request : requests)
        number += request.attributes.playerId != s.login.Id() && !HasHelped(request);
    return number;
}
