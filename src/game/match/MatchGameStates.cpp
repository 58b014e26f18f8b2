// What happens in a level, as a table: the states, the steps on entering each, and the conditions that lead on.
#include "MatchGameStates.h"

#include "HeroMode.h"
#include "Level.h"
#include "TokenIcons.h"

#include "game/board/resolution/ResolutionSteps.h"
#include "game/board/rules/GroupMatchers.h"

// ---- Boosts on the board ----

static std::map<std::string, int> OneOfEach(const std::set<std::string>& boosts) {
    // Placements take a count for each boost, and a set holds each boost once.
    std::map<std::string, int> result;
    for (const std::string& boost : boosts) result[boost] = 1;
    return result;
}

static std::vector<GridIndex> CellsWithoutBoosts(const Level& level) {
    // A boost that turned a token with currency would count as collecting it, so those cells are
    // avoided. They are read from the current stage, which is why the list is made anew for each
    // placement. The lists are simply joined, so a cell can occur twice.
    auto cells = CellsWithCollectibleCurrency(level.resolver->CurrentResolutionStage().model);
    auto add = [&](auto& more) { cells.insert(cells.end(), more.begin(), more.end()); };
    const RawLevelData& data = level.setup.data;
    add(data.specificBlacklistedTiles.cells);
    if (data.hasTutorial && data.blacklistHighlightedTiles) add(level.setup.highlightedTiles);
    return cells;
}

static void ApplyAdvertPreGameBoosts(Level& level) {
    // Unlike the boosts that the player selected, these are neither registered as used nor
    // charged, and they avoid only cells with currency, not the level's own blacklist.
    GridResolver& board = *level.resolver;
    PlaceBoosts(board, level.content->preGameBoosts,
                {.boosts = OneOfEach(level.setup.advertPreGameBoosts),
                 .context = PreGameBoostContext::AdvertBoost,
                 .excludedCells = CellsWithCollectibleCurrency(board.CurrentResolutionStage().model),
                 .rewardedPrefab = "Prefabs/UI/RetryWithBoost/Cloche_reward_retry_with_boost"});
}

static void ApplyPreGameBoosts(Level& level) {
    BoostPlacement placement{.boosts = OneOfEach(level.setup.selectedPreGameBoosts),
                             .excludedCells = CellsWithoutBoosts(level)};
    const RawLevelData& data = level.setup.data;
    // The fixed rocket orientation and the cells closed to rockets apply only in levels with a
    // tutorial.
    if (data.hasTutorial) {
        placement.forcefulRocketOrientation = data.mode.forcefulRocketOrientation;
        placement.cellsExcludedForRockets = data.mode.rocketBlackListedPositions.cells;
    }
    // Works from the list that PlaceBoosts returns, not from the selection. Each boost in it is
    // registered with its coin value, but charged only if it was neither paid for beforehand nor
    // infinite.
    for (const std::string& boost : PlaceBoosts(*level.resolver, level.content->preGameBoosts, placement)) {
        level.account.RegisterBoostUsed(boost, level.content->CoinValueOf(boost));
        if (!level.setup.arePreGameBoostsPaid && !level.setup.activeInfinitePreGameBoosts.contains(boost))
            level.events.Post(level.events.OnBoostCharged, boost, 1);
    }
}

static void ApplyWinStreakBoosts(Level& level) {
    auto placed = PlaceBoosts(*level.resolver, level.content->preGameBoosts,
                              {.boosts = level.setup.activeWinStreakBoosts,
                               .context = PreGameBoostContext::WinStreakBoost,
                               .excludedCells = CellsWithoutBoosts(level),
                               .rewardedPrefab = "Prefabs/UI/Popups/WinstreakAwardCeremony"});
    level.account.WinStreakBoostsUsed = (int)placed.size();
}

static void ApplyPlayOnBoosts(Level& level) {
    // No cells are excluded here, not even those with currency.
    PlaceBoosts(*level.resolver, level.content->preGameBoosts,
                {.boosts = level.playOnBoosts, .context = PreGameBoostContext::PlayOnBoost});
}

// ---- Conditions ----

static bool AreWinConditionsMet(const Level& level) {
    // A forced win holds whatever the goals say. In time attack the target is the copy that
    // StartResolution took, so it does not change while a move is being resolved.
    if (level.RequestWin) return true;
    return level.IsTimeAttackMode() ? level.isTimeAttackTargetMet
                                    : level.resolver->CurrentResolutionStage().objectives.AllObjectivesMet();
}

