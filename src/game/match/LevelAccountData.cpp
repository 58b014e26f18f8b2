/*
 * Keeps the tally of one level: boosts, specials and collected colours are counted as they happen,
 * while score, stars and objective progress are copied in when asked for. The counting methods
 * each hold a table from a name to a member of the account, and Count raises the member that the
 * table gives. The setters overwrite, so they may run repeatedly, whereas each counting call adds
 * to what is there.
 */
#include "LevelAccountData.h"

#include "ScoreController.h"

#include "game/board/objectives/ObjectivePoints.h"
#include "game/board/resolution/GridResolutionStage.h"

using Account = LevelAccountData;
using Counters = std::unordered_map<Name, int Account::*>;

// The table stores pointers to members, so one static table serves every account. A name that is
// not listed changes nothing and gives false.
static bool Count(Account& account, const Counters& counters, Name key) {
    auto found = counters.find(key);
    if (found != counters.end()) ++(account.*found->second);
    return found != counters.end();
}

void LevelAccountData::RegisterBoostUsed(Name boostID, int coinValue) {
    static const Counters counters = {
        {"InGameBoostDamageCell", &Account::BoostHammerUsed},   {"InGameBoostDamageRow", &Account::BoostKnifeUsed},
        {"InGameBoostDamageColumn", &Account::BoostPeelerUsed}, {"InGameBoostShuffle", &Account::BoostWhiskUsed},
        {"PreGameBoostLineBomb", &Account::BoostRocketUsed},    {"PreGameBoostAreaBomb", &Account::BoostBombUsed},
        {"PreGameBoostColorBomb", &Account::BoostChilliUsed}};
    CurrencyValueUsed += coinValue;
    // An unknown boost is only logged: its coin value and its use still count in the totals.
    if (!Count(*this, counters, boostID)) Log(LogLevel::Warn, "Boost not found");
    ++BoostsUsed;
}

// Both orientations of the line bomb share one counter, so a vertical and a horizontal one give 2.
// Other templates are ignored without a message.
void LevelAccountData::RegisterSpecialMatched(Name templateID) {
    static const Counters counters = {{"SpecialLineVerticalBomb", &Account::RocketCreated},
                                      {"SpecialLineHorizontalBomb", &Account::RocketCreated},
                                      {"SpecialAreaBomb", &Account::BombCreated},
                                      {"SpecialColorBomb", &Account::ChiliCreated}};
    Count(*this, counters, templateID);
}

void LevelAccountData::RegisterSpecialCreated(Name templateID) {
    static const Counters counters = {{"VolatileAreaLineBomb", &Account::SpecialLineAreaBombCreated},
                                      {"VolatileDoubleAreaBomb", &Account::SpecialDoubleAreaBombCreated},
                                      {"VolatileDoubleColorBomb", &Account::SpecialDoubleColorBombCreated},
                                      {"VolatileDoubleLineBomb", &Account::SpecialDoubleLineBombCreated},
                                      {"VolatileColorLineBomb", &Account::SpecialColorLineBombCreated},
                                      {"VolatileAreaColorBomb", &Account::SpecialColorAreaBombCreated}};
    Count(*this, counters, templateID);
}

void LevelAccountData::UpdateCollectedTokens(const GridResolutionStage& stage) {
    static const Counters counters = {
        {"Red", &Account::RedTokensCollected},       {"Blue", &Account::BlueTokensCollected},
        {"Green", &Account::GreenTokensCollected},   {"Yellow", &Account::YellowTokensCollected},
        {"Orange", &Account::OrangeTokensCollected}, {"Purple", &Account::PurpleTokensCollected}};
    // To be called once for each stage, since a second call would count the same removals again.
    // Entities whose category is not among the six colours are passed over.
    for (auto& removed : stage.All<EntityRemovedData>())
        Count(*this, counters, stage.model.GetProperty(Property::MatchCategory, removed.entity));
}

// ---- How the level stands ----

void LevelAccountData::SetScoresAndStars(const ScoreController& scores) {
    ScorePostHero = scores.score;
    ScorePreHero = scores.scorePreHero;
    StarsEarned = scores.GetNumberOfStars();
}

void LevelAccountData::SetObjectivePercentage(const GridResolutionStage& stage, const BoardContent& content) {
    auto [completed, total] = GetCompletionRateForLevel(stage, content);
    // With a total of 0 there is nothing to divide by, and the percentage keeps its earlier value.
    if (total != 0) ObjectivePercentage = completed / total;
}

void LevelAccountData::SetObjectiveGoalAndProgress(const GridResolutionStage& stage, const BoardContent& content) {
    auto [goal, progress] = GetObjectiveGoalAndProgress(stage, content);
    LevelObjectiveGoal = std::move(goal);
    LevelObjectiveProgress = std::move(progress);
}
