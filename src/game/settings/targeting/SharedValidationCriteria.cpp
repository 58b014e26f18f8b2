/*
 * Looks up the validators once, at construction, and drops the keys that have none. IsMet then
 * asks every remaining pair, even after one has failed; with no pairs it is true.
 */
#include "SharedValidationCriteria.h"

#include "IPlayerFacts.h"

SharedValidationCriteria::SharedValidationCriteria(const IPlayerFacts& facts, Properties properties) : facts(&facts) {
    for (auto& [key, value] : properties)
        if (const CriteriaValidator* validator = FindCriteriaValidator(key))
            rules.emplace_back(validator, std::move(value));
}

bool SharedValidationCriteria::IsMet() const {
    bool isMet = true;
    for (const auto& [validator, value] : rules) isMet &= validator->IsMet(*facts, value);
    return isMet;
}
