/*
 * Plays generated boards with the content files from the data folder and looks for kinds of
 * entities that do not get along. RandomBoard and BoardWith turn kinds or editor pieces into raw
 * grid data on top of EmptyBoard, CreateGrid makes a resolver of it, and the moves from Moves.h
 * drive it. What happened is then read back from the resolver's stages, by FindFault after random
 * play and by WasHit after a tool. The last test needs no board: it compares the names in two
 * catalogues with the library.
 */
#include "Moves.h"
#include "game/board/content/BoardBuilder.h"
#include "game/board/content/BoardContent.h"

#include <fstream>

#include <gtest/gtest.h>

namespace {
// The path is relative, so the tests have to run in the folder that holds "data"; a file that
// cannot be opened gives nullopt, on which the callers' value() throws.
std::optional<std::string> ReadData(const std::string& name) {
    std::ifstream file("data/" + name + ".json");
    return file ? std::optional(std::string(std::istreambuf_iterator<char>(file), {})) : std::nullopt;
}

const std::vector<Name> colors = {"Red", "Green", "Blue"};
// KindsGetAlong leaves these out of its random kinds; RandomBoard places BoardTile and SpawnerTile
// itself.
const std::vector<Name> tiles = {"BoardTile", "Gap", "SpawnerTile", "GravityTile", "ObjectiveTokenSpawned"};
const std::vector<Name> sharing = {"Cage",          "Bubble", "ContainerBlocker", "CoveringTile",
                                   "CoveringLayer", "Shelf",  "CoveredObjective"};  // with a token in their cell

// The list must not be empty, and the result refers into it, so the list has to outlive the
// result.
template<class List> auto& Any(const List& list, RandomNumberProvider& random) {
    return list[random.Next((int)std::size(list))];
}

// An entity with all properties that its kind may ask for.
GridEntityData RandomEntity(Name kind, GridIndex cell, RandomNumberProvider& random) {
    // What a kind spawns or hides. A kind that is missing here gets no TokenSubObjective at all.
    static const std::map<std::string, Name> subObjectives = {{"TokenSpawner", "MovingBlocker"},
                                                              {"BubbleSpawner", "Bubble"},
                                                              {"ChainSpawner", "Chain"},
                                                              {"RotarySpawner", "TokenCaged,{TargetColour}"},
                                                              {"RotarySpawnerQuick", "TokenCaged,{TargetColour}"},
                                                              {"CoveringTile", "TokenRed"}};
    GridEntityData entity{kind, {cell}, {}};
    auto color = Any(colors, random);
    if (kind == "Token" || kind == "ChangingToken" || kind == "TokenCaged")
        entity.Properties = {{Property::MatchCategory, color}, {Property::MultiMatchCategory, "Red,Green,Blue"}};
    else
        entity.Properties = {{Property::Health, random.Next(1, 4)},
                             {Property::BlockerMatchCategory, color},
                             {Property::BlockerMultiMatchCategory, "Red,Green,Blue"},
                             {Property::SplitOrientation, "B"},
                             {Property::HealthSplitA, 1},
                             {Property::HealthSplitB, 1},
                             {Property::SpawnType, "Egg"},
                             {Property::Direction, random.Next(2) ? Direction::Left : Direction::Right},
                             {Property::MaxRotations, 1},
                             {Property::SpawnOnRotateTo, "0,1"},
                             {Property::SpawnsPerMove, 2}};
    if (auto found = subObjectives.find(kind.ToText()); found != subObjectives.end())
        entity.Properties.push_back({Property::TokenSubObjective, found->second});
    return entity;
}

// Has no tiles or tokens yet, just a default distribution in which the three colours have the same
// share; both kinds of test boards start from it.
RawGridData EmptyBoard(int size) {
    RawGridData raw{.width = size, .height = size, .defaultDistributionSet = "set"};
    auto& set = raw.distributionSets.emplace_back();
    set.id = "set";
    for (Name color : colors) set.randomItems.push_back({{"Token", {}, {{Property::MatchCategory, color}}}, 1});
    raw.spawnerConfigurationSets.emplace_back();
    return raw;
}

RawGridData RandomBoard(const std::vector<Name>& kinds, RandomNumberProvider& random) {
    RawGridData raw = EmptyBoard(7);
    for (GridIndex cell : GridLayout(7, 7).GridIndices()) {
        // About one cell in fifteen stays a hole, without even a tile.
        if (random.Next(15) == 0) continue;
        raw.tiles.push_back({"BoardTile", {cell}, {}});
        // y grows upwards, so 6 is the top row of the seven, where new tokens come in.
        if (cell.y == 6) raw.tiles.push_back({"SpawnerTile", {cell}, {{Property::SpawnerConfigurationSet, "set"}}});
        // Next(3) is 0 in a third of the cases, and only then is another kind drawn; two thirds of
        // the filled cells get plain tokens.
        Name kind = random.Next(3) ? Name("Token") : Any(kinds, random);
        raw.tokens.push_back(RandomEntity(kind, cell, random));
        if (Contains(sharing, kind)) raw.tokens.push_back(RandomEntity("Token", cell, random));
    }
    return raw;
}

GameObjectiveModel Goals() {
    std::vector<RawObjectiveData> goals;
    for (const char* counted : {"Chain", "MovingBlocker", "Bubble", "TokenCaged"})
        goals.push_back({ObjectiveType::RemoveEntities, {{"goal", 5}, {"entries", {{{"id", counted}}}}}});
    return BuildObjectiveModel(goals, false);
}

// Gives the first fault as text, or an empty text if there is none, so that the assertion can
// print it. Removals are checked in all stages that the resolver still holds, the cells only in
// the current one.
std::string FindFault(const GridResolver& resolver) {
    for (auto& stage : resolver.AllResolutionStages()) {
        // Starts afresh for each stage: what counts as a fault is one entity removed twice within
        // the same stage.
        std::vector<NumericID> removed;
        for (auto& removal : stage->All<EntityRemovedData>()) {
            if (Contains(removed, removal.entity.ID))
                return removal.entity.GridEntityTemplateID.ToText() + " is removed twice";
            removed.push_back(removal.entity.ID);
        }
    }
    auto& model = resolver.CurrentResolutionStage().model;
    for (GridIndex cell : resolver.Layout.GridIndices()) {
        std::vector<Name> there;
        // Two entities that block moves must not stand in one cell. The sharing kinds are exempt,
        // because RandomBoard itself puts a token in with them.
        for (const GridEntity& entity : model.At(cell))
            if (model.HasRule(entity, GridEntityRuleID::BlocksMove) && !Contains(sharing, entity.GridEntityTemplateID))
                there.push_back(entity.GridEntityTemplateID);
        if (there.size() > 1)
            return fmt::format("{} and {} are at {}", there[0].ToText(), there[1].ToText(), cell.ToString());
    }
    return "";
}
}

