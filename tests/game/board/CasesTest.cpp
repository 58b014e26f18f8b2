// Plays the boards drawn in cases/*.txt.  How to draw one stands in cases/README.md.
#include "Cases.h"
#include "Drawing.h"
#include "Moves.h"
#include "game/board/content/BoardBuilder.h"
#include "game/board/content/BoardContent.h"
#include "game/board/model/BoardQueries.h"

namespace {
std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file) return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// Definitions, goals and spawned tokens are gathered until the first board ends, which builds the
// grid from them; given later, they change nothing. Each board after that is an expectation,
// compared with what the resolver holds by then.
class Case {
public:
    explicit Case(std::string title) : title(std::move(title)) {}

    // The order of the checks counts: JSON is recognised before " = ", which may occur inside it,
    // and whatever matches nothing is a row of the board. "goals", "shows" and "boost" use the
    // resolver, so the first board must have been ended by an empty line or a command before they
    // come.
    void Read(const std::string& line) {
        if (line.empty())
            EndBoard();
        else if (line.starts_with("{"))
            definitions.push_back(Json::parse(line));
        else if (line.contains(" = "))
            letters.Define(line);
        else if (line.starts_with("goal "))
            goals.push_back(letters.Goal(line));
        else if (line.starts_with("goals "))
            CheckGoals(line);
        else if (line.starts_with("shows"))
            CheckShown(line);
        else if (line.starts_with("boost "))
            resolver->CurrentSelectedInGameBoost = "InGameBoost" + line.substr(6);
        else if (line.starts_with("spawn "))
            spawned = Words(line.substr(6));
        else if (line.starts_with("tap ") || line == "fall" || line == "settle")
            Run(line);
        else if (line.starts_with("! "))
            rows = {{line}};
        else
            rows.push_back(Words(line));
    }
    // PlayCases asks this to tell a title from a row that starts with a hole.
    bool IsInBoard() const { return !rows.empty(); }
    // Does nothing without rows, so several empty lines, or an empty line before a command, do no
    // harm. The drawn rows go through the same Join as the printed board, so the spacing in the
    // drawing doesn't matter. An expected error is a single row with a single cell, which Join
    // leaves as it is.
    void EndBoard() {
        if (rows.empty()) return;
        if (!resolver)
            Build();
        else if (std::string came = Print(), expected = Letters::Join(rows); came != expected)
            ADD_FAILURE() << title << ", " << lastCommand << ": expected\n" << expected << "but there came\n" << came;
        rows.clear();
    }

private:
    void Build() {
        RawGridData raw = letters.ToGrid(rows, spawned);
        auto read = [&](const std::string& name) { return ReadData(name); };
        // Read once and shared by the cases that define nothing themselves. Case("") has no
        // definitions, so its ReadData merges nothing in. A case with definitions pays for a
        // content of its own.
        static const auto shipped = std::make_shared<BoardContent>([](auto& name) { return Case("").ReadData(name); });
        auto content = definitions.empty() ? shipped : std::make_shared<BoardContent>(read);
        // A fixed seed, so that a case draws the same tokens each time it is played.
        RandomNumberProvider random(42'000'001);
        resolver = CreateGrid(content, raw, BuildObjectiveModel(goals, isTimeAttack), random, level);
        GridResolutionStage& stage = resolver->CurrentResolutionStage();
        // What remains is counted on the board just built, not taken from the goal's line.
        for (GameObjective& objective : stage.objectives.Objectives)
            objective.SetRemainingItems(GetGridEntityCountOfEntityTypes(objective.Entries(), stage.model));
    }

    // Each goal is printed as done/wanted in the order of the goals. With 5 items to remove and 3
    // remaining it reads 2/5; other kinds show their progress and quota.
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
        // Goes stage by stage, and within a stage by kind: landings, bumps, teleports, then
        // changes of visibility. A case has to list them in this order, with "shuffle" last, as in
        // "shows landing 2,0 shuffle". A bare "shows" expects none of them.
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
    // The key decides which file a definition belongs to: one with "id" goes into the entity
    // library, one with "subID" into the sub-objectives. A known id is replaced where it stands,
    // so the order of the list is kept; a new one goes to the end.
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
        // Comes before `lastCommand` changes: the board drawn above belongs to the previous
        // command, and a failure must name that one. If it is the first board, this builds the
        // resolver that the command needs.
        EndBoard();
        lastCommand = command;
        error.clear();
        try {
            if (GridIndex cell; std::sscanf(command.c_str(), "tap %d,%d", &cell.x, &cell.y) == 2)
                PlayTap(*resolver, cell);
            else if (command == "settle")
                Settle(*resolver);
            else {
                // "fall" is one step of gravity, so a case can check the board while things are
                // still on their way.
                ApplyGravityAndSpawn(*resolver);
                AdvanceStageIfChanged(*resolver);
            }
        } catch (const ResolutionError& failure) { error = failure.what(); }
    }

    std::string Print() const { return error.empty() ? letters.Print(*resolver) : "! " + error + "\n"; }

    std::string title, lastCommand, error;
    Letters letters;
    std::vector<Json> definitions;
    std::vector<std::string> spawned;
    std::vector<RawObjectiveData> goals;
    bool isTimeAttack = false;
    Letters::Rows rows;
    ILevel level;
    std::unique_ptr<GridResolver> resolver;
};
}

TEST(Board, PlaysAsDrawn) { PlayAllCases<Case>("tests/game/board/cases"); }
