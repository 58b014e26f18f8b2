/*
 * Edits what the events collect and shows the ranking of the clans. An edit becomes a difference
 * from the present count, goes through the event's own collect or consume call, and ends with a
 * sync of the profile. The ranking is fetched by coroutines that open a popup when the answer is
 * there, so they look again at what may have gone in the meantime.
 */
#include "EventCounterCheats.h"

#include "game/debug/popup/DebugPopup.h"
#include "game/events/clans/CompetitiveTeamEvent.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

void SyncProfileScores() {
    if (auto profile = LevelServices::Current().metaGame->TryGetFeature<PlayerProfileManager>()) profile->SyncValues();
}

// ---- Counters ----

static void SetCount(LiveEvent& event, const std::string& item, int count, CounterEditors editors) {
    // Taken in 64 bits, so that the subtraction cannot overflow. A negative count is treated as 0.
    // With 7 held and 3 wanted the change is -4: RaiseAndLower consumes 4, OnlyRaise leaves the 7.
    const std::int64_t change =
        std::int64_t(std::max(count, 0)) - event.Items.TryGetCollectedItemValue(item).value_or(0);
    if (change > 0) event.CollectItemById(item, unsigned(change));
    if (change < 0 && editors == CounterEditors::RaiseAndLower) event.Items.ConsumeItemById(item, unsigned(-change));
    // Runs even if the count did not change, so entering the same number still syncs the profile.
    SyncProfileScores();
}

static void AddCountersOf(DebugRows& rows, Ref<SharedEvent> event, CounterEditors editors) {
    // An event without a known type goes by the name of its class.
    const bool isOfKnownType = event->EventType() != GMCEventType(-1);
    rows.AddHeading(isOfKnownType ? fmt::format("{}", event->EventType()) : event->Type().Name);
    if (!event->IsEventStarted()) return void(rows.AddLabel("It has not started."));
    const std::string item = SharedEvent::CollectibleId;
    for (const EventCollectible& collectible : event->Collectibles())
        rows.AddIntValueEditor(fmt::format("{}", collectible.Type), event->Collected(), 0, INT_MAX, [=](int count) {
            if (event) SetCount(*event, item, count, editors);
        });
}

void AddEventCounters(DebugRows& rows, CounterEditors editors) {
    Ref<EventService> service = Project().EventService;
    int shown = 0;
    // Without a service the loop runs over an empty list and ends at the label below.
    for (const Ref<LiveEvent>& each : service ? service->GetAllEvents() : std::vector<Ref<LiveEvent>>())
        if (auto event = each.As<SharedEvent>(); event && !event->Items.CollectableItemsIds().empty()) {
            AddCountersOf(rows, event, editors);
            ++shown;
        }
    if (shown == 0) rows.AddLabel("No event collects anything.");
}

// ---- The ranks of clans ----

static Ref<CompetitiveTeamEvent> ClanCompetition() {
    // The first event of this type is taken; null means there is none, or no service.
    Ref<EventService> service = Project().EventService;
    for (const Ref<LiveEvent>& each : service ? service->GetAllEvents() : std::vector<Ref<LiveEvent>>())
        if (auto event = each.As<CompetitiveTeamEvent>()) return event;
    return nullptr;
}

// The clan is passed by value, so the coroutine keeps its own copy after the link that started it
// is gone.
static Task<> ShowMembers(std::string clan) {
    Ref<CompetitiveTeamEvent> event = ClanCompetition();
    if (!event) co_return;
    const LeaderboardRanks ranks = co_await event->league.RequestOtherClanRanksAsync(clan);
    // The scene may have changed during the wait, and without a popup manager there is nowhere to
    // show the answer.
    if (!CurrentScene().PopupManager) co_return;
    auto popup = DebugPopup::Create("Members");
    if (ranks.scores.empty()) popup->AddLabel("No results");
    for (const ScoreModel& score : ranks.scores)
        popup->AddLabel(
            fmt::format("{}  {} - {}", score.rank, BoardRows::ProfileOf(score).displayName, score.rankedScore));
    popup->OpenInPlaceOfCurrent();
}

static Task<> FetchAndShowClans(Ref<CompetitiveTeamEvent> event) {
    co_await event->Refresh();
    // Both are tested after the wait: the event may have been dropped while its ranks were
    // refreshed.
    if (!event || !CurrentScene().PopupManager) co_return;
    auto popup = DebugPopup::Create("Clan ranking");
    if (event->league.ClansLeaderboardRanksData.scores.empty()) popup->AddLabel("No results");
    for (const ClanRankScoreModel& score : event->league.ClansLeaderboardRanksData.scores)
        popup->AddLink(fmt::format("{}  {} - {} // {}", score.rank, score.name, score.score, score.clan),
                       [clan = score.clan] { (void)ShowMembers(clan); });
    popup->OpenInPlaceOfCurrent();
}

void PrintLeaderboardInfo() {
    if (Ref<CompetitiveTeamEvent> event = ClanCompetition()) {
        // The menu closes before the fetch begins, and the popup follows once the answer is in.
        // Without a competition the menu stays open.
        ServiceManager::Get<DebugMenuService>()->CloseDebugMenu();
        (void)FetchAndShowClans(event);
    }
}
