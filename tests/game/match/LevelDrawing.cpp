/*
 * Turns the text of a drawing into a level and a level back into such text. Reader sorts the lines
 * first and then builds the grid, the spawned sets and the goals, in that order; Drawer goes the
 * other way and hands out letters as it meets new kinds of entities. Both lean on the same
 * LevelLetters, DefaultSpawner and spawnOptions, so that what one leaves out the other puts back.
 * DrawLevel holds them to this by reading its own drawing again and comparing what PrintLevelFile
 * makes of both levels, so a change on one side needs its counterpart on the other.
 */
#include "LevelDrawing.h"

#include "../board/Drawing.h"

namespace {
const Name boardTile = "BoardTile", spawnerTile = "SpawnerTile", mainSet = "main";
// Letters yield tokens at first; those with one of these templates are moved to the grid's tiles
// by PutTilesUnderTokens.
const std::vector<Name> layerOfTiles = {boardTile, spawnerTile, "GravityTile"};

using RandomItem = GridEntityDistributionRandomItemModel;
// Pairs the word in a spawn line with the member it sets. AddSpawned and OptionsOf both go through
// this table, so an option added here is read and drawn alike.
constexpr std::pair<const char*, int RandomItem::*> spawnOptions[] = {
    {"weight", &RandomItem::probability},
    {"board", &RandomItem::maximumTokensOnBoard},
    {"total", &RandomItem::maximumTokensForDistribution},
    {"move", &RandomItem::maximumPerResolution}};

// The reader adds this spawner on top of a column and the drawer leaves out a spawner that equals
// it, so its properties decide both.
GridEntityData DefaultSpawner(GridIndex cell) {
    return {
        spawnerTile, {cell}, {{Property::SpawnerConfigurationSet, mainSet}, {Property::Direction, Direction::Down}}};
}

bool SpawnsSideways(const GridEntityData& tile) {
    auto direction = tile.TryGet(Property::Direction);
    // A spawner without a direction equals neither side and so does not count as sideways.
    return tile.TemplateID == spawnerTile && (direction == Direction::Left || direction == Direction::Right);
}

// Adds the set if there is none with this id. The reference points into the grid's list and may
// dangle once another set is added, so use it at once.
GridEntityDistributionSetModel& SetCalled(Name id, RawGridData& grid) {
    auto found = std::ranges::find(grid.distributionSets, id, &GridEntityDistributionSetModel::id);
    if (found != grid.distributionSets.end()) return *found;
    return grid.distributionSets.emplace_back(GridEntityDistributionSetModel{.id = id});
}

Letters LevelLetters() {
    Letters letters;
    letters.Define("? = Token MatchCategory=Random");
    letters.Define("! = SpecialColorBomb SpecialMatchCategory=Random");
    return letters;
}

// For these two types AddGoal fills in no count when the line gives none.
bool HasNumber(ObjectiveType type) {
    return type != ObjectiveType::RemoveAllEntities && type != ObjectiveType::TimeAttackScore;
}

// Such a goal keeps its target under "entity" as a single object, the others under "entries" as a
// list; AddGoal and DrawGoal must agree on this.
bool NamesOneEntity(ObjectiveType type) {
    return type == ObjectiveType::SpreadEntity || type == ObjectiveType::UncoverObjectives;
}

GridIndex OriginOf(const GridEntityData& entity) { return entity.GridIndices[0]; }
CoordinateOffset SizeOf(const GridEntityData& entity) {
    // Takes the first and the last cell for opposite corners: from 1,1 to 2,3 it is 1,2 plus 1,1,
    // which gives 2 by 3. The entity needs at least one cell.
    return entity.GridIndices[entity.GridIndices.size() - 1] - OriginOf(entity) + CoordinateOffset{1, 1};
}

// ---- Reading ----

class Reader {
public:
    RawLevelData Read(const std::string& text) {
        // Goals, spawns and rows wait until the whole text is read, because a letter may be
        // defined below the line that uses it.
        std::vector<std::string> goals, spawns;
        Letters::Rows rows;
        for (const std::string& line : Split(text, "\n"))
            if (line.starts_with("{"))
                FromJson(ParseJson(line), level);
            else if (line.starts_with("goal "))
                goals.push_back(line);
            else if (line.starts_with("spawn "))
                spawns.push_back(line);
            else if (line.contains(" = "))
                letters.Define(line);
            else if (auto row = Words(line); !row.empty())
                rows.push_back(row);
        // Without rows this loop does not run, so rows[0] is touched only where it exists.
        for (auto& row : rows)
            if (row.size() != rows[0].size()) throw DataError("the rows are of different lengths");
        if (rows.empty()) throw DataError("there is no board");
        RawGridData grid = letters.ToGrid(rows, {});
        PutTilesUnderTokens(grid);
        grid.defaultDistributionSet = mainSet;
        grid.distributionSets = {{.id = mainSet}};
        for (const std::string& line : spawns) AddSpawned(line, grid);
        // DefaultSpawner names this configuration, which in turn draws from the main set alone.
        grid.spawnerConfigurationSets = {
            {.id = mainSet, .defaultDistributionSet = mainSet, .distributionSets = {{mainSet, 1}}}};
        // This replaces any gameplay that a JSON line brought along. It has to come before the
        // goals, since CountOnBoard looks at the tokens of the level.
        level.gameplay = {GameplayType::MatchThree, {{std::move(grid)}}};
        for (const std::string& line : goals) AddGoal(line);
        // The level is moved out, so one Reader serves for one text.
        return std::move(level);
    }

private:
    static void PutTilesUnderTokens(RawGridData& grid) {
        std::map<int, GridIndex> tops;
        // A later tile of a column overwrites an earlier one, so the last one listed counts as the
        // top.
        for (auto& tile : grid.tiles) tops[tile.GridIndices[0].x] = tile.GridIndices[0];
        for (auto& token : grid.tokens) {
            if (token.TemplateID == spawnerTile) tops.erase(token.GridIndices[0].x);
            // The size has to be added before the copy below, or a large entity would reach the
            // tiles without it.
            if (token.GridIndices.size() > 1) AddSize(token);
            if (Contains(layerOfTiles, token.TemplateID)) grid.tiles.push_back(token);
        }
        // The copies are in the tiles by now; erasing inside the loop above would upset its
        // iteration.
        std::erase_if(grid.tokens, [](auto& token) { return Contains(layerOfTiles, token.TemplateID); });
        // One spawner that feeds from the side is enough to keep the default ones off every
        // column.
        if (std::ranges::any_of(grid.tiles, SpawnsSideways)) return;
        for (auto& [x, top] : tops) grid.tiles.push_back(DefaultSpawner(top));
    }

