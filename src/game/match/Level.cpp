/*
 * Sets a level up from its data and keeps its account, score and events in step while the board is
 * resolved. The constructor builds the first grid, completes it with currency, objective progress
 * and icons, and then starts the state machine. From then on the resolver calls back into the
 * level when a move succeeds, a boost is used, points are scored or a stage opens or closes.
 */
#include "Level.h"

#include "MatchGameStates.h"
#include "TokenIcons.h"

#include "game/board/content/BoardBuilder.h"

// Edits the data in place before the setup is moved into its member, so the score controller and
// the stored setup see the same star values.
static const RawLevelData& AddDefaults(RawLevelData& data, const MatchContent& content) {
    if (data.starValues.empty()) data.starValues = content.settings.scoreSettings.defaultStarValues;
    return data;
}

Level::Level(std::shared_ptr<const MatchContent> sharedContent, LevelSetup levelSetup)
    : GameStateModel(AddDefaults(levelSetup.data, *sharedContent)),
      content(std::move(sharedContent)),
      setup(std::move(levelSetup)),
      rocketOrientations(setup.data.rocketOrientationGroups) {
    auto& grids = setup.data.gameplay.data.grids;
    if (grids.empty()) throw DataError("gameplay.data.grids: the level has no board");
    auto objectives = BuildObjectiveModel(setup.data.objectives, IsTimeAttackMode());
    RandomNumberProvider random = setup.seed ? RandomNumberProvider(setup.seed) : RandomNumberProvider();
    // Copied before the board is built, so it starts from the same state as the generator that
    // CreateGrid draws from.
    RandomNumberProvider unrepeatedRandom = random;
    // All grids are cropped, but only the first becomes a board. An error in the third is reported
    // under gameplay.data.grids[2].
    for (RawGridData& grid : grids) try {
            grid.Crop();
            if (!resolver) resolver = CreateGrid(content, grid, objectives, random, *this);
        } catch (const DataError& error) {
            throw DataError(fmt::format("gameplay.data.grids[{}]: {}", &grid - grids.data(), error.what()));
        }
    resolver->unrepeatedRandom = unrepeatedRandom;

    GridResolutionStage& stage = resolver->CurrentResolutionStage();
    if (setup.collectibleCurrency) setup.collectibleCurrency->AddToBoard(stage.model);
    CalculateInitialProgressForObjectives(stage, grids);
    FindTokenIconsAndGlow(*resolver);
    // The states must be registered before one of them can be started.
    RegisterGameStates(*this);
    states.Start(MatchGameStates::WaitForGameStart);
}

bool Level::TryDecrementMoves() {
    ++account.MovesUsed;
    return TakeMove();
}

void Level::SetResultsInAccount() {
    const GridResolutionStage& stage = resolver->CurrentResolutionStage();
    account.SetScoresAndStars(scoreController);
    account.SetObjectivePercentage(stage, *content);
    account.SetObjectiveGoalAndProgress(stage, *content);
    if (setup.collectibleCurrency)
        account.CollectEventTokensSpawnedInLevel = setup.collectibleCurrency->TotalTokensSpawned;
}

void Level::OnSuccessfulMove() {
    events.Post(events.OnPlayerSuccessfulMove);
    TryDecrementMoves();
}

// A boost uses up no move. A free one still enters the account with its coin value; only the event
// that charges for it is left out.
void Level::OnBoostUsed(const std::string& boost) {
    const RawModeData& mode = setup.data.mode;
    bool isFree = (boost == "InGameBoostDamageCell" && mode.hasUnlimitedHammers)
                  || (boost == "InGameBoostDamageColumn" && mode.hasUnlimitedPeelers)
                  || (boost == "InGameBoostDamageRow" && mode.hasUnlimitedKnifes)
                  || (boost == "InGameBoostShuffle" && mode.hasUnlimitedWhiskers);
    account.RegisterBoostUsed(boost, content->CoinValueOf(boost));
    events.Post(events.OnPlayerSuccessfulMove);
    if (!isFree) events.Post(events.OnBoostCharged, boost, 1);
}

void Level::AddScore(int score) {
    events.Post(events.onScoreAdded, scoreController.AddScore(score, HasHeroModeActivated()), score);
}

void Level::OnSpecialCreated(Name templateID) {
    account.RegisterSpecialCreated(templateID);
    events.Post(events.OnSpecialCreated, templateID.ToText());
}

// The check comes first, so that an abandoned level records nothing more; the exception ends the
// move being resolved.
void Level::OnStageClosing(GridResolutionStage& stage) {
    if (isAbandoned) throw ResolutionError("the level is over");
    for (IObjectiveTracker* tracker : setup.trackers) tracker->TrackProgress(stage, account);
    if (setup.collectibleCurrency) setup.collectibleCurrency->OnStageClosing(stage);
    account.UpdateCollectedTokens(stage);
}

void Level::OnStageOpened(GridResolver& board) {
    // Once hero mode is requested, newly spawned tokens get no currency.
    if (setup.collectibleCurrency && !HasHeroModeActivated()) setup.collectibleCurrency->AddToSpawnedToken(board);
}
