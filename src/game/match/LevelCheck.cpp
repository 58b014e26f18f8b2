/*
 * Looks for faults in match data and gathers them as complaints that name file and place. A level
 * goes through stages: its file is parsed and its names are checked, then mode, stars, grids and
 * goals are examined as plain data, and at last an automatic player tries it on a real board. The
 * later stages rely on what the earlier ones have established, so they run only while the shared
 * list of complaints has not grown. CheckMatchData goes over the common data first, then over the
 * levels, and asks for unused pieces only when nothing else was wrong.
 */
#include "LevelCheck.h"

#include "AutoPlayController.h"
#include "ContentUsage.h"
#include "LevelLibrary.h"
#include "NameCheck.h"
#include "game/board/rules/GroupMatchers.h"

namespace {
// Up to five games are played per level, and Play gives each one at most 2 * 300 = 600 rounds, so
// a level that cannot be won still comes to an end.
constexpr int tries = 5, mostMoves = 300;

// The ll makes this a 64-bit product. The third try already gives 3'000'009'021, more than a
// 32-bit int can hold.
std::int64_t Seed(int number) { return number * 1'000'003'007ll; }  // small ones draw badly

// Examines one level. The checks of plain data come first and need no board; CheckPlay builds one
// and hands it to CheckFirstStar and CheckRefill, which need the model as the resolver sets it up.
class LevelCheck {
public:
    LevelCheck(std::string file, const RawLevelData& level, std::shared_ptr<const MatchContent> content,
               Complaints& complaints)
        : file(std::move(file)),
          level(level),
          content(std::move(content)),
          complaints(complaints) {}

    // The count taken here decides whether the level is played at all. CheckPlay depends on that:
    // CheckFirstStar reads starValues[0], which is sure to exist only after CheckStars had nothing
    // to say.
    void Check() {
        auto before = complaints.all.size();
        CheckMode();
        CheckStars();
        for (const RawGridData& grid : level.gameplay.data.grids) {
            // The index comes from the distance between addresses, so the loop variable has to
            // stay a reference; a copy would give a meaningless number. The second grid reads
            // "gameplay.data.grids[1].".
            std::string place = fmt::format("gameplay.data.grids[{}].", &grid - &level.gameplay.data.grids[0]);
            CheckTokens(grid, place);
            CheckSpawners(grid, place);
        }
        if (level.objectives.empty()) Add("objectives", "there is no goal");
        complaints.Collect(file, [&] { CheckGoals(); });
        if (complaints.all.size() == before) complaints.Collect(file, [&] { CheckPlay(); });
    }

private:
    void Add(const std::string& place, const std::string& text) { complaints.Add(file + ": " + place, text); }

    // An unknown type makes LossCondition throw, which ends this check but not the others. An
    // Unlimited level needs nothing more, a MoveCount level needs a move, and a TimeLimit level is
    // told only of the first thing it lacks.
    void CheckMode() {
        complaints.Collect(file + ": mode", [&] {
            auto type = level.mode.LossCondition();
            if (type == LossConditionType::MoveCount && level.mode.moves < 1)
                Add("mode.moves", fmt::format("expected at least 1, not {}", level.mode.moves));
            if (type != LossConditionType::TimeLimit) return;
            if (level.mode.timeLimitSeconds < 1) throw DataError("there is no time");
            if (level.timeAttackDishObjectives.empty()) throw DataError("timeAttackDishObjectives is missing");
            if (level.timeAttackObjectiveDescriptionLoc.empty())
                throw DataError("nothing tells what to do in that time");
        });
    }

    void CheckStars() {
        auto& stars = level.starValues;
        // The size is tested first, so the indices after it are valid, and the return keeps the
        // gaps below from being computed on a bad list.
        if (stars.size() != 3 || stars[0] < 1 || stars[1] <= stars[0] || stars[2] <= stars[1])
            return Add("starValues", "expected three scores, each above the one before");
        // With 1000, 1900 and 4000 the smaller gap is 900 and a quarter of the bar is 1000, so
        // this complains. With 1000, 2000 and 4000 the gap is exactly 1000, which is enough.
        if (std::min(stars[1] - stars[0], stars[2] - stars[1]) < stars[2] / 4)
            Add("starValues", "two stars are closer than a quarter of the bar");
    }

    // Each move takes two tokens at least, and is worth more when it is left over.
    void CheckFirstStar(const GridResolver& board) {
        if (level.mode.type != "MoveCount") return;
        // A kind without a score for removal counts as 0, which can only lower the estimate.
        auto scoreOf = [&](Name kind) { return board.GetScore(kind, ScoreType::TokenRemoved).value_or(0); };
        std::int64_t tokens = 0, others = 0;
        for (const GameObjective& goal : board.CurrentResolutionStage().objectives.Objectives) {
            // Goals of other types add nothing, so the estimate stays on the low side. The entries
            // are tested before Entity() is asked for.
            if (goal.Type != ObjectiveType::RemoveEntities || goal.Entries().empty()) continue;
            Name kind = goal.Entity().TemplateID;
            (kind == "Token" ? tokens : others) += std::int64_t(goal.Quota) * scoreOf(kind);
        }
        // The larger of the two is taken, not the sum, since the moves may be what removes the
        // tokens of the goal. With 20 moves, 10 points a token, a goal of 30 tokens and 150 points
        // for other pieces, it is max(300, 400) + 150 = 550, so a first star at 600 gets a
        // complaint.
        auto least = std::max<std::int64_t>(tokens, 2ll * level.mode.moves * scoreOf("Token")) + others;
        if (level.starValues[0] > least)
            Add("starValues", fmt::format("a win with {} points would earn no star", least));
    }

    // ---- The board ----

    void CheckTokens(const RawGridData& grid, const std::string& place) {
        // Only pieces that fall are entered in taken. Two of them in one cell are a complaint,
        // while a piece that stays put may share its cell with one that falls.
        std::set<GridIndex> board, taken;
        for (auto& tile : grid.tiles)
            if (tile.TemplateID == "BoardTile") board.insert(tile.GridIndices.begin(), tile.GridIndices.end());
        for (auto& token : grid.tokens) {
            std::string own = fmt::format("{}tokens[{}]", place, &token - &grid.tokens[0]);
            auto* definition = content->library.TryGet(token.TemplateID);
            if (!definition) continue;  // the names were checked before
            bool falls = definition->ids.Has(GridEntityRuleID::FallsWithGravity);
            for (GridIndex cell : token.GridIndices) {
                if (!board.contains(cell)) Add(own, cell.ToString() + " is no cell of the board");
                if (falls && !taken.insert(cell).second) Add(own, "there is something else at " + cell.ToString());
            }
            // A piece that reacts to matches needs a board cell next to it, or no match could take
            // place beside it.
            if (definition->ids.Has(GridEntityRuleID::OnMatch) && !HasNeighbour(token, board))
                Add(own, "nothing can ever lie beside this " + token.TemplateID.ToText());
        }
    }
    // Cells of the piece itself do not count, so a large piece that fills the whole board has no
    // neighbour. What lies in the cell beside it is not looked at.
    static bool HasNeighbour(const GridEntityData& token, const std::set<GridIndex>& board) {
        return std::ranges::any_of(board, [&](GridIndex cell) {
            return !Contains(token.GridIndices, cell) && IsAdjacent({.GridIndices = token.GridIndices}, cell);
        });
    }

    void CheckSpawners(const RawGridData& grid, const std::string& place) {
        // Gives null when the grid has no such set. Names are looked up in this grid alone, so a
        // set of another grid does not help.
        auto find = [&](Name id) {
            auto found = std::ranges::find(grid.distributionSets, id, &GridEntityDistributionSetModel::id);
            return found == grid.distributionSets.end() ? nullptr : &*found;
        };
        // Fixed items have a quantity and run out, so at least one random item needs a probability
        // above 0. An empty list of random items fails as well, because none_of is true for it.
        for (auto& set : grid.distributionSets)
            if (std::ranges::none_of(set.randomItems, [](auto& item) { return item.probability > 0; }))
                Add(fmt::format("{}distributionSets[{}]", place, &set - &grid.distributionSets[0]),
                    "without random items it yields nothing in the end");
        for (auto& tile : grid.tiles) {
            if (tile.TemplateID != "SpawnerTile") continue;
            std::string own = fmt::format("{}tiles[{}]", place, &tile - &grid.tiles[0]);
            auto set = tile.TryGet(Property::SpawnerConfigurationSet);
            if (!set)
                Add(own, "the spawner names no SpawnerConfigurationSet");
            else if (!find(*set))
                Add(own, "there is no distribution set \"" + set->ToText() + "\"");
            // This stands inside the loop because only a grid with a spawner needs the list; one
            // without spawners may leave it empty.
            if (grid.spawnerConfigurationSets.empty()) Add(own, "spawners rest without spawnerConfigurationSets");
        }
        // The opposite direction: each set that a configuration refers to must exist, whether or
        // not a spawner tile names it.
        for (auto& configuration : grid.spawnerConfigurationSets)
            for (auto& entry : configuration.distributionSets)
                if (!find(entry.id))
                    Add(place + "spawnerConfigurationSets",
                        "there is no distribution set \"" + entry.id.ToText() + "\"");
    }

    // Machines and baskets hand something out when they are hit, and so stay until the level is over.
    bool StaysForGood(const GridEntity& entity) const {
        using enum GridEntityActionType;
        static constexpr GridEntityActionType handingOut[] = {InvokeActivate, RotateAndSpawn, SpawnObjectiveToken,
                                                              SpawnToken};
        auto* definition = content->library.TryGet(entity.GridEntityTemplateID);
        // Whatever falls makes room by itself, and a piece that the library does not know is not
        // held to be an obstacle.
        if (!definition || definition->ids.Has(GridEntityRuleID::FallsWithGravity)) return false;
        auto* whenHit = definition->GetRuleByID(GridEntityRuleID::Damageable);
        // One action outside the list is enough for the piece not to count as staying. A
        // Damageable rule without actions does count, since all_of is true for an empty list.
        return definition->ids.Has(GridEntityRuleID::BlocksMove) && whenHit
               && std::ranges::all_of(whenHit->actions,
                                      [](auto& action) { return Contains(handingOut, action->type); });
    }

    // Follows the tokens from each spawner.  A cell that they do not reach stays empty once it has been cleared.
    void CheckRefill(const GridResolver& board) {
        // First gathers the cells that have to be refilled: those with a board tile, less those
        // under pieces that stay for good. The rest of the method marks what the spawners reach
        // and reports the difference.
        const GridEntityModel& model = board.CurrentResolutionStage().model;
        std::set<GridIndex> open, reached;
        for (GridIndex cell : board.Layout.GridIndices())
            if (model.FindAt(cell, "BoardTile")) open.insert(cell);
        for (const GridEntity& entity : model.Entities())
            if (StaysForGood(entity))
                for (GridIndex cell : entity.GridIndices) open.erase(cell);

        const GravityModel& gravity = board.GravityModel;
        for (const GridEntity& spawner : model.EntitiesWithRule(GridEntityRuleID::SpawnsEntities)) {
            std::optional cell = spawner.Origin();
            // The walk ends off the board, at a cell that is not open, or at one reached before.
            // The last case saves walking a shared path twice, and also stops gravity that runs in
            // a circle. In a column of five with a basket in the third cell, a spawner at the top
            // reaches two, and the lowest two are reported unless another spawner gets there.
            while (cell && open.contains(*cell) && reached.insert(*cell).second)
                cell = gravity.TryGetGridIndexInDirection(*cell, gravity.AllGravityData[*cell].gravityDirection);
        }

        std::vector<std::string> drained;
        for (GridIndex cell : open)
            if (!reached.contains(cell)) drained.push_back(cell.ToString());
        if (!drained.empty())
            Add("gameplay.data.grids[0]", fmt::format("nothing can ever refill {}", fmt::join(drained, " ")));
    }

    // ---- The goals ----

    void CheckGoals() {
        // The goals are built the way the second argument says, timed or not, from the level's own
        // list, so they are judged without a board.
        auto model = BuildObjectiveModel(level.objectives, level.mode.type == "TimeLimit");
        for (const GameObjective& goal : model.Objectives) {
            std::string place = fmt::format("objectives[{}]", goal.ID.Value);
            if (goal.Entries().empty()) Add(place, "there are no entries");
            for (auto& entry : goal.Entries())
                for (auto& property : entry.Properties)
                    if (!property.IsText())
                        Add(place, std::string("only texts are compared, not ") + property.TypeName());
            // A score to reach in the given time has neither a view to look up here nor pieces to
            // count.
            if (goal.Type == ObjectiveType::TimeAttackScore) continue;
            if (!content->objectiveTypes.GetViewID(goal)) Add(place, "ObjectiveTypes offers no such goal");
            // This comes before the test of the quota, because a goal to remove everything is
            // measured by what lies on the board.
            if (goal.Type == ObjectiveType::RemoveAllEntities)
                CheckRemoveAll(goal, place);
            else if (goal.Quota < 1)
                Add(place, "it is met from the beginning");
            else
                CheckQuota(goal, place);
        }
    }

    // One matching entry is enough: the entries of a goal are alternatives.
    static bool Wants(const GameObjective& goal, const GridEntityData& entity) {
        return std::ranges::any_of(goal.Entries(), [&](auto& entry) { return entry.Equals(entity); });
    }

    // Adds up count(token) over the wanted tokens of the first grid, the one that is played. An
    // entry of the list is visited once, however many cells it covers.
    template<class Count> int SumOnBoard(const GameObjective& goal, Count count) const {
        int sum = 0;
        for (const GridEntityData& token : level.gameplay.data.grids.at(0).tokens)
            if (Wants(goal, token)) sum += count(token);
        return sum;
    }

    // The first sum counts the wanted pieces, and 0 means there is nothing to remove. The second
    // adds 1 for each piece with Health above 1; a piece without that property is taken to have 1.
    void CheckRemoveAll(const GameObjective& goal, const std::string& place) {
        if (SumOnBoard(goal, [](auto&) { return 1; }) == 0) Add(place, "it is met from the beginning");
        if (SumOnBoard(goal, [](auto& token) { return token.TryGet(Property::Health).value_or(1) > 1; }))
            Add(place, "each hit counts here: ask for what takes several by RemoveEntities");
    }

    // Counts what is sure to appear: the pieces on the board and the fixed items of the
    // distribution sets. With a quota of 12, 8 on the board and 3 fixed items the sum is 11, which
    // is a complaint unless IsRenewed finds a further source.
    void CheckQuota(const GameObjective& goal, const std::string& place) {
        using enum ObjectiveType;
        bool isOnBoard =
            goal.Type == RemoveEntities || goal.Type == UncoverObjectives || goal.Type == CollectProgressionObjective;
        int count = SumOnBoard(goal, [](auto&) { return 1; });
        for (auto& set : level.gameplay.data.grids.at(0).distributionSets)
            for (auto& item : set.fixedItems)
                if (Wants(goal, item.entity)) count += item.quantity;
        if (isOnBoard && count < goal.Quota && !IsRenewed(goal))
            Add(place, fmt::format("it asks for {}, and is sure of only {}", goal.Quota, count));
    }

    // Whether more of what the goal counts is sure to come.  Cubes always fall; anything else may keep the player
    // waiting.
    bool IsRenewed(const GameObjective& goal) const {
        const RawGridData& grid = level.gameplay.data.grids.at(0);
        // A single renewed entry will do. The sources are a piece that spreads by itself, a
        // matchable piece among the random items, and a piece on the board that throws out what is
        // wanted.
        return std::ranges::any_of(goal.Entries(), [&](const GridEntityData& entry) {
            auto* definition = content->library.TryGet(entry.TemplateID);
            if (definition && definition->ids.Has(GridEntityRuleID::AutoSpread)) return true;
            if (definition && definition->ids.Has(GridEntityRuleID::Matchable))
                for (auto& set : grid.distributionSets)
                    for (auto& item : set.randomItems)
                        if (entry.Equals(item.entity)) return true;
            return std::ranges::any_of(grid.tokens, [&](const GridEntityData& token) {
                auto thrown = token.TryGet(Property::TokenSubObjective);
                auto* type = thrown ? content->tokenSubObjectiveTypes.TryGetRawDataFromSubID(*thrown) : nullptr;
                return type && type->HasTemplate(entry.TemplateID);
            });
        });
    }

    // ---- The play ----

    struct Playback : IPlayback {
        // Turns a failure of the resolver into a DataError, the kind of error the other checks
        // throw, and keeps its text. What does not derive from std::exception passes through
        // unchanged.
        void OnResolutionFailed(std::exception_ptr error) override try {
            std::rethrow_exception(error);
        } catch (const std::exception& failure) { throw DataError(failure.what()); }
    };

    void CheckPlay() {
        // For a timed level isWon is true from the start, so it is never played here; the loop
        // merely looks for a first move.
        bool hasFirstMove = false, isWon = level.mode.type == "TimeLimit";  // which the clock decides, not the goals
        // Both answers may come from different tries: a first move seen in one game and a win in
        // another are enough to stop.
        for (int number = 1; number <= tries && !(hasFirstMove && isWon); ++number) {
            LevelSetup setup{.data = level, .seed = Seed(number)};
            // Changes only the copy in setup. The whole mode is replaced, so the level's own limit
            // and its unlimited boosts do not apply: the question is whether the goals can be met
            // at all, not whether 20 moves suffice.
            if (!isWon) setup.data.mode = {.type = "MoveCount", .moves = mostMoves};
            Playback playback;
            MatchGameController controller(content, std::move(setup), playback, false);
            const GridResolver& board = *controller.level.resolver;
            hasFirstMove |=
                AnyValidMovesAvailable(board)
                || !board.CurrentResolutionStage().model.EntitiesWithRule(GridEntityRuleID::Combinable).empty();
            // Has to come before Play, which changes the board. Repeating it for later tries would
            // only repeat its complaints.
            if (number == 1) {
                CheckFirstStar(board);
                CheckRefill(board);
            }
            if (!isWon) isWon = Play(controller);
            // A text in runaway means that the resolver gave up. Play leaves its loop for the same
            // reason, and here the text becomes the complaint.
            if (!board.runaway.empty()) throw DataError(board.runaway);
        }
        if (!hasFirstMove) throw DataError("there is no first move");
        if (!isWon) throw DataError(fmt::format("nobody wins this level, not with {} moves", mostMoves));
    }

    // The handlers refer to locals of this call, so the controller must not be updated any more
    // once Play has returned.
    static bool Play(MatchGameController& controller) {
        bool isWon = false, isLost = false;
        controller.level.events.OnLevelWonEvent.Add(&isWon, [&isWon] { isWon = true; });
        controller.level.events.OnLevelLostEvent.Add(&isLost, [&isLost] { isLost = true; });
        controller.OnIntroHeraldFinished();
        AutoPlayController player(controller);
        // There are twice as many rounds as moves, which leaves room for rounds that spend none.
        // Each round updates the controller and checks for the end before the next tap.
        for (int taps = 0; taps < 2 * mostMoves && !isWon && !isLost; ++taps) {
            controller.Update();
            controller.CheckLevelEnd();
            if (!controller.level.resolver->runaway.empty()) break;
            player.PerformMove();
        }
        return isWon;
    }

    const std::string file;
    // Level and complaints are only referred to and have to outlive this object; CheckLevel uses
    // it as a temporary within one statement.
    const RawLevelData& level;
    const std::shared_ptr<const MatchContent> content;
    Complaints& complaints;
};

// CheckMatchData runs CheckNames over these and passes over a file that cannot be found. A new
// data file that refers to pieces by name belongs in this list.
constexpr const char* filesWithNames[] = {"GridEntityLibrary", "SpecialTokenSpawnData",  "SpecialTokenCombinations",
                                          "ObjectiveTypes",    "TokenSubObjectiveTypes", "Settings/MatchGameSettings"};
}

// Expects names that were checked before, as CheckLevelFile does: CheckTokens silently skips a
// template that the library lacks.
void CheckLevel(const std::string& file, const RawLevelData& level, std::shared_ptr<const MatchContent> content,
                Complaints& complaints) {
    LevelCheck(file, level, std::move(content), complaints).Check();
}

static RawLevelData CheckLevelFile(const std::string& file, const std::string& text,
                                   std::shared_ptr<const MatchContent> content, Complaints& complaints) {
    auto before = complaints.all.size();
    Json json = ParseJson(text);
    RawLevelData level;
    FromJson(json, level, Complaints{.unread = &complaints.all}.Style(file));
    CheckNames(file, json, *content, complaints);
    // Unread fields and wrong names are in the list by now. Any of them keeps the level from being
    // examined further, but it is returned all the same, so callers have to look at the
    // complaints.
    if (complaints.all.size() == before) CheckLevel(file, level, std::move(content), complaints);
    return level;
}

RawLevelData ReadCheckedLevel(const std::string& file, const std::string& text,
                              std::shared_ptr<const MatchContent> content) {
    Complaints complaints;
    RawLevelData level;
    complaints.Collect(file, [&] { level = CheckLevelFile(file, text, std::move(content), complaints); });
    // If reading broke off, level is still in its default state; throwing here keeps it from
    // reaching the caller.
    complaints.ThrowIfAny();
    return level;
}

// Nobody must forget what a piece is worth.  A row without a score says that it is worth nothing.
static void CheckPoints(const MatchContent& content, Complaints& complaints) {
    // Starts with every piece that can be damaged and strikes out those with a row. What is left
    // has none, and the set reports it in alphabetical order.
    std::set<std::string> worthless;
    for (const auto& [kind, definition] : content.library.Definitions())
        if (definition.GetRuleByID(GridEntityRuleID::Damageable)) worthless.insert(kind.ToText());
    for (const auto& row : content.settings.scoreSettings.tokenActionScores) worthless.erase(row.tokenID);
    for (const std::string& kind : worthless)
        complaints.Add("Settings/MatchGameSettings",
                       kind + " is worth no points: give it a row in scoreSettings.tokenActionScores");
}

std::vector<std::string> CheckMatchData(const BoardContent::ReadFile& readFile, std::vector<std::string> levels) {
    Complaints complaints;
    std::shared_ptr<const MatchContent> content;
    // All that follows dereferences content, so without it there is nothing more to check.
    if (!complaints.Collect("data", [&] { content = std::make_shared<MatchContent>(readFile, &complaints.all); }))
        return complaints.all;
    CheckPoints(*content, complaints);
    for (const char* file : filesWithNames)
        if (auto text = readFile(file)) CheckNames(file, ParseJson(*text), *content, complaints);
    for (const char* model : {"InGameBoostsSettingsModel", "PreGameBoostsSettingsModel"})
        CheckNames(model, BoardContent::ShippedBlock(readFile, model), *content, complaints);

    const std::string libraryFile = "Match/Data/LevelLibrary";
    LevelLibrary library;
    // A missing library reads as an empty list, and then only the levels passed in are checked.
    complaints.Collect(libraryFile, [&] { library.Load(readFile(libraryFile).value_or("[]")); });
    for (const LevelDescription& entry : library.GetLevelDescriptions()) {
        // Looking up an id yields a single entry. If that is not the one at hand, by address,
        // another entry has the same id; the loop variable must therefore be a reference.
        if (library.GetLevelDescription(entry.id) != &entry)
            complaints.Add(libraryFile, "there are two levels \"" + entry.id + "\"");
        // Several entries may share one file, which is then checked once, while the loop below
        // still records its use for each of their ids.
        if (!Contains(levels, entry.filename)) levels.push_back(entry.filename);
    }
    ContentUsage usage;
    for (const std::string& file : levels)
        complaints.Collect(file, [&] {
            auto text = readFile(file);
            if (!text) throw DataError("the library names this level, and there is no such file");
            RawLevelData level = CheckLevelFile(file, *text, content, complaints);
            for (const LevelDescription& entry : library.GetLevelDescriptions())
                if (entry.filename == file) usage.Add(entry.id, level);
        });
    if (!complaints.all.empty()) return complaints.all;  // a broken level would make its pieces look unused
    for (const std::string& shortfall : usage.Shortfalls(*content)) complaints.Add(libraryFile, shortfall);
    return complaints.all;
}
