/*
 * Turns nested JSON into a flat list of keys and typed values. RuleFlattener goes down through
 * filled objects and arrays, extending the key on the way, and ReadLeaf picks the type of what it
 * finds at the bottom. Null values leave no rule behind, and null as a whole gives an empty list.
 */
#include "JsonRules.h"

#include "game/records/TimeSpan.h"

static CriteriaProperty ReadLeaf(const std::string& key, const Json& leaf) {
    if (leaf.is_boolean()) return leaf.get<bool>();
    if (leaf.is_number_float()) return leaf.get<float>();
    if (leaf.is_number()) {
        // Compared as a double, because converting a larger integer to int first would change its
        // value and hide the overflow.
        if (leaf.get<double>() < INT_MIN || leaf.get<double>() > INT_MAX)
            throw DataError(key + ": the number is too large");
        return leaf.get<int>();
    }
    if (!leaf.is_string()) throw DataError(fmt::format("Unsupported JSON token type {}", leaf.type_name()));
    const auto& text = leaf.get_ref<const std::string&>();
    // The order decides the kind: plain text is what remains when neither parser accepts it.
    if (auto guid = Guid::TryParse(text)) return *guid;
    if (auto span = TimeSpan::TryParse(text)) return *span;
    return text;
}

namespace {
struct RuleFlattener {
    SharedValidationCriteria::Properties properties;
    // Holds positions rather than pointers, since the vector may move its elements as it grows.
    std::unordered_map<std::string, std::size_t> places;  // of the keys in `properties`

    void AddChildren(const std::string& prefix, const Json& parent) {
        for (const auto& child : parent.items()) Add(prefix + child.key(), child.value());
    }

    void Add(const std::string& key, const Json& value) {
        if (value.is_null()) return;
        if (value.is_structured() && !value.empty()) return AddChildren(key + ":", value);
        auto [place, isNew] = places.emplace(key, properties.size());
        if (isNew) properties.emplace_back(key, std::monostate());
        // {"A": {"B": 2}, "A:B": 1} reaches the key "A:B" twice and throws here. An empty object
        // or array doesn't throw; it resets the earlier value to the absent one.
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