    static void AddSize(GridEntityData& entity) {
        entity.Properties.push_back({Property::Width, SizeOf(entity).x});
        entity.Properties.push_back({Property::Height, SizeOf(entity).y});
    }

    // The options of a line hold for all its letters, wherever they stand: "spawn R weight=9 G"
    // adds two items, each with probability 9.
    void AddSpawned(const std::string& line, RawGridData& grid) const {
        std::vector<RandomItem> items;
        RandomItem options{.probability = 1};
        Name set = mainSet;
        for (const std::string& word : Words(line) | std::views::drop(1)) {
            auto equals = word.find('=');
            std::string name = word.substr(0, equals);
            auto option = std::ranges::find(spawnOptions, name, [](auto& option) { return std::string(option.first); });
            if (equals == word.npos)
                items.push_back({.entity = letters.EntityOf(word)});
            else if (name == "set")
                set = word.substr(equals + 1);
            else if (option != std::end(spawnOptions))
                options.*option->second = std::stoi(word.substr(equals + 1));
            else
                throw DataError("spawn: there is no \"" + name + "\"");
        }
        for (RandomItem& item : items) {
            // The same options are pushed again and again, with only the entity exchanged.
            options.entity = item.entity;
            SetCalled(set, grid).randomItems.push_back(options);
        }
    }

