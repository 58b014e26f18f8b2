/*
 * Lists the entities that have pictures, each in its different states, and the templates that no
 * view shows. AllEntityStates goes from a view's name to its template, gathers state texts from
 * the view's own transformation entries and from the list below, and builds an entity from each
 * text. The texts are the common form in between: properties as "Health=2", with an optional size
 * in front that only EntityIn understands.
 */
#include "EntityStates.h"

#include "game/board/content/GridEntityLibrary.h"
#include "game/playback/views/ViewTransformationController.h"

// What the entries of the view table do not tell.
static const std::multimap<std::string, std::string> moreStates = {
    {"StaticBlockerLarge", "size=2x2 Health=9 InitialHealth=9"},
    {"StaticBlockerLarge", "size=2x2 Health=5 InitialHealth=9"},
    {"StaticBlockerLarge", "size=2x2 Health=1 InitialHealth=9"},
    {"StaticBlockerLarge", "size=3x3 Health=12 InitialHealth=16"},
    {"ShrinkingBlockerLarge", "size=3x1 Health=3 ShrinkDirection=Left"},
    {"ShrinkingBlockerLarge", "size=2x1 Health=2 ShrinkDirection=Right"},
    {"ShrinkingBlockerLarge", "Health=1"},
    {"ShuffleBlocker", "Health=9 InitialHealth=9"},
    {"ShuffleBlocker", "Health=5 InitialHealth=9"},
    {"ShuffleBlocker", "Health=1 InitialHealth=9"},
    {"SplitHPBlocker", "SplitOrientation=A HealthSplitA=1 HealthSplitB=1"},
    {"MultiColoredStaticBlocker", "BlockerMultiMatchCategory=Red,Blue,Yellow"},
    {"MultiColoredStaticBlocker", "BlockerMultiMatchCategory=Green,Purple"},
    {"MultiColoredStaticBlocker", "BlockerMultiMatchCategory=Red,Blue,Green,Yellow,Orange,Purple"},
    {"LargeBlockerSpecial", "size=2x2 Health=3"},
    {"LargeBlockerSpecial", "size=2x2 Health=2"},
    {"LargeBlockerSpecial", "size=2x2 Health=1"},
    {"DropTokenLarge", "size=2x2"},
    {"Shelf", "Health=1"},
    {"Shelf", "size=3x1 Health=2"},
    {"Shelf", "size=3x1 Health=1 InitialHealth=2"},
    {"CoveringTile", "size=2x2 Health=12 TokenSubObjective=TokenRed Direction=Left"},
    {"CoveringTile", "size=1x2 Health=3 TokenSubObjective=StaticBlocker Direction=Up"},
    {"CoveringTile", "Health=9 TokenSubObjective=MovingBlocker Direction=Right"},
    {"CoveredObjective", "size=1x1 Width=1 Height=1"},
    {"CoveredObjective", "size=2x2 Width=2 Height=2"},
    {"RowTokenMovingBlocker", "Direction=Left"},
    {"RowTokenMovingBlocker", "Direction=Right"},
    {"GravityTile", "Direction=Down"},
    {"GravityTile", "Direction=Right"},
};

// Of the entry that shows all other states: one health more, or what the others are not.
static GridEntityPropertyData OtherThan(const std::vector<ViewTransformationController::StateEntry>& entries) {
    // A type below 0 means that nothing was found. With entries for Health 1 and 2 the result is
    // Health=3.
    GridEntityPropertyData other;
    for (auto& entry : entries)
        for (auto& property : entry.properties.all) {
            // Only the property that came first is followed; values of different properties cannot
            // be compared.
            if (other.type >= 0 && property.type != other.type) continue;
            // There is no next value after a text, so the entry without properties stays as it is.
            if (property.IsText()) return {};
            std::string value = property.ValueText();
            if (value == "True") return {Property::DisableDamageableRule, false};
            int more = std::stoi(value) + 1;
            // Copies the property for its type, then puts the raised value in; the largest one
            // wins whatever the order of the entries.
            if (other.type < 0 || more > other.value.As<int>()) other = property, other.value = PropertyValue(more);
        }
    return other;
}

