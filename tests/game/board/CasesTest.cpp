// Plays the boards drawn in cases/*.txt.  How to draw one stands in cases/README.md.
#include "Moves.h"
#include "game/board/BoardBuilder.h"
#include "game/board/BoardContent.h"
#include "game/board/BoardQueries.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include <gtest/gtest.h>

namespace {
std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file) return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        if (!part.empty()) parts.push_back(part);
    return parts;
}

// The letters of a case, and the entities that they stand for.
struct Letters {
    struct Letter {
        std::string name;
        GridEntityData entity;
        int width = 1, height = 1;
    };
    std::vector<Letter> all;

    Letters() {
        for (const char* color : {"Red", "Green", "Blue", "Yellow", "Orange", "Purple"})
            Define(fmt::format("{} = Token MatchCategory={}", color[0], color));
        Define("- = SpecialLineHorizontalBomb");
        Define("| = SpecialLineVerticalBomb");
        Define("* = SpecialAreaBomb");
    }

    void Define(const std::string& line) {  // K = Crate Health=2 size=2x2
        auto words = Split(line, ' ');
        Letter letter{words.at(0), {words.at(2), {}, {}}};
        for (std::size_t i = 3; i < words.size(); ++i) {
            auto equals = words[i].find('=');
            std::string name = words[i].substr(0, equals), value = words[i].substr(equals + 1);
            if (name == "size")
                letter.width = value[0] - '0', letter.height = value[2] - '0';
            else
                letter.entity.Properties.push_back(
                    GridEntityPropertyData::FromJson({{"name", name}, {"value", value}}));
        }
        all.insert(all.begin(), letter);
    }

    const Letter& Find(const std::string& text) const {
        auto found = std::ranges::find_if(all, [&](auto& letter) { return letter.name == text; });
        if (found == all.end()) throw std::runtime_error("no letter \"" + text + "\"");
        return *found;
    }

    std::string NameOf(const GridEntity& entity, const GridEntityModel& model) const {
        const Letter* best = nullptr;
        std::ptrdiff_t mostInCommon = -1;
        for (const Letter& letter : all) {
            auto& wanted = letter.entity.Properties;
            auto holds = [&](auto& property) { return model.Properties(entity).Holds(property); };
            if (letter.entity.TemplateID != entity.GridEntityTemplateID) continue;
            if (std::ranges::any_of(wanted, [&](auto& property) { return property.IsText() && !holds(property); }))
                continue;
            if (auto inCommon = std::ranges::count_if(wanted, holds); inCommon > mostInCommon)
                best = &letter, mostInCommon = inCommon;
        }
        auto health = model.TryGetProperty(Property::Health, entity);
        return (best ? best->name : entity.GridEntityTemplateID.ToText()) + (health ? std::to_string(*health) : "");
    }
};

class Case {
public:
    explicit Case(std::string title) : title(std::move(title)) {}

    void Read(const std::string& line) {
        if (line.empty())
            EndBoard();
        else if (line.starts_with("{"))
            definitions.push_back(Json::parse(line));
        else if (line.contains(" = "))
            letters.Define(line);
        else if (line.starts_with("goal "))
            AddGoal(Split(line, ' '));
        else if (line.starts_with("goals "))
            CheckGoals(line);
        else if (line.starts_with("shows"))
            CheckShown(line);
        else if (line.starts_with("boost "))
            resolver->CurrentSelectedInGameBoost = "InGameBoost" + line.substr(6);
        else if (line.starts_with("spawn "))
            spawned = Split(line.substr(6), ' ');
        else if (line.starts_with("tap ") || line == "fall" || line == "settle")
            Run(line);
        else if (line.starts_with("! "))
            rows = {{line}};
        else
            rows.push_back(Split(line, ' '));
    }
    bool IsInBoard() const { return !rows.empty(); }
    void EndBoard() {
        if (rows.empty()) return;
        if (!resolver)
            Build();
        else if (std::string came = Print(), expected = Join(rows); came != expected)
            ADD_FAILURE() << title << ", " << lastCommand << ": expected\n" << expected << "but there came\n" << came;
        rows.clear();
    }

private:
    using Rows = std::vector<std::vector<std::string>>;