    void AddGoal(const std::string& line) {
        auto words = Words(line);
        RawObjectiveData goal{{}, Json::object()};
        // Wrapping the word as a JSON string lets the usual reading of the enum turn it into a
        // type.
        FromJson(Json(words.at(1)), goal.type);
        std::vector<GridEntityData> kinds;
        // What follows the type may come in any order and is told apart by its first character.
        // The plus needs no stripping, since stof reads "+2" as 2.
        for (const std::string& word : words | std::views::drop(2))
            if (word[0] == '+')
                goal.data["additionalTimeSeconds"] = std::stof(word);
            else if (std::isdigit((unsigned char)word[0]))
                goal.data["goal"] = std::stoi(word);
            else
                kinds.push_back(Wanted(letters.Find(word).entity));
        Json entries = ToJson(kinds);
        // A goal is about a kind of entity, not about the place where the letter was looked up.
        for (Json& entry : entries) entry.erase("gridIndices");
        // With three red tokens on the board and no number in the line, a goal for R becomes 3.
        if (!goal.data.contains("goal") && HasNumber(goal.type)) goal.data["goal"] = CountOnBoard(kinds);
        // A goal of this sort that names no entity fails here, as at(0) throws.
        if (NamesOneEntity(goal.type))
            goal.data["entity"] = entries.at(0);
        else
            goal.data["entries"] = entries;
        level.objectives.push_back(std::move(goal));
    }

    // Counts a token once even if several kinds match it. What was moved to the tiles is not
    // counted.
    int CountOnBoard(const std::vector<GridEntityData>& kinds) const {
        auto& tokens = level.gameplay.data.grids[0].tokens;
        return (int)std::ranges::count_if(tokens, [&](const GridEntityData& token) {
            return std::ranges::any_of(kinds, [&](const GridEntityData& kind) { return kind.Equals(token); });
        });
    }
    static GridEntityData Wanted(GridEntityData entity) {  // numbers never match
        std::erase_if(entity.Properties, [](auto& property) { return !property.IsText(); });
        return entity;
    }

    Letters letters = LevelLetters();
    RawLevelData level;
};

// ---- Drawing ----

Json WithoutEmpty(const Json& json) {
    if (!json.is_object()) {
        // Items of a list are cleaned but none is dropped, because that would shift the ones
        // behind it.
        if (!json.is_array()) return json;
        Json list = Json::array();
        for (const Json& item : json) list.push_back(WithoutEmpty(item));
        return list;
    }
    Json result = Json::object();
    for (auto& [key, value] : json.items()) {
        bool isEmpty = value.is_null() || value == "" || value == 0 || value == false;
        // Zero means something in these three: {"x":0,"y":2,"health":0} becomes {"x":0,"y":2}.
        if (isEmpty && key != "x" && key != "y" && key != "value") continue;
        // Emptiness is judged after cleaning, so it spreads outwards: in {"a":{"b":0}} first b
        // goes and then a.
        if (Json part = WithoutEmpty(value); !part.is_structured() || !part.empty()) result[key] = std::move(part);
    }
    return result;
}

class Drawer {
public:
    std::string Draw(const RawLevelData& level) {
        // Only the first grid is drawn. A level with more of them does not survive the comparison
        // in DrawLevel.
        const RawGridData& grid = level.gameplay.data.grids.at(0);
        // What equals a fresh level is left out, because the reader starts from a fresh one.
        const Json usual = ToJson(RawLevelData());
        std::string text;
        for (auto& [key, value] : WithoutEmpty(ToJson(level)).items())
            if (key != "objectives" && key != "gameplay" && value != usual[key])
                text += PrintJson({{key, value}}) + "\n";

        // Board, goals and sets are drawn before the definitions are written, since each of them
        // may hand out new letters.
        std::string board = DrawBoard(grid), goals, spawned;
        for (const RawObjectiveData& goal : level.objectives) goals += DrawGoal(goal) + "\n";
        for (auto& set : grid.distributionSets) spawned += DrawSet(set);
        text += goals + spawned;
        for (auto& line : definitions) text += line + "\n";
        return text + "\n" + board;
    }

private:
    std::string DrawBoard(const RawGridData& grid) {
        std::map<GridIndex, std::string> cells;
        std::map<int, GridIndex> tops;
        // The bare look-up makes an empty entry for the cell, which is later drawn as "." while a
        // cell without an entry becomes "#".
        for (auto& tile : grid.tiles)
            if (tile.TemplateID == boardTile) tops[OriginOf(tile).x] = OriginOf(tile), cells[OriginOf(tile)];
        auto add = [&](const GridEntityData& entity) {
            for (GridIndex cell : entity.GridIndices)
                cells[cell] += (cells[cell].empty() ? "" : "/") + LetterOf(entity) + HealthOf(entity);
        };
        // Tiles go first, so in a cell with several letters they stand before the tokens that lie
        // on them.
        for (auto* list : {&grid.tiles, &grid.tokens})
            for (auto& entity : *list)
                if (entity.TemplateID != boardTile && !IsDefaultSpawner(entity, tops)) add(entity);

        Letters::Rows rows;
        // Rows are written from the top down, whereas y grows upwards.
        for (int y = grid.height - 1; y >= 0; --y) {
            auto& row = rows.emplace_back();
            for (int x = 0; x < grid.width; ++x) {
                auto found = cells.find({x, y});
                row.push_back(found == cells.end() ? "#" : found->second.empty() ? "." : found->second);
            }
        }
        return Letters::Join(rows);
    }
    static bool IsDefaultSpawner(const GridEntityData& entity, const std::map<int, GridIndex>& tops) {
        if (entity.TemplateID != spawnerTile) return false;
        auto top = tops.find(OriginOf(entity).x);
        // The whole JSON has to agree, cell and properties included; a spawner that differs in
        // anything gets a letter of its own.
        return top != tops.end() && ToJson(entity) == ToJson(DefaultSpawner(top->second));
    }
    // KindOf leaves health out, so one letter serves for every health and the number is written
    // behind it, as in "M2".
    static std::string HealthOf(const GridEntityData& entity) {
        auto health = entity.TryGet(Property::Health);
        return health ? std::to_string(*health) : "";
    }

