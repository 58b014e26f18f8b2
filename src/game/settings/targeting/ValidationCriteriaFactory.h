#pragma once
// The two ways to a SharedValidationCriteria.
#include "IValidationCriteria.h"
#include "ValidationCriteria.h"

// Converts the rules that a record sets.
class ValidationCriteriaFactory {
public:
    explicit ValidationCriteriaFactory(const IPlayerFacts& facts) : facts(facts) {}
    std::shared_ptr<const IValidationCriteria> Create(const ValidationCriteria& record) const;

private:
    const IPlayerFacts& facts;
};

// Reads rules such as {"MinSessions": 3, "WinStreak": {"Min": 2}}, of which the second has the key "WinStreak:Min".
// It never throws: rules that can't be read are logged and fit everybody, and so does null.
class JsonValidationCriteriaFactory {
public:
    explicit JsonValidationCriteriaFactory(const IPlayerFacts& facts) : facts(facts) {}
    std::shared_ptr<const IValidationCriteria> Create(const Json& rules) const;

private:
    const IPlayerFacts& facts;
};

// For the content check: rules that can't be read, keys that have no effect, and values that never fit.
std::vector<std::string> ComplaintsAboutJsonRules(const Json& rules);
template<class Entry> std::vector<std::string> ComplaintsAboutJsonRulesOf(const std::vector<Entry>& entries) {
    std::vector<std::string> complaints;
    for (const Entry& entry : entries)
        std::ranges::move(ComplaintsAboutJsonRules(entry.ValidationCriteria), std::back_inserter(complaints));
    return complaints;
}
