/*
 * Checks what the analytics user properties say while several events of one type are offered at
 * once. The tests offer copies of a calendar entry under different content ids, let UpdateEvents
 * bring their states up to date, collect items on one copy and read the properties afterwards. For
 * first-try and hot-streak events a single copy supplies the values, while giveaways are listed
 * together.
 */
#include "EventBench.h"
#include "game/analytics/AnalyticsService.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/giveaway/GiveawayProgressionEvent.h"
#include "game/events/hotstreak/HotStreakEvent.h"

namespace {
struct EventsInAnalytics : EventBench {
    static Json Player() { return ServiceManager::Get<AnalyticsService>()->UserProperties(); }

    // One of several of its type, whose packs are not on this device.
    template<class T> T& OfferAnother(const std::string& name, const std::string& id) {
        // Offer matches the entry by its calendar name before this change runs and looks the event
        // up by the changed id, so one name can be offered twice.
        return Offer<T>(name, [&](EventModel& entry) {
            entry.ContentId = id;
            entry.PlayerData.GiveawayUrl = "https://api.brevlin.test/giveaways/" + id;
            for (auto& [key, value] : entry.Content.componentViews[0]["data"].items())
                if (key.ends_with("FileNameRel") || key.ends_with("FolderNameRel")) value = "";
        });
    }
};
}

TEST_F(EventsInAnalytics, TellOfTheOneThatRunsAndComplainOfTwo) {
    auto& running = OfferAnother<FirstTryCompletionEvent>("first-try", "running");
    auto& next = OfferAnother<FirstTryCompletionEvent>("first-try", "next");
    next.StartTime = next.Now() + 1h;
    events.UpdateEvents();
    running.Items.CollectItemById(SharedEvent::CollectibleId, 7);
    ASSERT_TRUE(running.IsInState(EventStates::Active));
    EXPECT_EQ(Player()["first_try_event_active"], true);
    EXPECT_EQ(Player()["first_try_event_trophies"], 7);

    // Now both have started, and the count must stay the 7 of `running` and not drop to that of
    // `next`, which collected nothing.
    next.StartTime = next.Now() - 1h;
    events.UpdateEvents();
    EXPECT_EQ(Player()["first_try_event_trophies"], 7);
    const std::string complaint = logged.Take();
    EXPECT_TRUE(complaint.contains("Multiple Event Error: 2 events found of type FirstTryCompletionEvent\n\n"
                                   "1:\nEvent ID: running\nState: "))
        << complaint;
    running.EndTime = next.EndTime = next.Now() - 1s;
    events.UpdateEvents();
    EXPECT_EQ(Player()["first_try_event_trophies"], 0);
}

TEST_F(EventsInAnalytics, ListAllPrizeDrawsAndTakeTheLastHotStreak) {
    OfferAnother<GiveawayProgressionEvent>("giveaway", "one");
    OfferAnother<GiveawayProgressionEvent>("giveaway", "two");
    OfferAnother<HotStreakEvent>("hot-streak", "first");
    auto& last = OfferAnother<HotStreakEvent>("hot-streak", "last");
    events.UpdateEvents();
    last.Items.CollectItemById(SharedEvent::CollectibleId, 9);
    const Json player = Player();
    const std::string draw = GiveawayProgressionEvent::EventName;
    // Both draws share one EventName, so the list holds it twice, while the goals below have it
    // once as a key.
    EXPECT_EQ(player["giveaway_event_active"], Json::array({draw, draw}));
    EXPECT_EQ(player["giveaway_event_goal"], PrintJson({{draw, 0}}));
    EXPECT_EQ(player["win_streak_comp_event_trophies"], 9);
}
