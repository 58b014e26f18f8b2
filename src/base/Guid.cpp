#include "Guid.h"

#include <charconv>
#include <openssl/rand.h>

static constexpr std::size_t hyphenPlaces[] = {8, 13, 18, 23};

Guid Guid::New() {
    Guid guid;
    if (RAND_bytes(guid.bytes.data(), int(guid.bytes.size())) != 1)
        throw std::runtime_error("the system gives no random numbers");
    guid.bytes[6] = (guid.bytes[6] & 0x0F) | 0x40;  // the version
    guid.bytes[8] = (guid.bytes[8] & 0x3F) | 0x80;  // the variant
    return guid;
}

std::optional<Guid> Guid::TryParse(std::string_view text) {
    if ((text.starts_with('{') && text.ends_with('}')) || (text.starts_with('(') && text.ends_with(')')))
        text = text.substr(1, text.size() - 2);
    bool hasHyphens = text.size() == 36 && std::ranges::all_of(hyphenPlaces, [&](auto at) { return text[at] == '-'; });
    std::string digits = hasHyphens ? Replaced(std::string(text), "-", "") : std::string(text);
    Guid guid;
    if (digits.size() != 2 * guid.bytes.size()) return std::nullopt;
    for (std::size_t i = 0; i < guid.bytes.size(); ++i) {
        const char* pair = &digits[2 * i];
        if (std::from_chars(pair, pair + 2, guid.bytes[i], 16).ptr != pair + 2) return std::nullopt;
    }
    return guid;
}

Guid Guid::FromText(const std::string& text) {
    if (auto guid = TryParse(text)) return *guid;
    throw DataError("expected a GUID like \"3f2504e0-4f89-41d3-9a0c-0305e82c3301\"");
}

std::string Guid::ToText() const {
    std::string text = ToHex({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    for (std::size_t at : hyphenPlaces) text.insert(at, "-");
    return text;
}
