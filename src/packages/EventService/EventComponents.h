#pragma once
#include "base/Base.h"

template<class T> using ByRel = JsonObject<std::string, T, void, void>;  // in the order in which they came

// ---- What the parts of an event's content hold ----

struct ComponentCollectableItemsModel {  // something that the player collects in this event
    std::string type, itemGroupRel, viewRel;
    void Describe(Fields& fields);
};

struct ComponentCriterionModel {
    std::string type, value;
    void Describe(Fields& fields);
};

struct ComponentLevelGroupsModel {
    std::vector<int> levels;
    void Describe(Fields& fields);
};

// Compares what was collected of an item with a number, which a formula makes of the values.
struct GoalRule {
    static constexpr auto constantType = "constant-type";  // the formula of a rule with one value, which is the number
    struct Value {
        std::string label, id;
        int value = 0;
        void Describe(Fields& fields);
    };
    std::string collectableItemRel, type, comparator, formulaType;
    std::vector<Value> values;

    bool Holds(int progress, int target) const;  // never by a comparator that nobody knows
    bool HasKnownComparator() const;
    void Describe(Fields& fields);
};

struct ComponentGoalsModel {
    std::string goalType;
    std::vector<GoalRule> rules;
    void Describe(Fields& fields);
};

struct CreditableItem {
    std::string currency, creditType;
    int quantity = 0;
    void Describe(Fields& fields);
};

struct RewardCredit : CreditableItem {
    std::vector<CreditableItem> fallbackItems;
    void Describe(Fields& fields);
};

struct RewardRule {
    static constexpr auto isGoalComplete = "isGoalComplete", areAllGoalsComplete = "areAllGoalsComplete";
    std::string comparator, goalRel;
    bool HasKnownComparator() const { return comparator == isGoalComplete || comparator == areAllGoalsComplete; }
    void Describe(Fields& fields);
};

struct ComponentRewardsModel {
    std::vector<RewardRule> rules;
    std::vector<RewardCredit> credits;
    std::string type, rewardViewRel;
    std::string iapId;                     // the store's product that sells it; empty: none
    std::string additionalUnlockCriteria;  // for the event's type to understand
    void Describe(Fields& fields);
};

// ---- All of them ----

// The parts of one event's content: {"type": "goal-v3", "rel": "G1", "data": {...}}.  They refer to each other by
// "rel". A part stays when a later version of the content no longer lists it.
struct EventComponents {
    ByRel<ComponentCollectableItemsModel> collectableItems;
    ByRel<ComponentCriterionModel> criteria;
    ByRel<ComponentLevelGroupsModel> levelGroups;
    ByRel<ComponentGoalsModel> goals;
    ByRel<ComponentRewardsModel> rewards;
    Json view;  // the data of the part that has the texts and pictures of this type of event; null without one

    void Add(const Json& component, const std::string& viewType);  // throws DataError
    std::optional<int> Criterion(const std::string& name) const;
};
