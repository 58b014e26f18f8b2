/*
 * Fills a level's account with what comes from outside the match. OpenLevelAccount writes the
 * starting values and the mode, which depends on the way of playing; a mini-game also gets an
 * account of its own, kept in matchGame. CloseLevelAccount adds the end time and results, then
 * lets the meta game add to the report. The meta game, adverts and events may be absent and are
 * tested first, while the side map and mini-games must exist when their way is played.
 */
#include "LevelAccounts.h"

#include "game/framework/time/TimeUtils.h"
#include "game/level/timeattack/TimeAttackProgressBar.h"

MinigameLevelAccountData MinigameAccountWithGoals(const std::string& miniGameId, const RawLevelData& data) {
    bool hasMedals = HasMedals(data);
    MinigameLevelAccountData account;
    account.MiniGameId = miniGameId;
    account.ObjectiveType = hasMedals ? "Infinite" : "Finite";
    auto goals = hasMedals ? std::vector{"Bronze", "Silver", "Gold"} : std::vector{"Goal"};
    // The shorter list decides: two objectives with medals fill Bronze and Silver. An objective of
    // 5 with 2 for each layer gives 10 times layersOfDish.
    for (std::size_t i = 0; i < std::min(goals.size(), data.timeAttackDishObjectives.size()); ++i)
        account.ObjectiveGoal[goals[i]] = data.timeAttackDishObjectives[i] * data.timeAttackObjectivesForLayer
                                          * TimeAttackObjectiveAnimation::layersOfDish;
    return account;
}

static MinigameLevelAccountData MinigameAccountOf(const Level& level) {
    auto account = MinigameAccountWithGoals(LevelServices::Current().miniGames->CurrentLevelId(), level.setup.data);
    if (level.IsTimeAttackMode()) account.TimeStarting = float(level.setup.data.mode.timeLimitSeconds);
    return account;
}

static void SetMainMode(LevelAccountData& account) {
    // Having no event service counts as having no league.
    auto league = LevelServices::Current().events ? LevelServices::Current().events->EndOfContentEvent() : std::nullopt;
    account.Mode = league ? "eoc_league" : "main_progression";
    if (league && league->cachedLevelDifficulty) account.LevelDifficulty = ToJson(*league->cachedLevelDifficulty);
    if (league)
        account.TournamentTokensCollected =
            LevelServices::Current().events->MultiplyEventCurrencyIfNeeded(league->scorePerAction);
}

void OpenLevelAccount(Level& level, WayOfPlaying way) {
    LevelServices& services = LevelServices::Current();
    LevelAccountData& account = level.account;
    // The side map's index is raised by one, so 0 becomes level 1. A mini-game gets the index that
    // the level provider holds.
    account.LevelId =
        way == WayOfPlaying::SideMap ? services.sideMap->CurrentLevelIndex() + 1 : services.levels.LevelIndex();
    // A level without a limit on moves starts with 0.
    account.MovesStarting = level.lossCondition.MovesRemaining().value_or(0);
    if (services.metaGame && !level.IsTimeAttackMode()) account.WinStreakLevel = services.metaGame->WinStreakLevel();
    if (services.ads) account.InterstitialSegmentId = services.ads->InterstitialSegmentId();
    if (way == WayOfPlaying::MiniGame)
        services.matchGame.MinigameLevelAccountData = MinigameAccountOf(level);
    else if (way == WayOfPlaying::SideMap)
        account.Mode = "side_map";
    else
        SetMainMode(account);
}

void CloseLevelAccount(Level& level) {
    const LevelServices& services = LevelServices::Current();
    LevelAccountData& account = level.account;
    account.SetLevelEndTime(TimeUtils::GetDateTimeUtcNow());
    // The outcome is read below, after the level has written its results.
    level.SetResultsInAccount();
    account.Earned.clear();
    const bool isWon = account.Outcome == LevelOutcome::Won;
    if (!isWon)  // after a win the moves that were left have gone off as specials
        account.MovesRemaining = std::max(level.lossCondition.MovesRemaining().value_or(0), 0);
    else if (services.events)
        services.events->CompleteCollectibleCurrencyLevel();
    // Made once time, results and moves are in the account, so the meta game meets it filled in.
    LevelReport report = {account, account.Earned, isWon};
    if (services.metaGame) services.metaGame->AddToLevelReport(report);
}
