/*
 * Sends an event's giveaway calls through an adapter, as tasks of that event. Each method answers
 * at once when offline, starts a call if the last one of its kind has ended, and otherwise returns
 * the task that is still running.
 */
#include "GiveawayModule.h"

#include "LiveEvent.h"

// A call that fails, or that ends with its event, leaves the answer that says nothing.
template<class T> static Task<T> AskGiveaway(LiveEvent& event, const char* id, std::function<Task<T>()> call) {
    // Shared with the steps below, so it lives as long as either side needs it. It keeps its
    // default value unless the call gets as far as the assignment.
    auto answer = std::make_shared<T>();
    // Taking the lambda itself by value copies its captures into the coroutine, which may still
    // run when the lambda object is gone.
    auto steps = [=](this auto) -> Task<TaskWrapperResult> {
        *answer = co_await call();
        co_return TaskWrapperResult::Succeeded;
    };
    (void)co_await event.Tasks.RunTask(id, steps);
    co_return *answer;
}

template<class T> static Task<T> AnswerAtOnce(T answer) { co_return answer; }

Task<GiveawayState> GiveawayModule::GetRegistrationState() {
    if (!isOnline()) return AnswerAtOnce(GiveawayState{GiveawayRegisteredStatus::ServerNotReachable});
    if (asking.IsEnded())
        asking = AskGiveaway<GiveawayState>(
            event, "get-registration-state-for-giveaway",
            [adapter = adapter, url = event.PlayerData().GiveawayUrl] { return adapter->GetRegistrationState(url); });
    return asking;
}

Task<GiveawayStatus> GiveawayModule::Register(RegisterGiveawayRequest request) {
    if (!isOnline()) return AnswerAtOnce(GiveawayStatus::ServerNotReachable);
    // While a registration runs, a second caller's request isn't sent; that caller gets the answer
    // to the first.
    if (registering.IsEnded())
        registering = AskGiveaway<GiveawayStatus>(event, "register-to-giveaway",
                                                  [adapter = adapter, url = event.PlayerData().GiveawayUrl, request] {
                                                      return adapter->Register(request, url);
                                                  });
    return registering;
}

Task<GiveawaySetTicketsStatus> GiveawayModule::SetTickets(int tickets) {
    static constexpr std::string_view registrations = "/registrations";
    if (!isOnline()) return AnswerAtOnce(GiveawaySetTicketsStatus::ServerNotReachable);
    std::string url = event.PlayerData().GiveawayUrl;
    // Only the last occurrence is replaced: "a/registrations/7/registrations" becomes
    // "a/registrations/7/tickets". An address without it is used as it is.
    if (const std::size_t at = url.rfind(registrations); at != url.npos)
        url.replace(at, registrations.size(), "/tickets");
    // If a call with 5 tickets is running, asking with 7 returns the answer for the 5.
    if (sending.IsEnded())
        sending =
            AskGiveaway<GiveawaySetTicketsStatus>(event, "send-tickets-to-giveaway", [adapter = adapter, url, tickets] {
                return adapter->SetTickets(tickets, url);
            });
    return sending;
}
