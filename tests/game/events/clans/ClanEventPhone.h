#pragma once
#include "game/events/EventPhone.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

inline Task<> JoinOpenClan(TestServer& server) {
    const std::string id = server.With([](World& world) {
        return *world.db.Value<std::string>(
            "SELECT id FROM clan_facts WHERE NOT require_approval ORDER BY minimum_level LIMIT 1");
    });
    ClanController& clans = *SocialServices::Current().clans;
    const auto clan = co_await clans.GetClanData(id);
    (void)co_await clans.JoinClan(clan.data.clan, "a test");
}

// Its player can join the clans of the server, which take part in the event.
template<class T> struct ClanEventPhone : EventPhone<T> {
    using EventPhone<T>::phone, EventPhone<T>::server, EventPhone<T>::calendar, EventPhone<T>::Await,
        EventPhone<T>::UntilState, EventPhone<T>::Event;

    static ClanController& Clans() { return *SocialServices::Current().clans; }
    void Start(const std::string& event) {
        RunningGame::HaveGifts();
        phone.Reach(30);
        do Await(calendar.StartNow(event, 60));  // on a busy machine its content may come too late
        while (!Event());
        UntilState(EventStates::Promote);
    }
    void JoinClan() { Await(JoinOpenClan(server)); }
};
