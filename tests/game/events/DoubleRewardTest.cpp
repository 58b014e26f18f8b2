/*
 * Follows an event that doubles the rewards of another one, named by its target, from announcement
 * to end. Time is moved by clock.skipped, and the state changes when the events are next updated,
 * either by the running home or by a call to UpdateEvents. DoubleRewardFor and the level's
 * analytics are then asked whether the doubling applies.
 */
#include "EventBench.h"
#include "game/events/bingo/BingoEvent.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/popups/EventPopup.h"

namespace {
struct DoubleRewards : EventBench {
    // The announcement lasts two hours, one of which is over, so the doubling goes live after
    // another hour.
    DoubleCollectableEvent& OfferDouble(const std::string& target = "ChainOfferEvent") {
        return Offer<DoubleCollectableEvent>("double-reward", [&](EventModel& entry) {
            Json& data = entry.Content.componentViews[0]["data"];
            data["targetEventRelData"] = target;
            data["announcingTimePeriodRelData"] = 2 * 3600;  // an hour has passed
        });
    }
};
}

TEST_F(DoubleRewards, AreAnnouncedThenLiveThenOver) {
    auto& chain = Offer<ChainOfferEvent>("chain-offer");
    auto& ofChain = chain.GetSavedDataOfType<ChainOfferEventSaveData>();
    ofChain.AutomaticPopupTimestamp = chain.Now(), ofChain.LastChanceShown = true;  // it opens nothing by itself
    auto& doubling = OfferDouble();
    // Both events end three hours from now. The skips of one and two hours below lead first into
    // the live phase and then exactly to this end.
    doubling.EndTime = chain.EndTime = doubling.Now() + 3h;
    OpenIdleHome();
    EXPECT_TRUE(doubling.IsInState(EventStates::Announcement));
    EXPECT_FALSE(DoubleRewardFor(events, GMCEventType::ChainOfferEvent));
    clock.skipped += 1h;
    ASSERT_TRUE(OpensByItself("DoubleCollectableEventMainPopup"));
    EXPECT_EQ(TextOf("DoubleCollectableEventMainPopup title"), "Double Portion");
    EXPECT_EQ(DoubleRewardFor(events, GMCEventType::ChainOfferEvent), Ref(&doubling));
    // Being live is not enough: an event that is not the target gets no doubling.
    EXPECT_FALSE(DoubleRewardFor(events, GMCEventType::BingoEvent));
    ClosePopup();
    clock.skipped += 2h;
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return doubling.IsInState(EventStates::Terminated); }));
}

TEST_F(DoubleRewards, CountInWhatAnalyticsLearnOfALevel) {
    auto& bingo = Offer<BingoEvent>("bingo");
    bingo.GetSavedDataOfType<BingoEventSaveData>().AlreadyShowedEventStartedPopup = true;
    OfferDouble("BingoEvent");
    events.UpdateEvents();
    const int tickets = bingo.GetCurrencyOnLevelWon();
    EXPECT_EQ(EarnedInLevel().at("bingo_tokens_earned"), tickets) << "it is only announced";
    clock.skipped += 1h;
    // No home is open here to update the events, so the skipped hour takes effect only through
    // this call.
    events.UpdateEvents();
    EXPECT_EQ(EarnedInLevel().at("bingo_tokens_earned"), 2 * tickets);
    EXPECT_EQ(LevelServices::Current().events->MultiplyEventCurrencyIfNeeded(10), 20)
        << "any double reward is for the league's trophies";
    EXPECT_FALSE(EarnedInLevel().contains("comp_race_event_trophies")) << "there is no race";
}

TEST_F(DoubleRewards, SpeakTheLanguageThatTheServerSendsLater) {
    auto& doubling = OfferDouble();
    OpenIdleHome();
    // The popup's object is loaded on its own and dressed by hand, so its texts can be read
    // without the event having to open it.
    Ref<SceneObject> screen = LoadObject("Prefabs/UI/Popups/DoubleCollectableEventAnnouncingPopup");
    EventSkin::Dress(*screen, doubling);
    auto texts = [&] {
        std::string all;
        for (const Ref<EventSkin>& skin : screen->GetAll<EventSkin>())
            if (Ref<Label> label = skin->Object().Get<Label>()) all += label->text + "\n";
        return all;
    };
    const std::string english = texts();
    // Takes up the German entry of the same event while the screen stands. The labels have to
    // change without being dressed again.
    for (const EventModel& entry : ServiceManager::Get<EventCalendar>()->AllEntries("de"))
        if (entry.ContentId == doubling.Id()) events.TakeUp(entry);
    Step();
    EXPECT_NE(texts(), english);
    EXPECT_TRUE(texts().contains(doubling.Text("eventDescriptionLabelRel")));
}

TEST_F(DoubleRewards, SleepWithoutTheirTarget) {
    // The first target is a known kind of event that is not offered here, and the last matches
    // none at all. In each case the doubling must stay invisible and not even announce itself.
    for (const char* target : {"ChainOfferEvent", "DoubleRewardEvent", "NoSuchEvent"}) {
        DoubleCollectableEvent& doubling = OfferDouble(target);
        events.UpdateEvents();
        EXPECT_FALSE(doubling.IsVisible()) << target;
        EXPECT_TRUE(doubling.IsInState(EventStates::PreAnnouncement)) << target;
    }
}