TEST(Library, KindsGetAlong) {
    auto content = std::make_shared<BoardContent>(ReadData);
    std::vector<Name> kinds;
    // Volatile kinds are skipped along with the tiles; the random boards do not start with them.
    for (const Json& definition : Json::parse(ReadData("GridEntityLibrary").value()))
        if (Name id = definition["id"].get<std::string>(); !Contains(tiles, id) && !id.ToText().starts_with("Volatile"))
            kinds.push_back(id);

    ILevel level;
    for (int seed = 1; seed <= 50; ++seed) {
        // The board and the taps draw from a generator that depends on the seed alone, so the seed
        // and move in the message are enough to repeat a fault.
        RandomNumberProvider random(seed * 1'000'003ll);
        auto resolver = CreateGrid(content, RandomBoard(kinds, random), Goals(), random, level);
        for (int move = 0; move < 15; ++move) {
            // The braces fix the order of the two draws, x before y; as plain function arguments
            // they could be evaluated either way round.
            PlayTap(*resolver, {random.Next(7), random.Next(7)});
            Settle(*resolver);
            // Stops at the first fault, since later moves would go on from a board that is already
            // wrong.
            ASSERT_EQ(FindFault(*resolver), "") << "seed " << seed << ", move " << move;
        }
    }
}

// ---- Tools ----

// All that levels can hold, as the editor offers it.
static void ListPieces(const Json& folder, std::vector<Json>& pieces) {
    // Collects the entries of this folder before those of its children. A child named "Board" is
    // left out with all that lies below it.
    for (const Json& piece : folder.value("entries", Json::array())) pieces.push_back(piece);
    for (const Json& child : folder.value("children", Json::array()))
        if (child["name"] != "Board") ListPieces(child, pieces);
}

