#pragma once
#include "CriteriaValidators.h"
#include "IValidationCriteria.h"

// Rules as pairs of a key and a value.  They are met when every pair whose key has a validator is; other keys are
// passed over.  There is no snapshot: each evaluation asks the facts anew.
class SharedValidationCriteria : public IValidationCriteria {
public:
    using Properties = std::vector<std::pair<std::string, CriteriaProperty>>;
    SharedValidationCriteria(const IPlayerFacts& facts, Properties properties);

    bool IsMet() const override;

private:
    const Ref<const IPlayerFacts> facts;
    std::vector<std::pair<const CriteriaValidator*, CriteriaProperty>> rules;
};
