#include "EventBench.h"
#include "game/events/EventLinks.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/chainoffer/ChainOfferSales.h"
#include "game/events/chainoffer/ChainOfferView.h"

namespace {
struct ChainOffers : EventBench {
    static constexpr auto name = "chain-offer", popup = "ChainOfferEventPopup";
    ChainOfferEvent& chain = Offer<ChainOfferEvent>(name);

    std::vector<Ref<ChainOfferView>> Panels() { return game.engine.Root().GetAll<ChainOfferView>(); }
    void PressOffer(int place) {
        Panels().at(place)->Object().Find("buttonText")->GetInParents<Button>()->Press();
        Step();
    }
    bool ShowsNextOffer(int taken) {
        return WaitFor([&] { return chain.GetEventProgress() == taken && Panels().size() <= 3; }, 3) && (Wait(2), true);
    }
};
}

TEST_F(ChainOffers, AreTakenOneAfterAnotherUntilAllAreGone) {
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    EXPECT_EQ(TextOf("ChainOfferEventPopup title"), "Breakfast in bed");
    EXPECT_EQ(Panels().size(), 3u);
    const int coins = Coins();
    PressOffer(1);  // locked
    EXPECT_EQ(chain.GetEventProgress(), 0);
    PressOffer(0);
    PressOffer(0);
    EXPECT_EQ(Coins(), coins + 50);
    ASSERT_TRUE(ShowsNextOffer(1));

    watchesAds = false;
    PressOffer(0);
    EXPECT_EQ(chain.GetEventProgress(), 1);
    watchesAds = true;
    PressOffer(0);
    EXPECT_EQ(Coins(), coins + 125);
    ASSERT_TRUE(ShowsNextOffer(2));

    chain.DebugQuickOffersOverride = true;
    for (int taken = 3; taken <= chain.GetEventGoal(); ++taken) {
        EXPECT_EQ(Panels().size(), std::size_t(std::min(3, chain.GetEventGoal() - taken + 1)));
        PressOffer(0);
        ASSERT_TRUE(ShowsNextOffer(taken));
    }
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    EXPECT_EQ(TextOf("BaseEventEndPopup title"), "Every crumb!");
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return !Medallion(); }));
    EXPECT_TRUE(chain.IsInState(EventStates::Terminated));
}

TEST_F(ChainOffers, GiveWhatWasBoughtOnceAlsoWithoutAScreen) {
    ChainOfferSales sales(events);
    chain.DebugQuickOffersOverride = true;
    EXPECT_FALSE(sales.Sells("chain_breakfast_1"));
    chain.BuyOffer(), chain.BuyOffer();
    ASSERT_TRUE(sales.Sells("chain_breakfast_1"));
    const int coins = Coins();
    EXPECT_TRUE(sales.Grant("chain_breakfast_1", "purchase:1"));
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_EQ(chain.GetEventProgress(), 3);
    EXPECT_FALSE(sales.Sells("chain_breakfast_1"));
}

TEST_F(ChainOffers, HaveOneLastChanceAfterTheEnd) {
    chain.EndTime = chain.Now() + 60s;
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    clock.skipped += 2min;
    ASSERT_TRUE(WaitFor([&] { return chain.IsInState(EventStates::Ending) && !CurrentPopup(); }));
    ASSERT_TRUE(OpensByItself(popup));
    EXPECT_EQ(TextOf("ChainOfferEventPopup countdown"), "Finished");
    PressOffer(0);
    EXPECT_EQ(chain.GetEventProgress(), 1);
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return chain.IsInState(EventStates::Terminated) && !Medallion(); }));
}

TEST_F(ChainOffers, WithoutACountNeverStart) {
    auto forgetItem = [](EventModel& entry) {
        entry.ContentId = "other";
        std::erase_if(entry.Content.components["items"], [](const Json& part) { return part["rel"] == "item"; });
    };
    EXPECT_THROW(Offer<ChainOfferEvent>(name, forgetItem), DataError);
}

TEST_F(ChainOffers, OpenByALinkOrSayWhyNot) {
    using enum GMCEventType;
    auto follow = [&](GMCEventType type, bool isInLevel) { return FollowEventLink(events, type, isInLevel, 5); };
    const DateTime start = std::exchange(chain.StartTime, chain.Now() + 24h);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::StartsSoon);
    chain.StartTime = start;
    chain.GetSavedDataOfType<ChainOfferEventSaveData>().AutomaticPopupTimestamp = chain.Now();
    OpenIdleHome();
    EXPECT_EQ(follow(ChainOfferEvent, true).kind, EventLinkAnswer::IsInLevel);
    EXPECT_EQ(follow(BingoEvent, true).kind, EventLinkAnswer::Inactive);
    Project().Player->SetLevelToPlay(5);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::LevelTooLow);
    EXPECT_EQ(follow(ChainOfferEvent, false).level, 12);
    Project().Player->SetLevelToPlay(12);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::Opened);
    EXPECT_TRUE(OpensByItself(popup));
}
