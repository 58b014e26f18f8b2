/*
 * Renders an exchange as text, the request first; secrets are masked in the finished text of the
 * answer, so that body, headers and error are covered alike.
 */
#include "HttpResponse.h"

std::string HttpResponse::ToText() const {
    std::string text =
        fmt::format("Round Trip Time: {} seconds\nResponse Code: {}\n", RoundTripTimeMilliseconds / 1000.0, ResultCode);
    if (!ErrorResultString.empty()) text += "Error: " + ErrorResultString + "\n";
    text += "Body: " + Body + "\nHeaders:\n";
    for (auto& [name, value] : Headers) text += name + ": " + value + "\n";
    return MaskSecrets(text);
}

std::string HttpReport::ToText() const {
    return "----- Request " + Request.ToText() + "\n----- Response -----\n" + Response.ToText();
}
