#pragma once
#include "game/account/Phone.h"
#include "game/debug/EventCalendar.h"
#include "game/framework/popups/PopupManager.h"

// In the middle of a week, so that no league of the calendar ends during a test.
struct ServerOnWednesday : TestServer {
    explicit ServerOnWednesday(const std::string& content = Options().content) : TestServer("", content) {
        constexpr Duration week = 7 * 24h;
        const Duration since = With([](World& world) { return world.Now() - EventFile::firstMonday; });
        AdvanceClock(week - since % week + 60h);
    }
};

// A phone whose player takes part in a server's event of that type.
template<class T, class Server = TestServer> struct EventPhone : testing::Test {
    Server server;
    TemporaryFolder device;
    Phone phone{device, server};
    EventCalendar& calendar = *ServiceManager::Get<EventCalendar>();

    void Await(const AnyTask& task) {
        phone.Until("an answer", [&] { return task.IsEnded(); });
    }
    static Ref<T> Event() { return Project().EventService->GetEarliestEventByType<T>(); }
    void UntilState(const char* state) {
        phone.Until(state, [&] { return Event() && Event()->IsInState(state); });
    }
    static void CloseCurrentPopup() {
        if (Ref<AbstractPopupController> popup = CurrentScene().PopupManager->CurrentPopup()) popup->Escape();
    }
};