    std::string DrawGoal(const RawObjectiveData& goal) {
        std::string line = fmt::format("goal {}", goal.type);
        if (goal.data.contains("goal")) line += " " + goal.data["goal"].dump();
        // The one blank entry is there to be filled when the goal names a single entity.
        std::vector<GridEntityData> entries(1);
        if (NamesOneEntity(goal.type))
            FromJson(goal.data.at("entity"), entries[0]);
        else
            FromJson(goal.data.at("entries"), entries);
        for (auto& entry : entries) line += " " + LetterOf(entry);
        if (goal.data.contains("additionalTimeSeconds")) line += " +" + goal.data["additionalTimeSeconds"].dump();
        return line;
    }

    static std::string OptionsOf(const RandomItem& item, Name set) {
        std::string options = set == mainSet ? "" : " set=" + set.ToText();
        for (auto& [name, value] : spawnOptions)
            if (int usual = value == &RandomItem::probability; item.*value != usual)
                options += fmt::format(" {}={}", name, item.*value);
        return options;
    }
    // Joins only neighbours with equal options, which keeps the order of the items. Weights 9, 9,
    // 1 for R, G, B give "spawn R G weight=9" and "spawn B"; weights 9, 1, 9 give three lines.
    std::string DrawSet(const GridEntityDistributionSetModel& set) {
        std::vector<std::pair<std::string, std::string>> lines;  // letters, and the options that they share
        for (const RandomItem& item : set.randomItems) {
            std::string options = OptionsOf(item, set.id);
            if (lines.empty() || lines.back().second != options) lines.push_back({"spawn", options});
            lines.back().first += " " + LetterOf(item.entity) + HealthOf(item.entity);
        }
        std::string text;
        for (auto& [letters, options] : lines) text += letters + options + "\n";
        return text;
    }

