/*
 * Turns a raw criterion from level data into an object that can be asked whether it holds. The
 * factory reads the operator, the selector and the wanted value, then ties the selector to a
 * function that fetches the current value. That function runs at each IsMet, so nothing is fetched
 * at creation.
 */
#include "LevelLoadout.h"

namespace {
struct CompareValueLoadoutCriteria : ILoadoutCriteria {
    ComparisonOperatorType comparisonType{};
    std::string selector;
    Json value;  // null: there should be none
    LevelLoadingDataRetrievalService::GetPropertyToCompare getProperty;
    void Describe(Fields& fields) {
        fields("comparisonType", comparisonType);
        fields("selector", selector);
        fields("value", value);
    }

    // The value from the data stands on the left: 5 with GreaterThan is met when the current value
    // is 0, since 5 > 0. A null value can meet Equal or NotEqual, but none of the four orderings.
    bool IsMet() const override {
        Json current = getProperty();
        switch (comparisonType) {
        case ComparisonOperatorType::Equal: return value == current;
        case ComparisonOperatorType::NotEqual: return value != current;
        case ComparisonOperatorType::GreaterThan: return !value.is_null() && value > current;
        case ComparisonOperatorType::GreaterThanOrEqual: return !value.is_null() && value >= current;
        case ComparisonOperatorType::LessThan: return !value.is_null() && value < current;
        case ComparisonOperatorType::LessThanOrEqual: return !value.is_null() && value <= current;
        }
        throw DataError("comparisonType: there is no such operator");
    }
};
}

LevelLoadingDataRetrievalService::GetPropertyToCompare
LevelLoadingDataRetrievalService::GetDataRetrievalDelegate(const std::string& selector) const {
    if (selector == "CurrentLevel") return [] { return Json(0); };
    Log(LogLevel::Error, "An invalid selector category has been parsed in the LevelLoadingDataRetrievalService. Check "
                         "the level data json.");
    throw DataError("selector: there is no \"" + selector + "\"");
}

std::unique_ptr<ILoadoutCriteria> CreateLoadoutCriteriaFromData(const RawLoadoutCriteria& raw,
                                                                const LevelLoadingDataRetrievalService& service) {
    if (raw.type != LoadoutCriteriaType::CompareValue) throw DataError("type: there are no such criteria");
    auto criteria = std::make_unique<CompareValueLoadoutCriteria>();
    FromJson(raw.data, *criteria, {.anyCase = true});
    // This has to follow FromJson, which fills the selector. An unknown selector throws here,
    // before any criteria are handed out.
    criteria->getProperty = service.GetDataRetrievalDelegate(criteria->selector);
    return criteria;
}
