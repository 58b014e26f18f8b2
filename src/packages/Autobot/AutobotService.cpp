/*
 * Plays a game through the callbacks of the selected action map. HandleUpdate makes the steps: out
 * of the bootflow, on to gameplay, then the action of the mode. The game reports the start and end
 * of each level in between. The counters iteration and currentLevel serve two schemes:
 * KeepLevelInRange counts passes through the range outside Balancing, and CountAttempt counts
 * attempts at one level in Balancing. Either can call Stop, so their callers look at enabled again
 * afterwards.
 */
#include "AutobotService.h"

void AutobotService::AddClientActionMap(ClientActionMap map) {
    if (std::ranges::count(settings.actionMap, map.id, &ClientActionMap::id) == 0)
        settings.actionMap.push_back(std::move(map));
}

// The map is looked up first, so a start that throws leaves the counters and attempts of the last
// run untouched.
void AutobotService::Start() {
    (void)settings.GetSelectedMap();
    autobotBalanceReporter.Reset();
    initialLevelSet = false;
    iteration = currentLevel = 0;
    Log("[AutoBot] Started");
    enabled = true;
    started.Raise();
}

void AutobotService::Stop() {
    // Clearing the flag first makes a second call do nothing, even one from a handler of the
    // events below.
    if (!std::exchange(enabled, false)) return;
    stopped.Raise();  // first, since the game may have silenced the log for the run
    if (IsBalancing()) {
        autobotBalanceReporter.FlushReports(writeToLog);
        onBalancingComplete.Raise();
    }
    Log("[AutoBot] Ended");
}

// ---- One step after each pause ----

void AutobotService::HandleUpdate(float elapsedSeconds) {
    if (!enabled) return;
    timeSinceLastAction += elapsedSeconds;
    // However long an update took, it gives one step at most, and the surplus time is dropped.
    if (timeSinceLastAction <= settings.delayInSecondsBetweenActions) return;
    timeSinceLastAction = 0;

    const ClientActionMap& map = settings.GetSelectedMap();
    if (map.inBootflow()) {
        map.tryResolvebootflow();
        Log("[Autobot] Attempting to resolve Bootflow");
    } else if (!map.inGameplay()) {
        StepTowardsGameplay(map);
    } else if (auto action = map.GetActionForMode(settings.mode)) {
        action();
    }
}

void AutobotService::StepTowardsGameplay(const ClientActionMap& map) {
    if (map.canUpdateLevels) KeepLevelInRange(map);
    // KeepLevelInRange may just have ended the run, and then the game must not be moved on.
    if (!enabled) return;
    map.tryProgressToGameplay();
    Log("[Autobot] Attempting to move to gameplay");
}

// Outside Balancing the game itself moves on after a win, and the bot only goes back to the start of the range.
void AutobotService::KeepLevelInRange(const ClientActionMap& map) {
    int level = map.getCurrentLevel();
    // True only the first time after Start, when the game is put at the start of the range
    // whatever level it was on.
    if (!std::exchange(initialLevelSet, true)) {
        level = currentLevel = settings.iterationStartLevel;
        map.setLevel(level);
    }
    if (IsBalancing()) return;
    if (level < settings.iterationStartLevel || level > settings.iterationEndLevel) {
        map.setLevel(settings.iterationStartLevel);
        ++iteration;
    }
    // The first pass runs with iteration 0. With setIterations 2, leaving the range raises it to
    // 1, 2 and then 3, which stops the bot after three passes.
    if (iteration > settings.setIterations) Stop();
}

// ---- A level's beginning and end ----

void AutobotService::OnGameplayStarted() {
    if (!enabled) return;
    int level = settings.GetSelectedMap().getCurrentLevel();
    // In Balancing CountAttempt alone moves currentLevel, so the game's own level must not
    // overwrite it.
    if (!IsBalancing()) currentLevel = level;
    Log(fmt::format("[Autobot] Gameplay started - Level {} Iteration {}", currentLevel, iteration));
    if (!settings.shouldCaptureScreenshots || !saveScreenshot) return;
    Log("[Autobot] Screenshot taken");
    saveScreenshot(fmt::format("Autobot-Level-{}.png", level));
}

void AutobotService::OnGameplayEnded() {
    if (enabled && IsBalancing()) CountAttempt(settings.GetSelectedMap());
    if (enabled) Log(fmt::format("[Autobot] Gameplay Ended - Level {} Iteration {}", currentLevel, iteration));
}

void AutobotService::CountAttempt(const ClientActionMap& map) {
    StoreBalanceReport(map.captureLevelAttempt());
    // With setIterations 3 and levels 5 to 6, three attempts go to level 5 and three to level 6;
    // then currentLevel is 7 and the run stops. The attempt is stored before this, so the report
    // that Stop writes includes the last one.
    if (++iteration >= settings.setIterations) {
        iteration = 0;
        ++currentLevel;
    }
    map.setLevel(currentLevel);
    if (currentLevel > settings.iterationEndLevel) Stop();
}

void AutobotService::StoreBalanceReport(std::optional<AutobotLevelAttempt> attempt) {
    if (attempt) autobotBalanceReporter.AddReport(std::move(*attempt));
}

// ---- For testers ----

std::string AutobotService::GetLevelProgressString() const {
    return fmt::format("Level: {}/{}", settings.GetSelectedMap().getCurrentLevel(), settings.iterationEndLevel);
}

std::string AutobotService::GetIterationProgressString() const {
    return fmt::format("Iteration: {}/{}", iteration, settings.setIterations);
}

std::string AutobotService::GetCurrentMoveString() const {
    if (settings.actionMap.empty()) return "";
    auto& describe = settings.GetSelectedMap().getCurrentMoveDescriptor;
    return describe ? describe() : "";
}

void AutobotService::Log(const std::string& message) const {
    if (settings.shouldLog) writeToLog(LogLevel::Info, message);
}