    void Build() {
        int height = (int)rows.size(), width = (int)rows[0].size();
        RawGridData raw{.width = width, .height = height, .defaultDistributionSet = "set"};
        raw.distributionSets.push_back({"set", {}, {}});
        raw.spawnerConfigurationSets.emplace_back();
        for (const std::string& name : spawned)
            raw.distributionSets[0].fixedItems.push_back({letters.Find(name).entity, 1});
        if (!spawned.empty()) raw.distributionSets[0].randomItems.push_back({letters.Find(spawned.back()).entity, 1});
        std::vector<GridIndex> taken;
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y) {
                const std::string& text = rows[height - 1 - y].at(x);
                if (text != "#") raw.tiles.push_back({"BoardTile", {{x, y}}, {}});
                if (text != "#" && y == height - 1 && !spawned.empty())
                    raw.tiles.push_back({"SpawnerTile", {{x, y}}, {{Property::SpawnerConfigurationSet, "set"}}});
                if (text != "#" && text != ".")
                    for (const std::string& name : Split(text, '/')) Place(name, {x, y}, taken, raw);
            }
        auto read = [&](const std::string& name) { return ReadData(name); };
        static const auto shipped = std::make_shared<BoardContent>([](auto& name) { return Case("").ReadData(name); });
        auto content = definitions.empty() ? shipped : std::make_shared<BoardContent>(read);
        RandomNumberProvider random(42'000'001);
        resolver = CreateGrid(content, raw, BuildObjectiveModel(goals, isTimeAttack), random, level);
        GridResolutionStage& stage = resolver->CurrentResolutionStage();
        for (GameObjective& objective : stage.objectives.Objectives)
            objective.SetRemainingItems(GetGridEntityCountOfEntityTypes(objective.Entries(), stage.model));
    }

    void AddGoal(std::vector<std::string> words) {  // goal RemoveEntities 3 R G
        RawObjectiveData& goal = goals.emplace_back();
        FromJson(Json(words.at(1)), goal.type);
        goal.data = {{"goal", std::stoi(words.at(2))}, {"entries", Json::array()}};
        for (const std::string& name : words | std::views::drop(3))
            goal.data["entries"].push_back(ToJson(letters.Find(name).entity));
        if (words.size() > 3) goal.data["entity"] = goal.data["entries"][0];
    }
    void CheckGoals(const std::string& expected) const {
        std::string came = "goals";
        for (const GameObjective& goal : resolver->CurrentResolutionStage().objectives.Objectives)
            came += goal.Type == ObjectiveType::RemoveAllEntities
                        ? fmt::format(" {}/{}", goal.ItemsToRemove - goal.RemainingItems, goal.ItemsToRemove)
                        : fmt::format(" {}/{}", goal.Progress, goal.Quota);
        if (came != expected) ADD_FAILURE() << title << ", " << lastCommand << ": " << expected << ", but " << came;
    }

    // What playback shows of the move beside the board itself.
    void CheckShown(const std::string& expected) const {
        std::string came = "shows";
        auto add = [&](const char* what, GridIndex cell) { came += fmt::format(" {} {},{}", what, cell.x, cell.y); };
        for (auto& stage : resolver->AllResolutionStages()) {
            for (auto& cushion : stage->All<CushionFallViewData>())
                for (GridIndex cell : cushion.gridIndexes) add("landing", cell);
            for (auto& bump : stage->All<RowMoverBumpData>()) add("bump", bump.sourceEntity.Origin());
            for (auto& row : stage->All<FixedEntityGroupMovementData>())
                for (auto& group : row.movementGroups)
                    if (group.IsTeleporting) add("teleport", group.DestinationIndex);
            for (auto& change : stage->All<ChangeEntityVisibilityData>())
                add(change.isVisible ? "appearance" : "disappearance", change.entity.Origin());
        }
        if (resolver->MechanicHasTriggeredShuffle) came += " shuffle";
        if (came != expected) ADD_FAILURE() << title << ", " << lastCommand << ": " << expected << ", but " << came;
    }

    void Place(const std::string& text, GridIndex cell, std::vector<GridIndex>& taken, RawGridData& raw) const {
        auto digits = text.find_first_of("0123456789");
        auto& letter = letters.Find(text.substr(0, digits));
        if (letter.width * letter.height > 1 && Contains(taken, cell)) return;  // a further cell of a large one
        GridEntityData& entity = raw.tokens.emplace_back(letter.entity);
        for (int x = 0; x < letter.width; ++x)
            for (int y = 0; y < letter.height; ++y) entity.GridIndices.push_back(cell + CoordinateOffset{x, y});
        if (entity.GridIndices.size() > 1)
            taken.insert(taken.end(), entity.GridIndices.begin(), entity.GridIndices.end());
        if (digits != text.npos) entity.Properties.push_back({Property::Health, std::stoi(text.substr(digits))});
    }

    // The shipped data, where the case's own definitions take the place of those of the same id.
    std::optional<std::string> ReadData(const std::string& name) const {
        auto text = ReadFile("data/" + name + ".json");
        if (name == "GridEntityLibrary") return Merge(Json::parse(text.value()), "id").dump();
        if (name == "TokenSubObjectiveTypes") {
            Json types = Json::parse(text.value());
            types["tokenSubObjectiveTypes"] = Merge(types["tokenSubObjectiveTypes"], "subID");
            return types.dump();
        }
        return text;
    }
    Json Merge(Json list, const char* key) const {
        for (const Json& definition : definitions) {
            if (!definition.contains(key)) continue;
            auto same = std::ranges::find_if(list, [&](auto& other) { return other[key] == definition[key]; });
            if (same == list.end())
                list.push_back(definition);
            else
                *same = definition;
        }
        return list;
    }

    void Run(const std::string& command) {
        EndBoard();
        lastCommand = command;
        error.clear();
        try {
            if (GridIndex cell; std::sscanf(command.c_str(), "tap %d,%d", &cell.x, &cell.y) == 2)
                PlayTap(*resolver, cell);
            else if (command == "settle")
                Settle(*resolver);
            else {
                ApplyGravityAndSpawn(*resolver);
                AdvanceStageIfChanged(*resolver);
            }
        } catch (const ResolutionError& failure) { error = failure.what(); }
    }

    std::string CellText(GridIndex cell) const {
        const GridEntityModel& model = resolver->CurrentResolutionStage().model;
        std::string text;
        for (const GridEntity& entity : model.At(cell)) {
            if (entity.GridEntityTemplateID == "BoardTile" || entity.GridEntityTemplateID == "SpawnerTile") continue;
            text += (text.empty() ? "" : "/")
                    + (entity.GridEntityTemplateID == "Gap" ? "#" : letters.NameOf(entity, model));
        }
        return text.empty() ? "." : text;
    }

    std::string Print() const {
        if (!error.empty()) return "! " + error + "\n";
        Rows board;
        for (int y = resolver->Layout.Height - 1; y >= 0; --y) {
            auto& row = board.emplace_back();
            for (int x = 0; x < resolver->Layout.Width; ++x) row.push_back(CellText({x, y}));
        }
        return Join(board);
    }

    static std::string Join(const Rows& board) {
        std::size_t width = 0;
        for (auto& row : board)
            for (auto& cell : row) width = std::max(width, cell.size());
        std::string text;
        for (auto& row : board) {
            for (auto& cell : row) text += fmt::format("{:<{}}", cell, &cell == &row.back() ? 0 : width + 1);
            text += '\n';
        }
        return text;
    }

    std::string title, lastCommand, error;
    Letters letters;
    std::vector<Json> definitions;
    std::vector<std::string> spawned;
    std::vector<RawObjectiveData> goals;
    bool isTimeAttack = false;
    Rows rows;
    ILevel level;
    std::unique_ptr<GridResolver> resolver;
};

void Play(const std::filesystem::path& path) {
    std::istringstream text(ReadFile(path).value());
    std::optional<Case> current;
    int number = 0;
    for (std::string line; std::getline(text, line);) try {
            ++number;
            if (line.starts_with("# ") && !(current && current->IsInBoard())) {
                if (current) current->EndBoard();
                current.emplace(fmt::format("{}:{}: {}", path.string(), number, line.substr(2)));
            } else if (current)
                current->Read(line);
        } catch (const std::exception& error) {
            ADD_FAILURE() << path.string() << ":" << number << ": " << error.what();
            current.reset();
        }
    if (current) current->EndBoard();
}
}

TEST(Board, PlaysAsDrawn) {
    for (auto& file : std::filesystem::directory_iterator("tests/game/board/cases"))
        if (file.path().extension() == ".txt") Play(file.path());
}
