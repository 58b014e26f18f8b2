#pragma once
#include "ClientActionMap.h"
#include "packages/services/ServiceManager.h"

struct AutoBotSettings {
    AutobotGameplayMode mode = AutobotGameplayMode::BestMove;
    int selectedActionMap = 0;
    int setIterations = 0;  // in Balancing the attempts at each level; otherwise the passes after the first
    int iterationStartLevel = 0, iterationEndLevel = 0;
    bool shouldCaptureScreenshots = false, shouldLog = true;
    float delayInSecondsBetweenActions = 0;
    bool minimiseTimings = false;  // also outside Balancing
    std::vector<ClientActionMap> actionMap;

    const ClientActionMap& GetSelectedMap() const { return actionMap.at(selectedActionMap); }
};

// The core of the play-testing bot.  While it is enabled it takes one step after each pause, through the selected
// action map, and so plays a range of levels over and over.  In Balancing it records every attempt.
class AutobotService : public IService {
public:
    explicit AutobotService(std::function<int()> getlevelMax) : getlevelMax(std::move(getlevelMax)) {}

    const std::function<int()> getlevelMax;                       // the last level that the bot may play
    std::function<void(const std::string& file)> saveScreenshot;  // empty where none may be taken
    // The bot's lines and its report.
    LogSink writeToLog = [](LogLevel level, const std::string& text) { ::Log(level, text, std::source_location()); };
    Event<> started, stopped;
    Event<> onBalancingComplete;  // after the report

    AutoBotSettings& Settings() { return settings; }
    void AddClientActionMap(ClientActionMap map);  // unless one with its id is there

    void Start();  // throws when the selected map does not exist
    void Stop();   // the counters and the attempts stay until the next start
    bool Enabled() const { return enabled; }
    bool IsBalancing() const { return settings.mode == AutobotGameplayMode::Balancing; }
    bool HasSetInitialLevel() const { return initialLevelSet; }
    void HandleUpdate(float elapsedSeconds) override;

    // ---- Called by the game ----
    void OnGameplayStarted();
    void OnGameplayEnded();
    void ForceIterationForCurrentLevelToMax() { iteration = settings.setIterations; }

    // ---- For testers ----
    const AutobotBalanceReporter& Reporter() const { return autobotBalanceReporter; }
    std::string GetLevelProgressString() const;
    std::string GetIterationProgressString() const;
    std::string GetCurrentMoveString() const;

private:
    void StepTowardsGameplay(const ClientActionMap& map);
    void KeepLevelInRange(const ClientActionMap& map);
    void CountAttempt(const ClientActionMap& map);
    void StoreBalanceReport(std::optional<AutobotLevelAttempt> attempt);
    void Log(const std::string& message) const;

    AutoBotSettings settings;
    AutobotBalanceReporter autobotBalanceReporter;
    float timeSinceLastAction = 0;
    int iteration = 0, currentLevel = 0;
    bool enabled = false, initialLevelSet = false;
};
