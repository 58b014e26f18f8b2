#pragma once
#include "game/debug/EventCalendar.h"
#include "game/events/SharedEvent.h"
#include "game/events/home/EventMedallion.h"
#include "game/home/HomeBench.h"
#include "game/menu/IAdsFlow.h"

// The running game with events of the calendar, as if the server had sent them.
struct EventBench : HomeBench, IAdsFlow {
    EventService& events = *Project().EventService;
    bool watchesAds = true;

    EventBench() {
        Project().Player->SetLevelToPlay(30);
        MenuServices::Current().ads = this;
    }
    // With an hour behind it and two days to go.  `change` may alter it first.
    template<class T>
    T& Offer(const std::string& name, const std::function<void(EventModel&)>& change = [](EventModel&) {}) {
        std::string id = name;
        for (EventModel& entry : ServiceManager::Get<EventCalendar>()->AllEntries("en"))
            if (entry.ContentId == name) {
                change(entry);
                events.TakeUp(entry);
                id = entry.ContentId;
            }
        return *events.GetEventById(id).As<T>();
    }
    // Whoever reaches the level of an event after its end, and then starts the game again, hears nothing of it.
    void ExpectSilenceForLatecomers(SharedEvent& event) {
        event.EndTime = event.Now() - 1s;
        for (const char* level : {"99", "1"}) {
            for (auto& [rel, criterion] : event.Components.criteria) criterion.value = level;
            event.Initialise();
            events.UpdateEvents();
            EXPECT_TRUE(event.IsInState(EventStates::Terminated)) << "from level " << level;
        }
    }
    // What analytics would be told of a level that has ended now, and that brought one star.
    static std::map<std::string, int> EarnedInLevel(const std::string& mode = "main_progression") {
        LevelAccountData level;
        level.Mode = mode;
        level.StarsEarned = 1;
        LevelReport report = {level, level.Earned};
        Made<MetaGameHandler>().AddToLevelReport(report);
        return level.Earned;
    }
    int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }
    Ref<EventMedallion> Medallion() { return game.engine.Root().GetInChildren<EventMedallion>(); }
    bool OpensByItself(const std::string& popup) {
        return WaitFor(
            [&] { return CurrentPopup() && CurrentPopup()->Object().name == popup && CurrentPopup()->IsAtRest(); });
    }
    void ClosePopup() {
        CurrentPopup()->Escape();
        ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    }

    bool IsAdAvailableForPlacement(const std::string&) const override { return true; }
    void RequestAd(const std::string&, const std::string&) override {}
    Task<AdOutcome> TryShowAd(std::string, std::string) override { co_return {watchesAds}; }
};
