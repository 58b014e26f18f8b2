#pragma once
#include "game/HastyPlayer.h"
#include "game/events/SharedEvent.h"

// What the player sees: how much he has of each thing, and how much of it he has done, bought or been given.
using Sight = std::map<std::string, int>;

// So begins the name of what both devices work towards: the one that has come further counts.
inline const std::string furthest = "furthest ";

// What a deed has changed in it, or how far it has come.
struct Entry {
    std::string once;  // names what happens once, on whichever device; empty: it counts each time
    Sight change;
    void Describe(Fields& fields) {
        fields("once", once);
        fields("change", change);
    }
};

// One of the player's devices, with a game that shows nothing until he comes home.  He does all that brings or costs
// him something, but opens no hamper whose content is drawn: each device draws another.
class PlayersDevice : Bot {
public:
    explicit PlayersDevice(GameSetup setup);

    // ---- Deeds.  With a large number there is always something to choose. ----
    struct Deed {
        const char* words;
        void (PlayersDevice::*act)(int number);
    };
    static const std::vector<Deed> Deeds, DeedsAtHome;    // the latter lead to what home pays by itself
    std::vector<Entry> Do(const Deed& deed, int number);  // returns when it is on the disk

    // ---- Screens ----
    // What events tell there of their results and their ends.  He closes it all, until he can play.
    std::vector<std::string> ComeHome();
    void EnterLevel();  // from home, and pays there for something
    void EndLevel(int number);
    std::vector<std::string> TakeTroubles();  // what no player should see

    void SetClock(DateTime now);
    std::map<std::string, DateTime> OfferEvents(int run, DateTime begin);  // new ones of all types; returns their ends
    static constexpr int firstRun = 1'000'000;                             // of the events, for the server
    void GoOnline();
    void GoOffline();
    bool Synchronise();  // false: something does not reach the server
    void BeginAsRegularPlayer();
    std::string Player();
    void SwitchPlayer(const std::string& id, const std::string& session, const std::string& secret);

    Sight Look();
    static constexpr auto tiers = "tiers of the track";  // seen are those that are full, and booked those that are paid
    using Bot::Wait;

private:
    bool Await(const std::function<bool()>& condition);
    bool Await(const AnyTask& task) {
        return Await([&] { return task.IsEnded(); });
    }
    template<class T> Ref<T> Running() { return Project().EventService->GetEarliestEventByType<T>(); }
    void Book(const std::string& once, const std::function<void()>& act);

    void EarnCoins(int number);
    void SpendCoins(int number);
    void BuyForMoney(int number);
    void OpenHamper(int number);
    void WinLevel(int number);
    void Furnish(int number);
    void CollectInEvent(int number);
    void ClaimPrizeOfEvent(int number);
    void BuyOnMarket(int number);
    void TakeOffer(int number);
    void OpenChestOfRace(int number);
    void FillTrack(int number);
    void BuyTickets(int number);
    void Bake(int number);
    void ClaimPattern(int number);
    void WinStage(int number);
    void BuyLives(int number);
    void RunRace(int number);

    void NoteResults();
    std::string WhatKeepsHimBusy();
    std::vector<EventModel> samples;  // of events
    std::vector<Entry> entries;       // of the present deed
    int run = 0;

    HastyPlayer hands{*this};
    std::set<std::string> shownResults;  // now
    std::vector<std::string> results;    // of this visit, each time that it has opened
    std::vector<std::string> troubles;
    bool isInLevel = false;
};