static std::vector<std::string> StatesOf(const EntityViewTemplate& look, const std::string& templateID) {
    std::vector<std::string> states;
    auto* settings = look.Get<ViewTransformationController::Settings>();
    // A single entry makes no difference between states, so it adds none.
    if (settings && settings->entries.size() > 1)
        for (auto& entry : settings->entries) {
            StateProperties properties = entry.properties;
            // An entry without properties is the one for all other states. It gets a property
            // here, else its text would be empty and not tell which state is shown.
            if (auto other = OtherThan(settings->entries); properties.all.empty() && other.type >= 0)
                properties.all = {other};
            if (std::string text = properties.ToText(); !Contains(states, text)) states.push_back(text);
        }
    bool isSized = false;
    auto [first, last] = moreStates.equal_range(templateID);
    for (auto more = first; more != last; ++more) isSized |= more->second.contains("size=");
    // One size in the list is enough to drop what the view's entries gave, as those texts would
    // all stand on a single cell. Shelf thus keeps just its three lines, while GravityTile, which
    // has no sizes, adds its two to the others.
    if (isSized) states.clear();
    for (auto more = first; more != last; ++more) states.push_back(more->second);
    // Without any states the entity is still listed once, as it is.
    if (states.empty()) states.push_back("");
    return states;
}

static GridEntityData EntityIn(Name templateID, std::string state) {
    GridEntityData entity{templateID, {}, {}};
    int width = 1, height = 1;
    // The size must come first and have one digit each way, since it is read by position: in
    // "size=3x1 Health=2" the digits are at 5 and 7 and the rest begins at 9. A text that ends
    // after the size leaves no properties.
    if (state.starts_with("size=")) {
        width = state[5] - '0', height = state[7] - '0';
        state = state.size() > 9 ? state.substr(9) : "";
    }
    // Cells go column by column from 0, 0: a size of 2x2 gives (0, 0), (0, 1), (1, 0), (1, 1).
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y) entity.GridIndices.push_back({x, y});
    entity.Properties = StateProperties::FromText(state).all;
    return entity;
}

// The template whose view it is: the longest one with which its name begins.
static std::string TemplateOf(const std::string& view, const GridEntityLibrary& library) {
    std::string longest;
    // If the library has both Token and TokenSpawner, "TokenSpawnerRed" belongs to the latter. The
    // result is empty if no template fits.
    for (auto& [id, definition] : library.Definitions())
        if (view.starts_with(id.ToText()) && id.ToText().size() > longest.size()) longest = id.ToText();
    return longest;
}

std::vector<EntityState> AllEntityStates(const GridEntityLibrary& library, const EntityViewTable& views) {
    std::vector<EntityState> all;
    for (auto& [name, look] : views.Views()) {
        std::string templateID = TemplateOf(name, library);
        auto property = EntityViewTable::NamedBy(templateID);
        // A longer name than the template's is accepted only where a property explains the rest of
        // it.
        if (templateID.empty() || look.pictures.empty() || name == "Token" || (name != templateID && !property))
            continue;
        for (const std::string& state : StatesOf(look, templateID)) {
            EntityState& added = all.emplace_back(name, state, EntityIn(templateID, state));
            // What follows the template in the name is the value of that property: "TokenRed"
            // leaves "Red", which becomes the MatchCategory.
            std::string value = name.substr(templateID.size());
            if (property && !value.empty()) added.entity.Properties.push_back({*property, value});
        }
    }
    return all;
}

std::vector<std::string> EntitiesWithoutView(const GridEntityLibrary& library, const EntityViewTable& views) {
    std::set<std::string> shown = {"BoardTile"}, missing;  // the tray shows the tiles
    // Each view counts for its longest template alone, so "TokenSpawnerRed" does not make Token a
    // shown one. Views without pictures count here too.
    for (auto& [name, look] : views.Views()) shown.insert(TemplateOf(name, library));
    for (auto& [id, definition] : library.Definitions())
        if (!shown.contains(id.ToText())) missing.insert(id.ToText());
    // The set has put the names in order.
    return {missing.begin(), missing.end()};
}
