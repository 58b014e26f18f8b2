/*
 * Writes the state of the connectivity service into a label at each update, and passes the
 * tester's choices on to the service. Started fetches the service and listens to the toggle; the
 * other inputs arrive through the operations named in Describe. A chosen override counts at once,
 * and for the next session too while the toggle is on.
 */
#include "ConnectivityServicePage.h"

#include "engine/Widgets.h"

#include <charconv>

void ConnectivityServicePage::Started() {
    connectivityService = ServiceManager::Get<ConnectivityService>();
    overrideNextSession->changed.Add(this, &ConnectivityServicePage::OnOverrideNextSessionChanged);
}

static std::string Responses(const QoS& qos) {
    if (!qos.averageTimerMilliseconds) return "Average Endpoint Response Time: N/A\nEndpoint Response Times: N/A";
    std::string text =
        fmt::format("Average Endpoint Response Time: {}mS\nEndpoint Response Times: ", *qos.averageTimerMilliseconds);
    // Both lists go by endpoint and must be equally long: times 120 and 80 with retries 0 and 1
    // give "120mS (0 retries), 80mS (1 retries)".
    for (std::size_t i = 0; i < qos.timerMillisecondsValues.size(); ++i)
        text += fmt::format("{}{}mS ({} retries)", i ? ", " : "", qos.timerMillisecondsValues[i], qos.retryCounts[i]);
    return text;
}

void ConnectivityServicePage::Update(float) {
    if (!connectivityService) return;
    const ConnectivityService& service = *connectivityService;
    status->text = fmt::format("Connection Status: {}\nLast Endpoint Result: {}\nNetwork Type: {}\n"
                               "Error Shelflife Time: {}mS\nConnection Override - {}\n{}",
                               TrueOrFalse(service.ConnectionStatus()), TrueOrFalse(service.LastResponseResult()),
                               service.NetworkType(), service.ErrorShelfLifeInMilliseconds(),
                               service.ConnectivityOverrideState, Responses(service.connectivityQoS));
}

void ConnectivityServicePage::OnOverrideChanged(ConnectivityOverrideStates state) {
    connectivityService->ConnectivityOverrideState = state;
    // Turning the toggle on copied the choice of that moment, so a later choice has to replace it.
    if (overrideNextSession->isOn) connectivityService->SetOverrideNextSession(state);
}

void ConnectivityServicePage::OnOverrideNextSessionChanged(bool isOn) {
    connectivityService->SetOverrideNextSession(isOn ? connectivityService->ConnectivityOverrideState
                                                     : ConnectivityOverrideStates::NoOverride);
}

void ConnectivityServicePage::ErrorShelflife(std::string milliseconds) {
    shelfLife->SetText("");
    int value = 0;
    // The value stays 0 if the text has no leading number or one too large for an int, and is then
    // ignored, as a negative one is. "250ms" gives 250.
    std::from_chars(milliseconds.data(), milliseconds.data() + milliseconds.size(), value);
    if (value > 0) connectivityService->SetErrorShelfLifeInMilliseconds(value);
}

void ConnectivityServicePage::Describe(Fields& fields) {
    DebugMenuPage::Describe(fields);
    fields("status", status).Required();
    fields("overrideNextSession", overrideNextSession).Required();
    fields("shelfLife", shelfLife).Required();
    fields.Operation("OnOverrideChanged", &ConnectivityServicePage::OnOverrideChanged);
    fields.Operation("ErrorShelflife", &ConnectivityServicePage::ErrorShelflife);
}
