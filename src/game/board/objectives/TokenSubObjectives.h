#pragma once
// Goals of single entities, read from "TokenSubObjectiveTypes": what has to go before a lid opens, and what a spawner
// throws.  Entities name theirs by the property TokenSubObjective; of those that have health as well it is the count,
// so a spawner must have none.
#include "game/board/content/Complaints.h"
#include "game/board/model/GridEntityModel.h"

struct RawTokenSubObjectiveEntityData : GridEntityData {
    // Whether it has all these properties; currency that a token carries does not matter.
    bool MatchesPropertyList(std::span<const GridEntityPropertyData> properties) const;
    bool Matches(const GridEntityData& description) const {
        return TemplateID == description.TemplateID && MatchesPropertyList(description.Properties);
    }
    void Describe(Fields& fields) {
        fields("templateID", TemplateID);
        fields("properties", Properties);
    }
};

struct RawTokenSubObjectiveData {
    std::string name;
    Name subID;
    bool needToRemoveAll = false;  // each holder counts each token, and one more for each that spreads
    std::vector<RawTokenSubObjectiveEntityData> entities;

    bool AnyMatches(const GridEntityData& description) const {
        return std::ranges::any_of(entities, [&](auto& entity) { return entity.Matches(description); });
    }
    bool HasTemplate(Name templateID) const {
        return std::ranges::any_of(entities, [&](auto& entity) { return entity.TemplateID == templateID; });
    }
    int CountOn(const GridEntityModel& model) const;  // an entity that fits several kinds counts for each
    void Describe(Fields& fields) {
        fields("name", name);
        fields("subID", subID);
        fields("needToRemoveAll", needToRemoveAll);
        fields("entities", entities);
    }
};

class TokenSubObjectiveTypes {
public:
    TokenSubObjectiveTypes() = default;
    TokenSubObjectiveTypes(const Json& json, Complaints& complaints);
    const RawTokenSubObjectiveData* TryGetRawDataFromSubID(Name subID) const;  // the first one

private:
    std::vector<RawTokenSubObjectiveData> types;
};
