/*
 * Turns the JSON list of entity kinds into definitions whose rules hold ready-made actions. The
 * raw structs mirror the JSON, ReadRule builds a rule from one of them, and ReadRuleData moves
 * some of its data to the definition. The constructor joins these, first with a kind's own rules
 * and then with those of the kind it is like. Afterwards the definitions are only looked up by
 * template ID.
 */
#include "GridEntityLibrary.h"

namespace {
struct RawActionData {
    GridEntityActionType type = GridEntityActionType::None;
    Json data;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("data", data);
    }
};
struct RawGridEntityRuleData {
    GridEntityRuleID id{};
    GridEntityRulePredicateType predicate = GridEntityRulePredicateType::IfNotRemoved;
    GridEntityActionType action = GridEntityActionType::None;
    std::vector<RawActionData> actions;
    Json data;
    void Describe(Fields& fields) {
        fields("id", id).Required();
        fields("predicate", predicate);
        fields("action", action);
        fields("actions", actions);
        fields("data", data);
    }
};
struct RawGridEntityDefinition {
    Name id, like;
    // Left as JSON so that each rule is read under its own place, and a mistake in one does not
    // lose the others.
    std::vector<Json> rules;
    void Describe(Fields& fields) {
        fields("id", id).Required();
        fields("like", like);
        fields("rules", rules).Required();
    }
};

// Only BlocksMove and DynamicZ keep data on the definition; for other rules the data is not looked
// at. DynamicZ creates its entry even when the data leaves all fields at their defaults.
void ReadRuleData(const RawGridEntityRuleData& raw, GridEntityRuleDefinition& definition, const JsonStyle& style) {
    if (raw.id == GridEntityRuleID::BlocksMove) {
        struct {
            int yOffset = 0;
            void Describe(Fields& fields) { fields("yOffset", yOffset); }
        } blocksMove;
        FromJson(raw.data, blocksMove, style);
        definition.yOffset = blocksMove.yOffset;
    } else if (raw.id == GridEntityRuleID::DynamicZ)
        FromJson(raw.data, definition.dynamicZ.emplace(), style);
}

GridEntityRule ReadRule(const Json& json, GridEntityRuleDefinition& definition, const JsonStyle& style) {
    RawGridEntityRuleData raw;
    FromJson(json, raw, style);
    // Valid ids run from 0 to one less than the number of names: with 40 names, 39 passes and 40
    // is refused.
    if (int(raw.id) < 0 || int(raw.id) >= int(NamesOf(raw.id).names.size()))
        throw DataError("id: there is no such rule");
    if (raw.action != GridEntityActionType::None) {  // then the list does not count
        // The list is about to be replaced by the single action, so its key is reported as unread
        // to whoever asked for such keys. The single action gets empty data, not that of the rule.
        if (style.unknown && !raw.actions.empty()) style.unknown("actions");
        raw.actions = {{raw.action, {}}};
    }

    GridEntityRule rule{raw.id, PredicateOf(raw.predicate), {}};
    for (const RawActionData& action : raw.actions)
        if (auto created = GridActionTypes::All().Create(action.type, action.data, style))
            rule.actions.push_back(std::move(created));
    // A null predicate cannot be asked whether an action should run, so it is allowed only for a
    // rule without actions.
    if (!rule.predicate && !rule.actions.empty()) throw DataError("FilledTop is no condition for actions");
    // The constructor adds the id to the set only after this returns. So the first rule of an id
    // sets the data and later ones leave it alone, in line with GetRuleByID, which also gives the
    // first.
    if (!definition.ids.Has(raw.id)) ReadRuleData(raw, definition, style);
    return rule;
}
}

GridEntityLibrary::GridEntityLibrary(const Json& json, Complaints& complaints) {
    if (!json.is_array()) throw DataError("expected [...]");
    // Keeps the JSON because the built actions have a single owner and cannot be copied: a kind
    // that is like another builds its own from the same text.
    std::unordered_map<Name, std::vector<std::pair<GridEntityRuleID, Json>>> rulesOf;  // for the kinds that are like it
    for (const Json& item : json) {
        std::string place = fmt::format("GridEntityLibrary[{}]", &item - &json[0]);
        complaints.Collect(place, [&] {
            RawGridEntityDefinition raw;
            FromJson(item, raw, complaints.Style(place));
            // Collect holds the place by reference, so complaints made from here on carry the id
            // as well as the index.
            place += " " + raw.id.ToText();
            auto [entry, isNew] = definitions.try_emplace(raw.id);
            if (!isNew) throw DataError("there are two definitions of \"" + raw.id.ToText() + "\"");
            GridEntityRuleDefinition& definition = entry->second;
            auto add = [&](const Json& rule, const JsonStyle& style) {
                definition.rules.push_back(ReadRule(rule, definition, style));
                // Adding the id last matters twice: ReadRule must not see its own rule as already
                // present, and a rule that throws leaves no id behind.
                definition.ids.Add(definition.rules.back().id);
                rulesOf[raw.id].emplace_back(definition.rules.back().id, rule);
            };
            for (const Json& rule : raw.rules) {
                std::string ruleNumber = fmt::format("{}, rules[{}]", place, &rule - &raw.rules[0]);
                complaints.Collect(ruleNumber, [&] { add(rule, complaints.Style(ruleNumber)); });
            }
            if (raw.like.empty()) return;
            // The kind itself is already in the map by now, hence the separate test against being
            // like itself. Since only earlier kinds are allowed, no circle can arise.
            if (!definitions.contains(raw.like) || raw.like == raw.id)
                throw DataError("like: there is no \"" + raw.like.ToText() + "\" further up");
            // A kind's own rule keeps out the inherited one of the same id. What is inherited is
            // also noted under the new kind, so it passes on: if B is like A and C is like B, C
            // gets A's rules too. The plain style reports no unread keys, which were told when the
            // rule was first read.
            for (auto& [id, rule] : std::vector(rulesOf[raw.like]))
                if (!definition.ids.Has(id)) add(rule, {.anyCase = true});
        });
    }
}

const GridEntityRule* GridEntityRuleDefinition::GetRuleByID(GridEntityRuleID id) const {
    auto found = std::ranges::find(rules, id, &GridEntityRule::id);
    return found == rules.end() ? nullptr : &*found;
}

const GridEntityRuleDefinition* GridEntityLibrary::TryGet(Name templateID) const {
    auto found = definitions.find(templateID);
    return found == definitions.end() ? nullptr : &found->second;
}

const GridEntityRuleDefinition* GridEntityLibrary::GetGridEntityDefinition(Name templateID) const {
    auto* definition = TryGet(templateID);
    // The log does not replace the check: callers still get null.
    if (!definition)
        LogOnce(LogLevel::Error, "Failed to retrieve definition for entity with template ID " + templateID.ToText());
    return definition;
}
