#pragma once
#include "game/match/LevelData.h"
#include "game/records/GmcEventCollectibleType.h"

class SceneObject;
struct LevelSetup;

// The events that are running.
class ILiveEvents : public Tracked {
public:
    // The league for players who have won all levels, while it is active and visible.
    struct EndOfContent {
        int scorePerAction = 0;
        std::optional<LevelDifficulty> cachedLevelDifficulty = {};
    };
    virtual std::optional<EndOfContent> EndOfContentEvent() const { return {}; }
    virtual std::optional<int> GetLevelNumber(bool /*withWinOffset*/) const { return {}; }  // its stage
    virtual int MultiplyEventCurrencyIfNeeded(int tokens) const { return tokens; }  // by any double reward that runs

    // What the events count on the board: their trackers, and the currency to collect.
    virtual void AddToLevel(LevelSetup&) {}
    virtual void SubmitProgressToEvent() {}
    virtual void ResetTrackers() {}
    virtual void CompleteCollectibleCurrencyLevel() {}  // it was won: its account is told what was collected

    virtual void AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType, int /*quantity*/) {}

    // The events' widgets, each in the place that a popup reserves for it.
    virtual bool IsFirstTryCompletionRunning() const { return false; }
    virtual void ShowAttemptPanel(SceneObject& /*place*/) {}
    virtual bool IsInGiveaway() const { return false; }
    virtual void ShowGiveawayProgressBar(SceneObject& /*place*/, bool /*isAnimated*/) {}
};
