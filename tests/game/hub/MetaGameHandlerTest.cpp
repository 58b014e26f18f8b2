/*
 * Checks how the hub handler passes a won level on to features, events and listeners, and how it
 * gathers what a loss would cost. The features and the listener write into one shared string, so
 * one comparison shows both who was called and in what order. The fixture adds the features as
 * timed, broken, last, and the expected texts rely on that order.
 */
#include "game/hub/MetaGameHandler.h"

#include "game/RunningGame.h"

namespace {
struct NotingFeature : IMetaGameFeature, ILevelResultListener, IWinLoseItemsProvider {
    NotingFeature(std::string& notes, std::string name) : notes(notes), name(std::move(name)) {}
    void LevelWon(GameProgressionMode) override { notes += name + " "; }
    bool HasItemsToLose() const override { return hasItems; }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons&) const override { items.push_back({name}); }
    std::string& notes;
    const std::string name;
    bool hasItems = false;
};
// Stands between the two noting features, so a handler that gave up at the first exception would
// leave "last" out of the notes.
struct BrokenFeature : IMetaGameFeature, ILevelResultListener {
    void LevelWon(GameProgressionMode) override { throw std::runtime_error("broken"); }
};
struct TimedFeature : NotingFeature, IEventController {
    using NotingFeature::NotingFeature;
    bool IsActive() const override { return isActive; }
    void Reset() override {}
    bool isActive = false;
};
struct OneEvent : IHubEvents {
    Ref<ILevelResultListener> event;
    std::vector<Ref<ILevelResultListener>> ActiveEvents() const override { return {event}; }
    bool HasCollectablesToLose() const override { return false; }
    void GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons&) const override {
        items.push_back({"event"});
    }
    std::vector<Ref<IMultiplierEvent>> GetAllActiveMultiplierEvents() const override { return {}; }
};

struct Hub : testing::Test {
    Hub() {
        for (IMetaGameFeature* feature : std::vector<IMetaGameFeature*>{&timed, &broken, &last}) hub.Add(*feature);
        events.event = &event;
        hub.events = &events;
    }
    LoggedLines logged;
    // Declared before the features, which keep a reference to it. The hub comes last and is
    // therefore destroyed before the objects handed to it.
    std::string notes;
    TimedFeature timed{notes, "timed"};
    BrokenFeature broken;
    NotingFeature last{notes, "last"}, event{notes, "event"};
    OneEvent events;
    MetaGameHandler hub;
};
}

TEST_F(Hub, AWinReachesActiveFeaturesThenEventsThenListenersWhoeverThrows) {
    hub.OnLevelWon.Add(this, [this] { notes += "listener; "; });
    hub.LevelWon(GameProgressionMode::Standard);
    timed.isActive = true;
    hub.LevelWon(GameProgressionMode::Standard);
    // The first win skips timed, which is still inactive; the second starts with it.
    EXPECT_EQ(notes, "last event listener; timed last event listener; ");
    EXPECT_TRUE(logged.Take().contains("BrokenFeature"));
}

TEST_F(Hub, OnlyAnActiveEventControllerHasSomethingToLose) {
    timed.hasItems = true;
    EXPECT_FALSE(hub.HasItemsToLose());
    timed.isActive = true;
    EXPECT_TRUE(hub.HasItemsToLose());
}

TEST_F(Hub, ATestersItemComesFirstAndOnlyOnce) {
    auto pictures = [&] {
        std::string text;
        for (const WinLoseItem& item : hub.GetItemsToLose({WinLossRewardIconFlag::All})) text += item.picture + " ";
        return text;
    };
    hub.GiveDebugItem({"debug"});
    // Neither hasItems nor isActive is set here, yet timed is listed.
    EXPECT_EQ(pictures(), "debug timed last event ");
    EXPECT_EQ(pictures(), "timed last event ");
}