static bool AnyValidActivatables(const GridResolver& board) {
    auto& model = board.CurrentResolutionStage().model;
    // Looks for something to tap that needs no match: the entity must be activatable and its
    // template tappable. ShuffleFailed uses this to let the player go on with a board that has no
    // moves.
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Activatable))
        if (board.content->library.TryGet(entity.GridEntityTemplateID)->ids.Has(GridEntityRuleID::Tappable))
            return true;
    return false;
}

static void TakeHeroMoves(Level& level) {
    auto& ids = level.content->settings.heroModeSettings.tokenIDsToSpawn;
    int used = AddHeroMoveActions(*level.resolver, ids, level.NumHeroMovesRemaining);
    // With 7 moves left and 3 used, 4 remain for the next round. When none could be used, the rest
    // is set to 0; otherwise HeroModeCheckForFurtherActions would lead back here for ever.
    level.NumHeroMovesRemaining = used == 0 ? 0 : level.NumHeroMovesRemaining - used;  // no token left: they are lost
}

void RegisterGameStates(Level& level) {
    using namespace MatchGameStates;
    // The steps and conditions below keep references to the level and to this resolver, so neither
    // may be moved or replaced once the states are registered.
    GridResolver& board = *level.resolver;
    auto step = [&](void (*run)(GridResolver&)) { return [&board, run] { run(board); }; };
    auto levelStep = [&](void (*run)(Level&)) { return [&level, run] { run(level); }; };
    // Copies the condition into the result, because the lambdas below are locals that are gone by
    // the time the states run.
    auto isNot = [](auto condition) { return [=] { return !condition(); }; };

    auto always = [] { return true; };
    // Looks at the current stage only. States that loop on it begin with advance, which opens a
    // new stage after a change, so the test sees what the state's own steps did. Without that, an
    // old change would keep FillBoard or ChainedActivations going for ever.
    auto changed = [&] { return board.CurrentResolutionStage().AnyEntitiesChanged(); };
    // Volatile entities get a cycle of their own: the board fills up, they activate, and the chain
    // runs until nothing changes. The cycle repeats while any are left, and only then do the
    // ordinary chained activations follow.
    auto hasVolatiles = [&] { return AnySingleStageVolatileEntity(board); };
    // Without moves the board is shuffled, and a swirl that leaves none is followed by an ordinary
    // shuffle. If that fails too, the level goes on only if something can still be tapped;
    // otherwise it is lost, with no offer to play on. A successful shuffle returns through
    // ResolveBoard, as it may have set something off.
    auto hasMoves = [&] { return AnyValidMovesAvailable(board); };
    auto hasActivatables = [&] { return AnyValidActivatables(board); };
    // Reading clears the flag, so each trigger shuffles once. CheckForGameOver asks this before
    // anything else, so a win that is due at the same time waits until the shuffled board has
    // settled.
    auto mechanicShuffles = [&] { return std::exchange(board.MechanicHasTriggeredShuffle, false); };
    // Asked before the loss in CheckForGameOver, so a last move that meets the goals wins although
    // no moves are left. WaitForPlayerInput asks it as well, which lets a forced win through
    // without a tap.
    auto won = [&] { return AreWinConditionsMet(level); };
    auto lost = [&] { return level.lossCondition.IsMet(); };
    // Outside time attack a loss can be played on. LevelLostPlayOn is left when moves were added,
    // so that the loss condition no longer holds, or by a forced win.
    auto lostCanPlayOn = [&] { return level.lossCondition.IsMet() && !level.IsTimeAttackMode(); };
    // Asked only in WaitForPlayerInput, so a timed level ends when the board has come to rest and
    // not in the middle of a move.
    auto isTimeUp = [&] { return level.lossCondition.IsMet() && level.IsTimeAttackMode(); };
    // Holds isTimeUp by value, since that local does not outlive this function. It must be asked
    // before isTimeUp alone, or a level with the bronze target met would count as lost.
    auto wonOutOfTime = [&level, isTimeUp] { return isTimeUp() && level.isBronzeTargetMet; };
    auto forcedToWin = [&] { return level.RequestWin; };
    // An unlimited level can never meet its loss condition, so the request leads straight to
    // LevelLost. Where moves are counted, it passes as input instead, and CheckForGameOver finds
    // the count at 0.
    auto forcedToLose = [&] { return level.RequestLose && level.lossCondition.Type == LossConditionType::Unlimited; };
    // The exchange is reached only without a tap or a forced win, and it clears the request, so
    // one request starts one pass through ResolveBoard.
    auto input = [&] { return board.tapActionData || level.RequestWin || std::exchange(level.RequestLose, false); };
    // The controller sets this once it has recorded the win, and HeroModeRequested when hero mode
    // is to begin. Until then the state machine rests in LevelWon and in WaitForStartingHeroMode.
    auto readyForHeroMode = [&] { return level.ReadyForHeroMode; };
    auto heroModeRequested = [&] { return level.HeroModeRequested; };
    // Hero mode takes moves in rounds: each round is resolved until nothing changes, then this
    // leads back for more. When none remain, HeroModeComplete sets the flag that
    // CheckLevelComplete waits for.
    auto heroMovesRemain = [&] { return level.NumHeroMovesRemaining > 0; };

    auto advance = step(AdvanceStageIfChanged);
    // Opens a stage even if nothing has changed. BoardSettledPreMatchEnded has no advance of its
    // own, so it relies on this at the end of UpdateTokenIcons to see only what SettleBoard
    // changed.
    auto forceAdvance = [&] { board.AdvanceStage(); };
    auto activate = step(ActivateEntities);
    auto activateVolatile = step(ActivateSingleStageVolatileEntity);
    auto updateIconsForRemoved = step(UpdateTokenIconsAndGlowForRemovedTokens);
    auto updateIconsForMoved = step(UpdateTokenIconsAndGlowForMovedTokens);
    auto fall = step(ApplyGravityAndSpawn);
    auto shuffle = [&](EntityMovementCause cause) { return [&board, cause] { ShuffleBoard(board, cause); }; };

    // Conditions are listed by precedence, with always as the last resort, so their order matters.
    // The boost states run once, then StartGame sets canGameStart, for which the controller waits.
    // From there a move goes round between FillBoard, ResolveBoard and ChainedActivations until
    // nothing changes, passes the settling states, and reaches CheckForGameOver, which ends the
    // level, shuffles, or waits for the player. SettleBoard and EndMatch may still change the
    // board, and then it fills up again first.
    level.states.RegisterStates({
        {WaitForGameStart, {}, {{always, "ApplyAdvertPreGameBoosts"}}},
        {"ApplyAdvertPreGameBoosts", {levelStep(ApplyAdvertPreGameBoosts), advance}, {{always, "ApplyPreGameBoosts"}}},
        {"ApplyPreGameBoosts", {levelStep(ApplyPreGameBoosts), advance}, {{always, "ApplyWinStreakBoosts"}}},
        {"ApplyWinStreakBoosts", {levelStep(ApplyWinStreakBoosts), advance}, {{always, "StartGame"}}},
        {"StartGame", {[&] { level.canGameStart = true; }}, {{always, "FillBoard"}}},

        // A move: the tap, what it sets off, and the board filling up again.
        {"FillBoard", {advance, updateIconsForMoved, fall}, {{isNot(changed), "ResolveBoard"}}},
        {"ResolveBoard",
         {advance, step(ApplyPlayerInput), activate},
         {{hasVolatiles, "SingleStageVolatilesFillBoard"},
          {changed, "ChainedActivations"},
          {always, "UpdateTokenIcons"}}},
        {"SingleStageVolatilesFillBoard",
         {advance, updateIconsForMoved, fall},
         {{isNot(changed), "SingleStageVolatilesActivate"}}},
        {"SingleStageVolatilesActivate",
         {advance, updateIconsForRemoved, activateVolatile},
         {{always, "SingleStageVolatilesChainedActivations"}}},
        {"SingleStageVolatilesChainedActivations",
         {advance, updateIconsForRemoved, activate},
         {{isNot(changed), "SingleStageVolatilesEndOfSingleCycle"}}},
        {"SingleStageVolatilesEndOfSingleCycle",
         {},
         {{hasVolatiles, "SingleStageVolatilesFillBoard"}, {always, "ChainedActivations"}}},
        {"ChainedActivations", {advance, updateIconsForRemoved, activate}, {{isNot(changed), "FillBoard"}}},

        // The board has settled.
        {"UpdateTokenIcons",
         {step(FullUpdateTokenIcons), step(FullUpdateSpecialsGlow), forceAdvance},
         {{always, "BoardSettledPreMatchEnded"}}},
        {"BoardSettledPreMatchEnded", {step(SettleBoard)}, {{changed, "FillBoard"}, {always, "MatchEnded"}}},
        {"MatchEnded",
         {step(EndMatch), [&] { level.events.Post(level.events.OnLevelProcessed); }},
         {{changed, "FillBoard"}, {always, "AutoSpread"}}},
        {"AutoSpread",
         {advance, step(AutoSpread), step(FullUpdateTokenIcons), forceAdvance},
         {{always, "CheckForGameOver"}}},
        {"CheckForGameOver",
         {},
         {{mechanicShuffles, "ShuffleBoardSpin"},
          {won, "AboutToWinLevel"},
          {lostCanPlayOn, LevelLostPlayOn},
          {isNot(hasMoves), "ShuffleBoard"},
          {always, WaitForPlayerInput}}},
        {"ShuffleBoard",
         {advance, shuffle(EntityMovementCause::Shuffle), advance},
         {{isNot(hasMoves), "ShuffleFailed"}, {always, "ResolveBoard"}}},
        {"ShuffleBoardSpin",
         {advance, shuffle(EntityMovementCause::ShuffleSwirl), advance},
         {{isNot(hasMoves), "ShuffleBoard"}, {always, "ResolveBoard"}}},
        {"ShuffleFailed", {}, {{hasActivatables, WaitForPlayerInput}, {always, LevelLost}}},
        {WaitForPlayerInput,
         {},
         {{won, "CheckForGameOver"},
          {wonOutOfTime, LevelWon},
          {isTimeUp, LevelLost},
          {forcedToLose, LevelLost},
          {input, "ResolveBoard"}}},

        // The end.
        {LevelLostPlayOn, {}, {{forcedToWin, "AboutToWinLevel"}, {isNot(lost), "ApplyPlayOnBoosts"}}},
        {"ApplyPlayOnBoosts", {levelStep(ApplyPlayOnBoosts), advance}, {{isNot(lost), WaitForPlayerInput}}},
        {"AboutToWinLevel",
         {[&] { level.events.Post(level.events.OnAboutToWinLevel); }, step(RemoveAllSpecialTokenIcons)},
         {{always, LevelWon}}},
        {LevelWon, {}, {{readyForHeroMode, "WaitForStartingHeroMode"}}},
        {"WaitForStartingHeroMode", {}, {{heroModeRequested, "HeroModeSetup"}}},
        {LevelLost},

        // Hero mode: the moves that are left and all specials go off.
        {"HeroModeSetup", {advance, forceAdvance}, {{always, "HeroModeAutoPlay"}}},
        {"HeroModeAutoPlay", {levelStep(TakeHeroMoves)}, {{always, "HeroModeResolveBoard"}}},
        {"HeroModeFillBoard", {advance, fall}, {{isNot(changed), "HeroModeResolveBoard"}}},
        {"HeroModeResolveBoard",
         {advance},
         {{hasVolatiles, "HeroModeSingleStageVolatilesFillBoard"}, {always, "HeroModeCheckForFurtherActions"}}},
        {"HeroModeSingleStageVolatilesFillBoard",
         {advance, fall},
         {{isNot(changed), "HeroModeSingleStageVolatilesActivate"}}},
        {"HeroModeSingleStageVolatilesActivate",
         {advance, activateVolatile},
         {{always, "HeroModeSingleStageVolatilesChainedActivations"}}},
        {"HeroModeSingleStageVolatilesChainedActivations",
         {advance, activate},
         {{isNot(changed), "HeroModeSingleStageVolatilesEndOfSingleCycle"}}},
        {"HeroModeSingleStageVolatilesEndOfSingleCycle",
         {},
         {{hasVolatiles, "HeroModeSingleStageVolatilesFillBoard"}, {always, "HeroModeChainedActivations"}}},
        {"HeroModeChainedActivations", {advance, activate}, {{isNot(changed), "HeroModeFillBoard"}}},
        {"HeroModeCheckForFurtherActions", {}, {{heroMovesRemain, "HeroModeAutoPlay"}, {always, "HeroModeComplete"}}},
        {"HeroModeComplete", {[&] { level.AreAllHeroModeActionsScheduled = true; }}},
    });
}
