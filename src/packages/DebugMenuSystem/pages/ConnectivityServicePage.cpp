/*
 * Fills a page or popup with a live connection status and the controls that override it. The
 * callbacks hold the service and act on it directly, while the live label reads it again in every
 * frame, so changes show up without a refresh. With no service, a single label says so and no
 * control is added.
 */
#include "ConnectivityServicePage.h"

#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

#include <charconv>

static std::string Responses(const QoS& qos) {
    // The average is optional, and without it the individual times are not listed either.
    if (!qos.averageTimerMilliseconds) return "Average Endpoint Response Time: N/A\nEndpoint Response Times: N/A";
    std::string text =
        fmt::format("Average Endpoint Response Time: {}mS\nEndpoint Response Times: ", *qos.averageTimerMilliseconds);
    // Times and retry counts are matched by index, so both lists must be equally long. Two entries
    // read "120mS (0 retries), 95mS (1 retries)".
    for (std::size_t i = 0; i < qos.timerMillisecondsValues.size(); ++i)
        text += fmt::format("{}{}mS ({} retries)", i ? ", " : "", qos.timerMillisecondsValues[i], qos.retryCounts[i]);
    return text;
}

static std::string Status(const ConnectivityService& service) {
    return fmt::format("Connection Status: {}\nLast Endpoint Result: {}\nNetwork Type: {}\n"
                       "Error Shelflife Time: {}mS\nConnection Override - {}\n{}",
                       TrueOrFalse(service.ConnectionStatus()), TrueOrFalse(service.LastResponseResult()),
                       service.NetworkType(), service.ErrorShelfLifeInMilliseconds(), service.ConnectivityOverrideState,
                       Responses(service.connectivityQoS));
}

void AddConnectivityControls(DebugRows& rows) {
    using enum ConnectivityOverrideStates;
    auto service = ServiceManager::Get<ConnectivityService>();
    if (!service) return void(rows.AddLabel("There is no connectivity service."));
    rows.AddLiveLabel([=] { return Status(*service); });

    rows.AddHeading("Override");
    service->SetOverrideNextSession(NoOverride);  // as the switch says, which begins anew with each visit
    auto nextSession = rows.AddToggle("Override the next session, too", false, [=](bool isOn) {
        // Switching on takes over the override in force at that moment, and switching off clears
        // the one for the next session only.
        service->SetOverrideNextSession(isOn ? service->ConnectivityOverrideState : NoOverride);
    });
    rows.BeginRow();
    for (auto [caption, state] : {std::pair("No override", NoOverride),
                                  {"Connected", OverrideToConnected},
                                  {"Unconnected", OverrideToUnconnected}})
        rows.AddButton(caption, [=] {
            service->ConnectivityOverrideState = state;
            // With the switch on, a later choice is passed on to the next session too, so it does
            // not matter whether the tester uses the switch or the button first.
            if (nextSession->IsOn()) service->SetOverrideNextSession(state);
        });

    auto shelfLife = rows.AddTextField("Error shelf life in mS");
    // Assigned after the field exists, because the callback captures the field in order to empty
    // it.
    shelfLife->onSubmitted = [=](std::string text) {
        shelfLife->entry->SetText("");
        int milliseconds = 0;
        // Text without leading digits and numbers too large for an int leave the 0 in place, so
        // they are ignored like 0 and negative numbers. Parsing stops at the first other
        // character: "250mS" sets 250.
        std::from_chars(text.data(), text.data() + text.size(), milliseconds);
        if (milliseconds > 0) service->SetErrorShelfLifeInMilliseconds(milliseconds);
    };
}

// A page is itself a DebugRows, so it can be handed to the shared function as it is.
class ConnectivityServicePage : public DebugMenuPage {
    void OnPageOpened() override { AddConnectivityControls(*this); }
};
DEBUG_PAGE(ConnectivityServicePage);
