/*
 * Turns one recorded HTTP exchange into text for display. URL, headers and bodies go through
 * Shown, which masks secrets and then makes the result valid UTF-8; the JSON getters also lay the
 * body out for reading.
 */
#include "HttpTrafficMonitorItem.h"

static std::string Shown(std::string_view text) { return ValidUtf8(MaskSecrets(text)); }

static std::string ShownHeaders(const HttpHeaders& headers) {
    std::string text;
    // Name and value are joined before masking, so that MaskSecrets sees which header a value
    // belongs to.
    for (const auto& [name, value] : headers) text += Shown(name + ": " + value) + "\n";
    return text;
}

// A body that isn't JSON is shown as it came, still masked. An empty one skips the parser and
// stays empty.
static std::string ShownJson(std::string_view body) {
    try {
        return Shown(body.empty() ? "" : PrintJson(ParseJson(body), true));
    } catch (const DataError&) { return Shown(body); }
}

std::string HttpTrafficMonitorItem::Url() const { return Shown(trafficData->Request.Url); }

// Uses LoggedBody for the request, as GetJsonRequestBody does, but without laying it out anew.
std::string HttpTrafficMonitorItem::GetFormattedRawRequestData() const {
    return fmt::format("{} {}\n{}\n{}\nBytes: \n{}", RequestMethod(), Url(), GetRequestHeadersAsString(),
                       Shown(trafficData->Request.LoggedBody()), RequestBytes());
}

std::string HttpTrafficMonitorItem::GetFormattedRawResponseData() const {
    return fmt::format("Response: {}\n{}\n{}\nElapsed Time: \n{}ms\nBytes: \n{}", ResponseCode(),
                       GetResponseHeadersAsString(), Shown(trafficData->Response.Body), ElapsedTime(), ResponseBytes());
}

std::string HttpTrafficMonitorItem::GetRequestHeadersAsString() const {
    return ShownHeaders(trafficData->Request.Headers);
}

std::string HttpTrafficMonitorItem::GetResponseHeadersAsString() const {
    return ShownHeaders(trafficData->Response.Headers);
}

std::string HttpTrafficMonitorItem::GetJsonRequestBody() const { return ShownJson(trafficData->Request.LoggedBody()); }

std::string HttpTrafficMonitorItem::GetJsonResponseBody() const { return ShownJson(trafficData->Response.Body); }
