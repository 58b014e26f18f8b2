/*
 * Walks a whole JSON tree and complains of each name in it that the loaded content does not have.
 * What a text must name depends on the key that it stands under, so Check hands that key down
 * through lists and objects, along with a readable place for the complaint. Objects that describe
 * a property leave the walk and are parsed as a whole, since what their value names depends on the
 * type of the property. A complaint does not end the walk, so one run can report many names.
 */
#include "NameCheck.h"

#include "game/board/rules/Selectors.h"

namespace {
using Keys = std::set<std::string>;

// The keys of texts, and of lists of texts, that name a kind of entity.
const Keys keysOfKinds = {"boardTileTemplateId",
                          "checkStagesForCombinationOfTemplateIDs",
                          "conflictingIDs",
                          "entityIDsToIgnore",
                          "entitySpawnIDs",
                          "excludedEntityIDs",
                          "forbiddenIDs",
                          "gapEntityID",
                          "ignoredEntityIDs",
                          "mustBeBelowEntityIDs",
                          "replacementObjectiveEntityId",
                          "requiredContainedTemplateIDs",
                          "requiredDamagingEntityIDs",
                          "requiredEntityIdInSameLocation",
                          "requiredEntityTypes",
                          "requiredTemplateIDs",
                          "SpawnedTemplateId",
                          "templateID",
                          "tokenIDsToSpawn"};
const Keys keysOfEntities = {"combinedEntity", "entity", "entries", "options", "targetEntityData", "tiles", "tokens"};
// Keys whose text is the name of a selector; IsSelector decides, not the content.
const Keys keysOfSelectors = {"origin", "predicateSelector", "selector"};
// Goals may name these, though they are families and not entries of the library, so ExpectKind
// lets them pass.
const std::vector<Name> families = {"SpecialLineBomb", "SpecialWildcard"};  // of specials, in goals

// Keeps references only, so the content and the complaints must outlive it.
class NameCheck {
public:
    NameCheck(const MatchContent& content, Complaints& complaints) : content(content), complaints(complaints) {}

    // `owner` is the key that the value stands under, or the list that it is in.
    void Check(const std::string& place, const std::string& owner, const Json& value) {
        // The items of a list keep the key of the list as owner, so each text in "templateID":
        // ["a", "b"] is checked like a single one. The index comes from the distance between
        // addresses, as a JSON array lies in one block. Numbers, booleans and nulls pass
        // unchecked.
        if (value.is_array())
            for (const Json& item : value) Check(fmt::format("{}[{}]", place, &item - &value[0]), owner, item);
        else if (value.is_object())
            CheckObject(place, owner, value);
        else if (value.is_string())
            CheckName(place, owner, value.get<std::string>());
    }

private:
    void CheckObject(const std::string& place, const std::string& owner, const Json& object) {
        // Returns at once: the keys inside a property are not checked by the general rules.
        if (owner == "properties" || owner == "requiredProperties") return CheckProperty(place, object);
        for (auto& [key, value] : object.items()) {
            // Here the key itself is the name to check, not only what stands under it.
            if (owner == "rules" && value.is_array() && key != "actions") ExpectKind(place, key);  // a map of targets
            if (key == "id" && keysOfEntities.contains(owner)) ExpectKind(place + ".id", value);
            // The place starts as the file and ": ", so the first key gets no dot before it:
            // "a.json: tiles[2].id".
            Check(place + (place.ends_with(": ") ? "" : ".") + key, key, value);
        }
    }

    void CheckName(const std::string& place, const std::string& key, const std::string& name) {
        if (keysOfKinds.contains(key)) ExpectKind(place, name);
        if (keysOfSelectors.contains(key)) Expect(IsSelector(name), place, "selector", name);
        if (key == "areaPatternID") Expect(content.areaPatterns.TryGet(name), place, "area pattern", name);
        if (key == "requiredObjective") ExpectSubObjective(place, name);
    }

    void CheckProperty(const std::string& place, const Json& json) {
        complaints.Collect(place, [&] {
            auto property = GridEntityPropertyData::FromJson(json);
            // A negative type means that the name was not found; throwing here keeps TypeName and
            // ValueText from being asked about it.
            if (property.type < 0) throw DataError("there is no property " + json["name"].dump());
            std::string name = property.TypeName(), value = property.ValueText();
            if (name.ends_with("MatchCategory"))
                for (const std::string& color : Split(value, ",")) ExpectColor(place, color);
            // The sub-objective is looked up by the whole text of the value, which is not split at
            // commas as colours are.
            if (name == "TokenSubObjective") ExpectSubObjective(place, value);
        });
    }

    void ExpectKind(const std::string& place, const std::string& id) {
        Expect(content.library.TryGet(id) || Contains(families, Name(id)), place, "kind of entity", id);
    }
    void ExpectColor(const std::string& place, const std::string& color) {
        // "Random" is accepted without a group of patterns, since it names no colour of its own.
        bool isKnown = color == "Random" || content.gridPatterns.TryGetPatternGroupForCategory(color);
        Expect(isKnown, place, "colour in GridPatterns", color);
    }
    void ExpectSubObjective(const std::string& place, const std::string& id) {
        auto* type = content.tokenSubObjectiveTypes.TryGetRawDataFromSubID(id);
        Expect(type, place, "sub-objective", id);
        // Asked only when the type exists, so an unknown name gets one complaint and not two.
        if (type) Expect(!type->entities.empty(), place, "entity in the sub-objective", id);
    }
    void Expect(bool isThere, const std::string& place, const char* what, const std::string& name) {
        if (!isThere) complaints.Add(place, fmt::format("there is no {} \"{}\"", what, name));
    }

    const MatchContent& content;
    Complaints& complaints;
};
}

void CheckNames(const std::string& file, const Json& json, const MatchContent& content, Complaints& complaints) {
    NameCheck(content, complaints).Check(file + ": ", "", json);
}
