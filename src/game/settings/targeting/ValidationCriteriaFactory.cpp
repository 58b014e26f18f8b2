/*
 * Builds SharedValidationCriteria from a record or from JSON, and checks JSON rules for mistakes.
 * A record goes through ForEachRule, where SetRules keeps the rules that are set; JSON goes
 * through FlattenJsonRules. Both end as the same list of keys and values, so evaluation doesn't
 * depend on where the rules came from.
 */
#include "ValidationCriteriaFactory.h"

#include "JsonRules.h"
#include "RuleFields.h"

namespace {
// Takes each rule of a record that is set.
struct SetRules {
    SharedValidationCriteria::Properties properties;

    // An optional counts as set by being present, whatever it holds. An empty StoreVendors list
    // therefore becomes a rule, while an empty plain list is left out below.
    template<class T> void operator()(const char* key, const std::optional<T>& value) {
        if (value) properties.emplace_back(key, *value);
    }
    template<class T> void operator()(const char* key, const T& value) {
        if (IsSet(value)) properties.emplace_back(key, value);
    }
    static bool IsSet(bool flag) { return flag; }
    // Zero is a real bound: MaxCoins = 0 becomes a rule and -1 doesn't.
    static bool IsSet(std::signed_integral auto bound) { return bound >= 0; }
    static bool IsSet(const std::ranges::range auto& textOrList) { return !textOrList.empty(); }
};
}

std::shared_ptr<const IValidationCriteria> ValidationCriteriaFactory::Create(const ValidationCriteria& record) const {
    SetRules set;
    ForEachRule(record, set);
    return std::make_shared<SharedValidationCriteria>(facts, std::move(set.properties));
}

std::shared_ptr<const IValidationCriteria> JsonValidationCriteriaFactory::Create(const Json& rules) const {
    SharedValidationCriteria::Properties properties;
    // The list is assigned only when flattening has finished, so a failure halfway leaves it empty
    // instead of holding some of the rules.
    Guard("targeting rules", [&] { properties = FlattenJsonRules(rules); });
    return std::make_shared<SharedValidationCriteria>(facts, std::move(properties));
}

// Uses the same flattening and lookup as the evaluation, so its complaints match what the rules
// will do in the game.
std::vector<std::string> ComplaintsAboutJsonRules(const Json& rules) {
    std::vector<std::string> complaints;
    try {
        for (const auto& [key, value] : FlattenJsonRules(rules)) {
            const CriteriaValidator* validator = FindCriteriaValidator(key);
            if (!validator)
                complaints.push_back(fmt::format("the rule \"{}\" is unknown and has no effect", key));
            else if (!validator->Accepts(value))
                complaints.push_back(fmt::format("the rule \"{}\" has a value of the wrong kind and fits nobody", key));
        }
    } catch (const DataError& error) {
        // Flattening ends before the first key is looked up, so one unreadable value makes this
        // the only complaint.
        complaints.push_back(fmt::format("the rules can't be read and fit everybody: {}", error.what()));
    }
    return complaints;
}
