/*
 * Checks how signals of the game become analytics events, by firing signals and reading back what
 * was sent as text. The fixture hears events from the manager and advertising revenue from a
 * provider of its own, and writes both into one string, so their order can be compared too. Take
 * empties that string, so each check sees only what has happened since the last one. The tests
 * cover which signals have a row at all, how one signal becomes several events, what happens when
 * a source throws, and the sampling of players.
 */
#include "game/analytics/AnalyticsService.h"

#include "game/RunningGame.h"
#include "game/analytics/EventSender.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/records/GMCEventType.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/save/models/player/SessionDataModel.h"

namespace {
struct AnalyticsOfGame : RunningGame {
    AnalyticsOfGame() {
        analytics.Manager().OnEventSent.Add(this, &AnalyticsOfGame::Hear);
        analytics.Manager().RegisterProvider(AnalyticsProviderType::AppsFlyer, attribution);
    }
    void Hear(const AnalyticsEvent& event) {
        Json properties = event.EventProperties;
        // Left out so that the expected texts hold only what the signal itself brings.
        properties.erase("sampling_rate");
        heard += event.Name + " " + PrintJson(properties) + "\n";
    }
    std::string Take() { return std::exchange(heard, ""); }

    struct Attribution : AnalyticsProvider {
        explicit Attribution(std::string& heard) : heard(heard) {}
        // Does nothing because the fixture already hears events from the manager; writing here as
        // well would put them into the text twice.
        void SendEvent(const AnalyticsEvent&) override {}
        void TrackAdRevenue(const AdRevenue& revenue) override {
            heard += fmt::format("revenue {} {}\n", revenue.price, revenue.networkId);
        }
        std::string& heard;
    };
    std::string heard;
    // Holds a reference to heard and is therefore declared after it, so that it is built later and
    // destroyed earlier.
    Attribution attribution{heard};
    AnalyticsService& analytics = *ServiceManager::Get<AnalyticsService>();
};
}

TEST_F(AnalyticsOfGame, HearEverySignalThatIsMeantForThem) {
    // Starts with every declared signal and strikes out those with a row in the table. The rest
    // must match exactly, so the test fails both for a new signal without a row and for a listed
    // one that gets a row. The set sorts the names, which is why the list is alphabetical.
    std::set<std::string> unheard;
    for (const std::string& signal : Project().SignalBus->DeclaredSignals()) unheard.insert(signal);
    for (const EventSender& row : EventSenders()) unheard.erase(SignalBus::NameOf(row.signal));
    // The application's life, and what the session's account counts.  Any other signal needs a row in EventSenders.cpp.
    EXPECT_EQ(fmt::format("{}", fmt::join(unheard, " ")),
              "AdClickedSignal AdRequestedSignal AdSeenSignal AdShownSignal AnalyticsInitializedSignal AppClosedSignal "
              "AppLaunchedSignal AppPausedSignal AppResumedSignal ChatOptionChangedSignal ClanChatMessageSentSignal "
              "ClanGiftSentSignal MatchGameEnteredSignal MatchGameExitingSignal PlayerWillWriteToDiskSignal "
              "XPromoShownSignal");
}

TEST_F(AnalyticsOfGame, OneSignalMayBeSeveralEvents) {
    Fire(CurrencySpentSignal{900, "BuyBoostPopup", "InGameBoostShuffle", 3});
    // The day becomes part of the name: 3 gives d3_checkin, and no property repeats it.
    Fire(CheckInSignal{3});
    // One watched advertisement gives two events with the revenue between them. The price of 0.5
    // appears in all three, as price, as revenue and as value.
    Fire(AdWatchedSignal{{.Details = {{"price", 0.5}, {"ad_provider", "net"}, {"placement_id", "p"}}}});
    EXPECT_EQ(Take(), R"(currency_spent {"coin_spent":900,"context":"BuyBoostPopup","purchase":"InGameBoostShuffle",)"
                      R"("quantity_purchase":3})"
                      "\nd3_checkin {}\n"
                      R"(ad_watched {"ad_provider":"net","placement_id":"p","price":0.5})"
                      "\nrevenue 0.5 net\n"
                      R"(ad_impression {"ad_platform":"ironSource","ad_source":"net","ad_unit_name":"p","value":0.5})"
                      "\n");
    Fire(FirstLaunchSignal{});
    EXPECT_EQ(Take(), "first_launch {}\nfirst_open {}\n");
}

TEST_F(AnalyticsOfGame, WhatFailsIsLeftOutAndHarmsNobody) {
    // Two of these are registered, and the broken one comes first, so its exception must not keep
    // the later one from being asked.
    struct Provider : IUserPropertyProvider {
        explicit Provider(bool isBroken) : isBroken(isBroken) {}
        Json GetUserProperties() const override {
            if (isBroken) throw std::runtime_error("the clans are gone");
            return {{"bingo_event_active", true}, {"furthest_level", 7}};
        }
        std::vector<RunningEvent> GetRunningEvents() const override {
            return {{GMCEventType::HotStreakEvent, "HotStreak"}, {GMCEventType::BingoEvent, "BingoEvent"}};
        }
        const bool isBroken;
    } broken(true), later(false);
    analytics.AddUserPropertyProvider(broken);
    analytics.AddUserPropertyProvider(later);
    analytics.sources.startNotification = []() -> Json { throw std::runtime_error("no notification"); };
    // The source that throws costs this event, which is not sent at all; the check-in that follows
    // goes out as usual.
    Fire(SessionCompletedSignal{});
    EXPECT_EQ(Take(), "");
    Fire(CheckInSignal{7});
    EXPECT_EQ(Take(), "d7_checkin {}\n");
    EXPECT_EQ(Split(logged.Take(), "\n").size(), 3);

    const Json player = analytics.UserProperties();
    EXPECT_EQ(player["bingo_event_active"], true);
    EXPECT_EQ(player["furthest_level"], 7);
    // The providers name the hot streak first, and both name the same two events; the list is
    // expected in alphabetical order with each event once.
    EXPECT_EQ(player["event_identifier_list"], Json({"BingoEvent", "HotStreak"}));
    logged.Take();
}

TEST_F(AnalyticsOfGame, ReportOnlyTheSampleOfPlayers) {
    AnalyticsSettingsModel settings;
    // A player is heard when his number is not above the rate of the event. At a rate of 25 the
    // number 25 is in and 26 is out. At a rate of 0 nobody is, since the numbers that are drawn
    // start at 1.
    settings.samplingRates = {{"d3_checkin", 25}, {"d7_checkin", 0}};
    analytics.OnRemoteSettingsUpdated(settings);
    auto hears = [&](float number) {
        Project().Player->Model<PlayerBehaviour>()->SamplingRate = number;
        // Keeps a number that was already drawn, as 25 and 26 show, so a player stays in the same
        // sample.
        analytics.CreateSamplingRate(Made<GameDataModelProvider>());
        Fire(CheckInSignal{3});
        Fire(CheckInSignal{7});
        return Take();
    };
    EXPECT_EQ(hears(26), "");
    EXPECT_EQ(hears(25), "d3_checkin {}\n");
    // -1 stands for a player who has no number yet and makes the service draw one. What he hears
    // depends on the draw, so only the range of the number is checked.
    hears(-1);
    const float drawn = Project().Player->Model<PlayerBehaviour>()->SamplingRate;
    EXPECT_TRUE(drawn >= 1 && drawn <= 100) << drawn;
}
