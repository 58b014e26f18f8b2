/*
 * Picks the bot's next tap by scoring the tappable cells of a resting board and keeping the
 * highest. Construction gathers what the unmet objectives ask for and where it stands. BestMove
 * then tries a cell as a combination, as a lone special and as an ordinary match, in that order.
 * The last two collect the entities that the tap would affect, GetScoreForMatch turns that set
 * into points, and a distance term comes on top. The scorer holds references and pointers into the
 * board, so it must not outlive it.
 */
#include "AutobotMove.h"

#include "game/board/content/BoardContent.h"
#include "game/board/rules/GroupMatchers.h"
#include "game/board/rules/RuleInvocation.h"
#include "game/board/rules/RuleQueries.h"

namespace {
// Scores the taps of one position.
class TapScorer {
public:
    TapScorer(const GridResolver& board, const AutobotGameplaySettings& settings)
        : board(board),
          model(board.CurrentResolutionStage().model),
          settings(settings) {
        FindObjectives();
    }

    AutobotMove BestMove() const {
        AutobotMove best;
        for (GridIndex cell : board.Layout.GridIndices()) {
            auto* tappable = model.FindAt(cell, GridEntityRuleID::Tappable);
            if (!tappable || Contains(settings.nonDirectlyMatchedTokenTypes, tappable->GridEntityTemplateID)) continue;

            bool isCombination = IsCombination(cell);
            // Ends the search at the first combination met, whatever earlier cells scored; the
            // score returned carries no distance term.
            if (isCombination && settings.alwaysUseComboSpecialsOverOtherMatches)
                return {cell, settings.comboCreationScore};
            int score = isCombination ? settings.comboCreationScore : 0;
            // Each further kind is tried only while the score is still 0, so a special that hits
            // nothing by its patterns can still count as an ordinary match.
            if (score == 0) score = SpecialScore(cell);
            if (score == 0) score = RegularScore(cell);
            // Worthless taps must drop out before the distance term, which could lift them above 0
            // and let them compete.
            if (score == 0) continue;

            score = WithDistanceTerm(score, cell);
            if (score > best.score) best = {cell, score};
        }
        return best;
    }

private:
    using EntitySet = std::map<NumericID, const GridEntity*>;