    // This text is both the key under which a letter is remembered and the right side of its
    // definition, so Letters::Define must be able to read it. The same properties in another order
    // count as another kind.
    static std::string KindOf(const GridEntityData& entity) {
        std::string kind = entity.TemplateID.ToText();
        for (const GridEntityPropertyData& property : entity.Properties)
            if (!property.Is(Property::Health) && !property.Is(Property::Width) && !property.Is(Property::Height))
                kind += fmt::format(" {}={}", property.TypeName(), property.ValueText());
        // Entities of goals have no cells, so the count is checked before SizeOf reads the first
        // one. The size stands for the width and height that were skipped above.
        if (entity.GridIndices.size() > 1) kind += fmt::format(" size={}x{}", SizeOf(entity).x, SizeOf(entity).y);
        return kind;
    }
    // A letter for the kind, from its name if that is possible.
    std::string LetterOf(const GridEntityData& entity) {
        std::string kind = KindOf(entity), name = entity.TemplateID.ToText();
        if (auto found = letterOf.find(kind); found != letterOf.end()) return found->second;
        // Only the capitals of the name remain, and the alphabet follows them: "GravityTile" tries
        // G, which is already taken by a token, and then T.
        std::erase_if(name, [](char c) { return !std::isupper((unsigned char)c); });
        for (char c : name + "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz") {
            std::string letter(1, c);
            if (std::ranges::any_of(letterOf, [&](auto& entry) { return entry.second == letter; })) continue;
            definitions.push_back(letter + " = " + kind);
            return letterOf[kind] = letter;
        }
        // Six of the 52 letters are taken from the start, so the 47th new kind ends up here.
        throw DataError("there are more kinds than letters");
    }

    // Starts with the letters that the reader knows by itself, so they are used without being
    // defined in the drawing.
    std::map<std::string, std::string> letterOf = [] {
        std::map<std::string, std::string> letters;
        Letters known = LevelLetters();
        for (const char* letter : {"R", "G", "B", "Y", "O", "P", "-", "|", "*", "?", "!"})
            letters[KindOf(known.Find(letter).entity)] = letter;
        return letters;
    }();
    std::vector<std::string> definitions;
};

std::string PrintColumns(const Json& entities) {
    std::string text;
    Json column;
    for (const Json& entity : entities) {
        // Relies on WithoutEmpty keeping x even where it is 0.
        const Json& x = entity["gridIndices"][0]["x"];
        // A new line begins only when x changes from one entity to the next, so a column whose
        // entities are not listed together is spread over several lines.
        text += (text.empty() ? "\n" : x == column ? "," : ",\n") + PrintJson(entity);
        column = x;
    }
    return "[" + text + "]";
}
}

RawLevelData ReadLevelDrawing(const std::string& text) { return Reader().Read(text); }

std::string DrawLevel(const RawLevelData& level) {
    std::string drawing = Drawer().Draw(level);
    // Both levels are compared as printed text, so a difference that WithoutEmpty removes does not
    // count.
    if (PrintLevelFile(ReadLevelDrawing(drawing)) != PrintLevelFile(level))
        throw DataError("there is something in this level that drawings cannot show");
    return drawing;
}

// Puts each member of the level on its own line, and opens up gameplay so that the members of a
// grid get their own lines too.
std::string PrintLevelFile(const RawLevelData& level) {
    auto print = [](const Json& object, auto printMember) {
        std::string text;
        for (auto& [key, value] : object.items())
            text += fmt::format("{}\"{}\":{}", text.empty() ? "" : ",\n", key, printMember(key, value));
        return "{" + text + "}";
    };
    auto printGrid = [&](const Json& grid) {
        return print(grid, [](const std::string& key, const Json& value) {
            return key == "tiles" || key == "tokens" ? PrintColumns(value) : PrintJson(value);
        });
    };
    return print(WithoutEmpty(ToJson(level)),
                 [&](const std::string& key, const Json& value) {
                     if (key != "gameplay") return PrintJson(value);
                     std::string grids;
                     for (const Json& grid : value["data"]["grids"])
                         grids += (grids.empty() ? "" : ",\n") + printGrid(grid);
                     // Doubled braces are how fmt writes a single one.
                     return fmt::format(R"({{"type":{},"data":{{"grids":[{}]}}}})", value["type"].dump(), grids);
                 })
           + "\n";
}