// It stands in the upper left corner, where the tools for a row and for a column begin.
static RawGridData BoardWith(const Json& piece, int size) {
    GridEntityData entity{piece["id"].get<std::string>(), {}, {}};
    // The size arrives as text and is not kept as a property; it decides which cells the entity
    // covers.
    int width = 1, height = 1;
    for (auto& [name, value] : piece.value("properties", Json::object()).items())
        if (name == "Width")
            width = std::stoi(value.get<std::string>());
        else if (name == "Height")
            height = std::stoi(value.get<std::string>());
        else
            entity.Properties.push_back(GridEntityPropertyData::FromJson({{"name", name}, {"value", value}}));

    RawGridData raw = EmptyBoard(size);
    for (GridIndex cell : GridLayout(size, size).GridIndices()) {
        raw.tiles.push_back({"BoardTile", {cell}, {}});
        // Counts from the left and from the top: on a board of 5, a 2 x 2 piece covers x 0 to 1
        // and y 3 to 4.
        const bool isCovered = cell.x < width && cell.y >= size - height;
        if (isCovered) entity.GridIndices.push_back(cell);
        // Cells beside each other differ by 1 in x + y and so differ in colour: the bottom row
        // runs Red, Green, Blue, Red, Green. The tokens thus start without two equal ones side by
        // side.
        if (!isCovered || Contains(sharing, entity.TemplateID))
            raw.tokens.push_back({"Token", {cell}, {{Property::MatchCategory, colors[(cell.x + cell.y) % 3]}}});
    }
    // Has to wait for the end of the loop, which is what fills in the entity's cells.
    raw.tokens.push_back(entity);
    return raw;
}

// A shuffle counts as a hit wherever the cell is; otherwise a damaged entity has to cover the
// cell, with any of its cells.
static bool WasHit(const GridResolver& resolver, GridIndex cell) {
    for (auto& stage : resolver.AllResolutionStages()) {
        if (!stage->All<EntityShuffleCeremonyData>().empty()) return true;
        for (auto& damage : stage->All<EntityDamageData>())
            if (Contains(damage.entity.GridIndices, cell)) return true;
    }
    return false;
}

TEST(Library, EveryToolHitsWhatItIsTakenFor) {
    constexpr int size = 5, last = size - 1;
    auto content = std::make_shared<BoardContent>(ReadData);
    std::vector<Json> pieces;
    ListPieces(Json::parse(ReadData("LevelEditorEntityLibrary").value()), pieces);
    // Row and column are tried from the piece's corner and from their far ends, {4, 4} and {0, 0}.
    const std::pair<std::string, GridIndex> uses[] = {
        {"InGameBoostDamageCell", {0, last}},   {"InGameBoostDamageRow", {0, last}},
        {"InGameBoostDamageRow", {last, last}}, {"InGameBoostDamageColumn", {0, last}},
        {"InGameBoostDamageColumn", {0, 0}},    {"InGameBoostShuffle", {0, last}}};
    ILevel level;
    for (const Json& piece : pieces)
        for (auto& [tool, cell] : uses) {
            RandomNumberProvider random(1'000'003);
            auto resolver = CreateGrid(content, BoardWith(piece, size), {}, random, level);
            resolver->CurrentSelectedInGameBoost = tool;
            PlayTap(*resolver, cell);
            const bool isUsed = resolver->PlayerAction->BoostSucceeded();
            const std::string what =
                fmt::format("{} on {}: {}", tool, cell.ToString(), piece["name"].get<std::string>());
            // Works in both directions: a tool that is used up without a hit fails, and so does a
            // hit that leaves the tool unused.
            EXPECT_EQ(isUsed, WasHit(*resolver, cell)) << what;
            // At the far ends the tool has to work whatever piece is on the board; in the corner
            // the piece may refuse it.
            if (cell != GridIndex{0, last}) EXPECT_TRUE(isUsed) << what;
            // The tool's own entity must be gone when the tap is over, whether the tool was used
            // or not.
            for (const GridEntity& entity : resolver->CurrentResolutionStage().model.Entities())
                EXPECT_FALSE(entity.GridEntityTemplateID.ToText().starts_with("VolatileInGameBoost")) << what;
        }
}

// Walks through objects and arrays alike. A structured value is searched whatever its key is, so
// only plain values under "id" or "templateID" are taken as names.
static void CheckNames(const Json& json, const GridEntityLibrary& library) {
    for (auto& [key, value] : json.items())
        if (value.is_structured())
            CheckNames(value, library);
        else if (key == "id" || key == "templateID") {
            std::string name = value;
            // These two name a family of specials instead of one entity, so the library is not
            // asked for them.
            bool isFamily = name == "SpecialLineBomb" || name == "SpecialWildcard";
            EXPECT_TRUE(isFamily || library.TryGet(name)) << name;
        }
}

TEST(Library, HasAllThatGoalsAskFor) {
    BoardContent content(ReadData);
    for (const char* catalogue : {"ObjectiveTypes", "TokenSubObjectiveTypes"})
        CheckNames(Json::parse(ReadData(catalogue).value()), content.library);
}
