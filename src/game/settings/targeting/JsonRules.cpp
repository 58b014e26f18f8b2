#include "JsonRules.h"

#include <charconv>

// ---- Time spans ----

static std::optional<std::int64_t> ReadDigits(std::string_view digits, std::uint64_t largest) {
    std::uint64_t number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error != std::errc() || end != digits.data() + digits.size() || number > largest) return {};
    return std::int64_t(number);
}

static std::optional<Duration> ReadUnsignedTimeSpan(const std::string& text) {
    constexpr std::uint64_t mostDays = std::chrono::floor<std::chrono::days>(Duration::max()).count() - 1;
    constexpr std::size_t fractionDigits = 7;  // one tick
    std::vector<std::string> parts = Split(text, ":");
    if (parts.size() == 1) parts = {text + ".0", "0"};
    if (parts.size() == 2) parts.push_back("0");
    if (parts.size() != 3) return {};

    std::vector<std::string> front = Split(parts[0], "."), back = Split(parts[2], ".");
    if (front.size() == 1) front.insert(front.begin(), "0");
    if (back.size() == 1) back.push_back("0");
    if (front.size() != 2 || back.size() != 2 || back[1].empty() || back[1].size() > fractionDigits) return {};
    back[1].resize(fractionDigits, '0');

    auto days = ReadDigits(front[0], mostDays), hours = ReadDigits(front[1], 23), minutes = ReadDigits(parts[1], 59),
         seconds = ReadDigits(back[0], 59), ticks = ReadDigits(back[1], 9'999'999);
    if (!days || !hours || !minutes || !seconds || !ticks) return {};
    return *days * 24h + *hours * 1h + *minutes * 1min + *seconds * 1s + Duration(*ticks);
}

std::optional<Duration> TryParseTimeSpan(std::string_view text) {
    std::string span = Trimmed(text);
    bool isNegative = span.starts_with('-');
    if (isNegative || span.starts_with('+')) span.erase(0, 1);
    auto length = ReadUnsignedTimeSpan(span);
    return length && isNegative ? -*length : length;
}

// ---- Flattening ----

static CriteriaProperty ReadLeaf(const std::string& key, const Json& leaf) {
    if (leaf.is_boolean()) return leaf.get<bool>();
    if (leaf.is_number_float()) return leaf.get<float>();
    if (leaf.is_number()) {
        if (leaf.get<double>() < INT_MIN || leaf.get<double>() > INT_MAX)
            throw DataError(key + ": the number is too large");
        return leaf.get<int>();
    }
    if (!leaf.is_string()) throw DataError(fmt::format("Unsupported JSON token type {}", leaf.type_name()));
    const auto& text = leaf.get_ref<const std::string&>();
    if (auto guid = Guid::TryParse(text)) return *guid;
    if (auto span = TryParseTimeSpan(text)) return *span;
    return text;
}

namespace {
struct RuleFlattener {
    SharedValidationCriteria::Properties properties;
    std::unordered_map<std::string, std::size_t> places;  // of the keys in `properties`

    void AddChildren(const std::string& prefix, const Json& parent) {
        for (const auto& child : parent.items()) Add(prefix + child.key(), child.value());
    }

    void Add(const std::string& key, const Json& value) {
        if (value.is_null()) return;
        if (value.is_structured() && !value.empty()) return AddChildren(key + ":", value);
        auto [place, isNew] = places.emplace(key, properties.size());
        if (isNew) properties.emplace_back(key, std::monostate());
        if (!isNew && !value.is_structured()) throw DataError("Key duplication: " + key);
        properties[place->second].second = value.is_structured() ? CriteriaProperty() : ReadLeaf(key, value);
    }
};
}

SharedValidationCriteria::Properties FlattenJsonRules(const Json& rules) {
    if (!rules.is_object() && !rules.is_null()) throw DataError("expected an object");
    RuleFlattener flattener;
    flattener.AddChildren("", rules);
    return std::move(flattener.properties);
}
