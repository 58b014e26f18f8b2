/*
 * Tries DateTime's own format first and then curl's parser, whose -1 for an unreadable text gives
 * no date, like any time before 1970.
 */
#include "HttpDate.h"

#include <curl/curl.h>

std::optional<DateTime> ParseHttpDate(const std::string& text) {
    try {
        return DateTime::FromText(text);
    } catch (const DataError&) {}
    std::time_t time = curl_getdate(text.c_str(), nullptr);
    if (time < 0) return {};
    return DateTime::FromEpochSeconds(time);
}
