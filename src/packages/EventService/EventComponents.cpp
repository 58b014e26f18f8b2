/*
 * Turns the JSON parts of an event's content into typed models and answers simple questions about
 * them. `Add()` takes one part at a time, unwraps its type, id and data, and either keeps the data
 * as the view or lets the reader for that type fill the matching table. The `Describe()` methods
 * tell the JSON reader which members a model has and which it can't do without. Whatever can't be
 * used leaves `Add()` as a DataError.
 */
#include "EventComponents.h"

#include <charconv>

void ComponentCollectableItemsModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("type", type).Required();
    fields("itemGroupRel", itemGroupRel).Required();
    fields("viewRel", viewRel).Required();
}

void ComponentCriterionModel::Describe(Fields& fields) {
    fields("type", type).Required();
    fields("value", value).Required();
}

void ComponentLevelGroupsModel::Describe(Fields& fields) { fields("levels", levels).Required(); }

void GoalRule::Value::Describe(Fields& fields) {
    fields("label", label);
    fields("id", id);
    fields("value", value);
}

void GoalRule::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("collectableItemRel", collectableItemRel).Required();
    fields("type", type).Required();
    fields("comparator", comparator).Required();
    fields("formulaType", formulaType).Required();
    fields("values", values).Required();
}

// The progress stands on the left and the target on the right: with ">=" and a target of 40, a
// progress of 40 holds and 39 does not.
static const std::map<std::string_view, bool (*)(int, int)> comparators = {
    {"<", [](int progress, int target) { return progress < target; }},
    {"<=", [](int progress, int target) { return progress <= target; }},
    {"=", [](int progress, int target) { return progress == target; }},
    {">=", [](int progress, int target) { return progress >= target; }},
    {">", [](int progress, int target) { return progress > target; }},
};

// An unknown comparator gives false just as a missed target does; `HasKnownComparator()` tells the
// two apart.
bool GoalRule::Holds(int progress, int target) const {
    auto holds = comparators.find(comparator);
    return holds != comparators.end() && holds->second(progress, target);
}

bool GoalRule::HasKnownComparator() const { return comparators.contains(comparator); }

void ComponentGoalsModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("goalType", goalType);
    fields("rules", rules).Required();
}

void CreditableItem::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("currency", currency).Required();
    fields("creditType", creditType).Required();
    fields("quantity", quantity).Required();
}

// This hides the `Describe()` of CreditableItem, so the inherited members have to be listed again.
// Here they are not required.
void RewardCredit::Describe(Fields& fields) {
    fields("currency", currency);
    fields("creditType", creditType);
    fields("quantity", quantity);
    fields("fallbackItems", fallbackItems);
}

void RewardRule::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("comparator", comparator).Required();
    fields("goalRel", goalRel);
}

void ComponentRewardsModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("rules", rules).Required();
    fields("credits", credits).Required();
    fields("type", type).Required();
    fields("rewardViewRel", rewardViewRel).Required();
    fields("iapId", iapId);
    fields("additionalUnlockCriteria", additionalUnlockCriteria);
}

// ---- Reading them ----

template<auto table> static void ReadInto(EventComponents& components, const std::string& rel, const Json& data) {
    // The model is filled apart from the table, so if reading throws, the table keeps what it had
    // under this id. A part that comes again replaces the whole earlier model, and members that it
    // now lacks fall back to their defaults.
    std::remove_reference_t<decltype((components.*table)[rel])> model;
    FromJson(data, model, {.anyCase = true});
    (components.*table)[rel] = std::move(model);
}

// Accepts a part without keeping it. A type that has no entry in `readers` at all makes `Add()`
// throw instead.
static void Ignore(EventComponents&, const std::string&, const Json&) {}

// By the type of the part. A new type needs an entry here, beside its table in EventComponents.
static const std::map<std::string_view, void (*)(EventComponents&, const std::string&, const Json&)> readers = {
    {"collectable-item-v1", &ReadInto<&EventComponents::collectableItems>},
    {"criterion-v1", &ReadInto<&EventComponents::criteria>},
    {"level-group-v1", &ReadInto<&EventComponents::levelGroups>},
    {"goal-v3", &ReadInto<&EventComponents::goals>},
    {"reward-v2", &ReadInto<&EventComponents::rewards>},
    // The server may list these as well; nothing in the game depends on them.
    {"distribution-v2", &Ignore},
    {"task-v1", &Ignore},
    {"item-distribution-v1", &Ignore},
    {"item-group-v1", &Ignore},
    {"level-criteria-group-v1", &Ignore},
    {"level-criterion-v1", &Ignore},
    {"tier-v1", &Ignore},
};

void EventComponents::Add(const Json& component, const std::string& viewType) {
    struct {
        std::string type, rel;
        Json data;
        void Describe(Fields& fields) {
            fields("type", type).Required();
            fields("rel", rel).Required();
            fields("data", data).Required();
        }
    } part;
    FromJson(component, part);
    // The tables are keyed by the id, so a part without one could not be referred to.
    if (part.rel.empty() || !part.data.is_object())
        throw DataError(fmt::format("a part of the type \"{}\" has no id or no data", part.type));
    // The view's type differs from event to event, so it is compared here and needs no reader. If
    // several parts have it, the last one stays.
    if (part.type == viewType) return void(view = std::move(part.data));
    auto reader = readers.find(part.type);
    if (reader == readers.end()) throw DataError(fmt::format("there are no parts of the type \"{}\"", part.type));
    // A reader knows neither the type nor the id, so they are put before its message, as in:
    // goal-v3 "G1": and then what was wrong.
    try {
        reader->second(*this, part.rel, part.data);
    } catch (const DataError& error) {
        throw DataError(fmt::format("{} \"{}\": {}", part.type, part.rel, error.what()));
    }
}

// Gives the first criterion of that type whose whole value is a number. Others are passed over,
// and the search goes on.
std::optional<int> EventComponents::Criterion(const std::string& name) const {
    for (auto& [rel, criterion] : criteria) {
        const char *begin = criterion.value.data(), *end = begin + criterion.value.size();
        int number = 0;
        // Both the end and the error code must match: "12" gives 12, while "12a" stops too early,
        // and an empty or too large number has an error code.
        if (criterion.type == name && std::from_chars(begin, end, number) == std::from_chars_result{end, std::errc()})
            return number;
    }
    return std::nullopt;
}