    // Keeps the addresses of the entries, not copies, so the objectives must stay unchanged while
    // the scorer lives. The entries have to be complete before the entities are searched, because
    // IsObjective reads them.
    void FindObjectives() {
        using enum ObjectiveType;
        for (const GameObjective& objective : board.CurrentResolutionStage().objectives.Objectives) {
            if (objective.IsMet()) continue;
            if (Contains(std::array{FindAllHiddenObjects, TriggerSpecial, TimeAttackScore}, objective.Type)) continue;
            for (const GridEntityData& entry : objective.Entries())
                if (!Contains(settings.tokensToIgnoreInCache, entry.TemplateID)) objectiveEntities.push_back(&entry);
        }
        for (const GridEntity& entity : model.Entities())
            if (IsObjective(entity))
                objectiveIndices.insert(objectiveIndices.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    }

    bool IsObjective(const GridEntity& entity) const {
        return std::ranges::any_of(objectiveEntities, [&](auto* each) { return MatchesEntity(*each, entity, model); });
    }

    // For an entity of several cells the result also holds its own cells, and a cell may occur
    // twice. Callers must cope: IsCombination rejects the special as its own partner, and
    // AddWithNeighbours fills a map.
    std::vector<GridIndex> CellsAround(const GridEntity& entity) const {
        std::vector<GridIndex> cells;
        for (GridIndex cell : entity.GridIndices)
            for (Direction direction : GridLayout::AdjacencyDirections)
                if (auto next = board.Layout.TryGetAdjacentGridIndexInDirection(cell, direction))
                    cells.push_back(*next);
        return cells;
    }

    bool IsCombination(GridIndex cell) const {
        auto* special = model.FindAt(cell, GridEntityRuleID::Activatable);
        return special && std::ranges::any_of(CellsAround(*special), [&](GridIndex next) {
                   auto* partner = model.FindAt(next, GridEntityRuleID::Combinable);
                   return partner && *partner != *special
                          && board.content->specialTokenCombinationData.TryGetCombination(
                              std::array{*special, *partner});
               });
    }

    int SpecialScore(GridIndex cell) const {
        auto* special = model.FindAt(cell, GridEntityRuleID::Activatable);
        if (!special) return 0;
        int score = 0;
        // The first pattern that yields a positive score decides; the patterns after it are not
        // looked at.
        for (const AreaPattern& pattern : board.content->areaPatterns.Patterns)
            if (score < 1
                && DoesEntityWithPatternExistAtIndex(board, *special, GridEntityRuleID::Activatable, pattern.Name))
                score = GetScoreForMatch(HitByBlast(*special, pattern));
        return score;
    }

    // The pattern is laid at each cell of the special, and the overlapping hits merge in the map.
    EntitySet HitByBlast(const GridEntity& special, const AreaPattern& pattern) const {
        EntitySet affected;
        for (GridIndex origin : special.GridIndices)
            for (GridIndex cell : GetGridIndicesForAreaPatternAtGridIndex(pattern, origin, board.Layout).damagedIndices)
                for (const GridEntity& entity : model.At(cell)) AddWithNeighbours(entity, affected);
        return affected;
    }

    int RegularScore(GridIndex cell) const {
        auto group = FindMatchAt(board, cell);
        if (!group) return 0;
        EntitySet affected;
        for (const GridEntity& token : *group) AddWithNeighbours(token, affected);
        bool makesSpecial = std::ssize(*group) >= board.content->specialTokenSpawnData.MinimumSpecialMatchSize();
        return GetScoreForMatch(affected) + (makesSpecial ? settings.specialCreationScore : 0);
    }

    // The ID is the key, so an entity reached from two sides counts once. Two adjacent tokens that
    // share one damageable neighbour give three entries, not four.
    void AddWithNeighbours(const GridEntity& entity, EntitySet& affected) const {
        static constexpr std::array defaultMatchableRules = {GridEntityRuleID::Damageable,
                                                             GridEntityRuleID::PostDamageable};
        affected.emplace(entity.ID, &entity);
        for (GridIndex cell : CellsAround(entity))
            if (auto* neighbour = FindEntityAtIndexWithAnyRule(model, cell, defaultMatchableRules))
                affected.emplace(neighbour->ID, neighbour);
    }

    // One point for each entity, plus the bonuses, which add up on an entity that earns both. With
    // an objective bonus of 10, five entities of which one is an objective give 5 + 10 = 15.
    int GetScoreForMatch(const EntitySet& affected) const {
        int score = int(affected.size());
        for (const GridEntity* entity : affected | std::views::values) {
            if (IsObjective(*entity)) score += settings.objectiveTokenMatchedScore;
            if (DoesEntityHaveRuleAndActionType(board, *entity, GridEntityActionType::SpawnToken))
                score += settings.spawnerTokenMatchedScore;
        }
        return score;
    }

    // Unsigned, because the product wraps on a board without objectives: every tap then gains the same amount.
    int WithDistanceTerm(int score, GridIndex cell) const {
        // The distance is squared: from (2, 3) to (5, 7) it is 9 + 16 = 25. The product is added,
        // so a setting of -1 turns a score of 30 into 5, and only a negative setting favours near
        // taps.
        int nearest = std::numeric_limits<int>::max();
        for (GridIndex objective : objectiveIndices) {
            auto [x, y] = cell - objective;
            nearest = std::min(nearest, x * x + y * y);
        }
        return int(unsigned(score) + unsigned(nearest) * unsigned(settings.distanceToObjectiveScorePenalty));
    }

    const GridResolver& board;
    const GridEntityModel& model;
    const AutobotGameplaySettings& settings;
    std::vector<const GridEntityData*> objectiveEntities;  // what the unmet objectives ask for
    std::vector<GridIndex> objectiveIndices;               // the cells of those that are on the board
};
}

AutobotMove FindBestMove(const GridResolver& board, const AutobotGameplaySettings& settings) {
    return TapScorer(board, settings).BestMove();
}
