#pragma once
#include "game/account/Phone.h"
#include "game/debug/EventCalendar.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

// A phone whose player can join the clans of a server, which take part in an event of that type.
template<class T> struct ClanEventPhone : testing::Test {
    TestServer server;
    TemporaryFolder device;
    Phone phone{device, server};
    EventCalendar& calendar = *ServiceManager::Get<EventCalendar>();

    void Await(const AnyTask& task) {
        phone.Until("an answer", [&] { return task.IsEnded(); });
    }
    static Ref<T> Event() { return Project().EventService->GetEarliestEventByType<T>(); }
    static ClanController& Clans() { return *SocialServices::Current().clans; }
    void UntilState(const char* state) {
        phone.Until(state, [&] { return Event() && Event()->IsInState(state); });
    }
    void Start(const std::string& event) {
        RunningGame::HaveGifts();
        phone.Reach(30);
        do Await(calendar.StartNow(event, 60));  // on a busy machine its content may come too late
        while (!Event());
        UntilState(EventStates::Promote);
    }
    void JoinClan() {
        const std::string id = server.With([](World& world) {
            return *world.db.Value<std::string>(
                "SELECT id FROM clan_facts WHERE NOT require_approval ORDER BY minimum_level LIMIT 1");
        });
        Await(Join(id));
    }
    static Task<> Join(std::string id) {
        const auto clan = co_await Clans().GetClanData(id);
        (void)co_await Clans().JoinClan(clan.data.clan, "a test");
    }
    void CloseCurrentPopup() {
        if (Ref<AbstractPopupController> popup = CurrentScene().PopupManager->CurrentPopup()) popup->Escape();
    }
};
