#pragma once
#include "DailyEventProgressModel.h"
#include "DailyEventSettingsModel.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardPoolSettingsModel.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/RecipesDependencyLoader.h"
#include "game/level/LevelServices.h"
#include "game/progression/EventController.h"

// The daily event: each of the player's days has a dish, and levels bring what it takes to cook it.  A finished dish is
// paid for when it has been served; an unfinished one waits until then, too, before the next day's begins.
class DailyEventController : public EventController {
public:
    struct Neighbours {
        const LevelServices& level;
        RewardPayoutCollectionHelper& payouts;
        RecipeController& recipes;
        RecipesDependencyLoader& dishes;  // their pictures
    };
    DailyEventController(const Surroundings& game, const Neighbours& neighbours)
        : EventController(game),
          neighbours(neighbours) {}

    // ---- The day ----
    bool IsActive() const override { return HasReachedLevel(settings.unlockLevel) && !settings.eventData.empty(); }
    bool IsEventPlayable() const;
    bool TryStartNewEvent();
    void ForceResetEvent();  // begins today's anew
    Event<> OnEventStarted;
    void OpenContentGate(std::function<void()> onPassed) {
        neighbours.dishes.OpenContentGate("DailyEventHUD", std::move(onPassed), [] {});
    }

    const DailyEventSettings* GetCurrentEventSettings() const;   // null: there is none for that day of the week
    const DailyEventSettings* GetUpcomingEventSettings() const;  // of the day after that
    std::int64_t GetTimeRemainingForCurrentEvent() const;        // seconds, negative when it is over
    bool IsEventCompleted() const { return Progress().CompletedEvent; }

    // ---- What is collected ----
    int GetCollectedQuantity() const { return Progress().QuantityCollected; }
    float GetCompletionRatio() const { return RatioOf(GetCollectedQuantity()); }
    float GetCompletionRatioBeforePreviousLevel() const;
    bool DidCompleteObjective() const;
    int GetCollectedQuantityPreviousLevel() const { return earnedInPreviousLevel; }  // also what was too much
    void ResetCollectedQuantityPreviousLevel() { earnedInPreviousLevel = usedOfPreviousLevel = 0; }
    bool IsCollected(const std::string& specialId) const;  // by the dish of today, which isn't done yet
    Ref<SceneObject> TryCreateInGameCollectedIcon(const std::string& specialId, SceneObject& parent) const;
    static bool DoesSpecialIdMatchType(DailyEventCollectibleType type, const std::string& specialId);

    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;
    void StarsWon(GameProgressionMode mode) override;
    void LevelLost(GameProgressionMode) override { isCounting = false; }
    bool HasItemsToLose() const override { return EarnedInLevel() > 0; }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override {
        AddItem(items, accepted, EarnedInLevel());
    }

    // ---- What the player has seen ----
    bool HasSeenEventPopup() const { return Progress().SeenEvent; }
    void MarkEventPopupSeen() { Progress().SeenEvent = true; }
    float GetLastSeenCompletionRatio() const { return std::clamp(Progress().SeenCompletionRatio, 0.0f, 1.0f); }
    void SetLastSeenCompletionRatio(float ratio) { Progress().SeenCompletionRatio = ratio; }

    // ---- The end ----
    const Reward* GetCurrentEventReward() const;
    const Recipe* RecipeToWin() const;                        // or its next medal
    std::string TellDayOfRecipe(const Recipe& recipe) const;  // to the player; empty: no day's dish wins it
    // Pays for a finished dish, and ends the day's event.  Later calls do nothing.  Returns what was paid, which the
    // caller flies or releases.
    std::vector<RewardPayout> CompleteEvent();
    std::string GetJudgementDialogueIdToPlay() const;
    std::string GetDialogueIdToPlay(bool didComplete);  // none twice, until all were said
    bool HasDialogueToPlay(bool didComplete) const {
        return !(didComplete ? settings.winDialogueKeys : settings.loseDialogueKeys).empty();
    }

    void AddProgress(int quantity);  // also for testers

private:
    void UpdateSettings() override;
    void UpdateProgressModel() override;
    void Update() override;
    DailyEventProgressModel& Progress() const { return *game.player.Model<DailyEventProgressModel>(); }
    const DailyEventSettings* SettingsOf(std::int64_t day) const;
    float RatioOf(int quantity) const;
    bool IsFirstTry(WayOfPlaying way);  // of the level that begins
    int EarnedInLevel() const;
    void TakeEarned(GameProgressionMode mode, bool countsStars);
    void OnSpecialCreated(std::string specialId);
    void AddItem(WinLoseItems& items, const AcceptedIcons& accepted, int quantity) const;

    const Neighbours neighbours;
    DailyEventSettingsModel settings;
    RewardPoolSettingsModel rewards;
    bool HasRequiredContentAvailable = false;
    bool isCounting = false;  // in this level
    bool isFirstTry = false;
    int specialsCreated = 0;
    int earnedInPreviousLevel = 0, usedOfPreviousLevel = 0;
};
