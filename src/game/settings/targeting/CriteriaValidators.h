#pragma once
// The registry of validators: for each key of a rule, the kind of value that it takes and how that is compared with
// the player.  A new rule is one row in CriteriaValidators.cpp.
#include "BehaviourRules.h"
#include "base/Guid.h"

// The value of a rule.  It is absent where JSON held an empty object or array.
using CriteriaProperty = std::variant<std::monostate, bool, int, std::int64_t, float, std::string,
                                      std::vector<std::string>, Guid, Duration, PurchaseGroup, CountGroup,
                                      AdWatchBehaviour, LevelPlayBehaviour, BrowsingBehaviours, PurchaseBehaviour>;

class CriteriaValidator {
public:
    template<class T> static CriteriaValidator Of(auto isMet) {
        return {CriteriaProperty(T()).index(),
                [isMet](const IPlayerFacts& facts, const CriteriaProperty& value) -> bool {
                    return isMet(facts, std::get<T>(value));
                }};
    }

    // Only its exact kind: no value is converted, and one of another kind is never met.
    bool Accepts(const CriteriaProperty& value) const { return value.index() == kind; }
    bool IsMet(const IPlayerFacts& facts, const CriteriaProperty& value) const {
        return Accepts(value) && isMet(facts, value);
    }

private:
    using Comparison = std::function<bool(const IPlayerFacts&, const CriteriaProperty&)>;
    CriteriaValidator(std::size_t kind, Comparison isMet) : kind(kind), isMet(std::move(isMet)) {}

    std::size_t kind;
    Comparison isMet;
};

const CriteriaValidator* FindCriteriaValidator(const std::string& key);  // null for an unknown key; case matters
