/*
 * Turns times, JSON and long texts into what the debug pages display.
 */
#include "DebugTexts.h"

std::string DebugTexts::Time(DateTime time) { return Replaced(time.ToText().substr(0, 19), "T", " "); }

// Only members of objects are dropped. Array elements stay, so that positions keep their meaning:
// [0, {"a": 0}] becomes [0, {}].
static Json WithoutZeros(Json json) {
    if (json.is_array())
        for (Json& item : json) item = WithoutZeros(item);
    if (!json.is_object()) return json;
    Json kept = Json::object();
    for (const auto& [name, value] : json.items())
        if (!value.is_null() && value != false && value != 0) kept[name] = WithoutZeros(value);
    return kept;
}

std::string DebugTexts::Shown(const Json& json) { return PrintJson(WithoutZeros(json), true); }

std::string DebugTexts::Shortened(const std::string& text) {
    constexpr std::size_t longest = 4000;
    std::string shown = Utf16Prefix(text, longest);
    // The count is in bytes, whatever unit the prefix was measured in.
    return shown == text ? shown : fmt::format("{}\n... and {} more bytes", shown, text.size() - shown.size());
}
