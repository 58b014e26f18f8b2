#pragma once
// Conditions in a level's data that are compared with how the game stands when the level loads.
ENUM(LoadoutCriteriaType, CompareValue);
ENUM(ComparisonOperatorType, Equal, GreaterThan, GreaterThanOrEqual, LessThan, LessThanOrEqual, NotEqual);

struct RawLoadoutCriteria {
    LoadoutCriteriaType type{};
    Json data;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("data", data);
    }
};

struct ILoadoutCriteria {
    virtual ~ILoadoutCriteria() = default;
    virtual bool IsMet() const = 0;
};

struct LevelLoadingDataRetrievalService {
    using GetPropertyToCompare = std::function<Json()>;
    GetPropertyToCompare GetDataRetrievalDelegate(const std::string& selector) const;  // throws DataError
};

std::unique_ptr<ILoadoutCriteria> CreateLoadoutCriteriaFromData(const RawLoadoutCriteria& raw,
                                                                const LevelLoadingDataRetrievalService& service);
