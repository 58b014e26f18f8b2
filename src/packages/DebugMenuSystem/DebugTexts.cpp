#include "DebugTexts.h"

std::string DebugTexts::Time(DateTime time) { return Replaced(time.ToText().substr(0, 19), "T", " "); }

std::string DebugTexts::Shortened(const std::string& text) {
    constexpr std::size_t longest = 4000;
    std::string shown = Utf16Prefix(text, longest);
    return shown == text ? shown : fmt::format("{}\n... and {} more bytes", shown, text.size() - shown.size());
}
