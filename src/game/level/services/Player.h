#pragma once
// What a level asks about the player's own things.
#include "base/Base.h"

class AbstractPopupController;
class MatchGameSceneController;

ENUM(PlayerLivesMode, Empty, BelowMax, AtSoftMax, AboveSoftMax, Infinite, Uninitialised);

struct ItemQuantity {
    std::string itemId;  // "Coin"
    int quantity = 0;
    void Describe(Fields& fields) {
        fields("itemId", itemId);
        fields("quantity", quantity);
    }
};

class IPlayerInventory : public Tracked {
public:
    Event<std::string> OnItemChanged;                            // "Coin"
    virtual int GetQuantity(const std::string& item) const = 0;  // with what is still on its way to a counter
    virtual int GetShownQuantity(const std::string& item) const { return GetQuantity(item); }  // without that
    virtual bool TryTake(const std::string& item, int quantity) = 0;                           // all of it or nothing
    virtual void Add(const std::string& item, int quantity) = 0;
};

// The player's lives, or those of the side map.
class IPlayerLivesController : public Tracked {
public:
    virtual PlayerLivesMode GetLivesState() const = 0;
    virtual Duration InfiniteLivesTimeRemaining() const { return {}; }
    virtual std::int64_t GetTimeOfNextLifeAward() const { return 0; }  // on the game's clock
    Event<> OnInfiniteLivesTriggeredEvent;
    virtual bool HasGiftedLife() const { return false; }  // waiting in the inbox

    virtual void TrySetLifeDeductionPromise() = 0;  // a life is at stake until one of these:
    virtual void ResetLifeDeductionPromises() = 0;
    virtual void ApplyLifeDeductionPromises() = 0;  // it is lost; once

    // Where there are more to get: set up, but not launched.  Empty: there is no such place.
    virtual Ref<AbstractPopupController> CreateLivesPopup() { return nullptr; }
};

// Keeps the books of one attempt at a level: it hears from the match controller how that ends.
class IMatchTwoProgressListener : public Tracked {
public:
    ~IMatchTwoProgressListener() override = default;
};

// What the player has reached.
class ILevelProgress : public Tracked {
public:
    virtual int LevelToPlay() const = 0;
    virtual void SetLevelToPlay(int level) = 0;  // for testers

    // The one for the way in which the scene's level is played.
    virtual std::unique_ptr<IMatchTwoProgressListener> CreateProgressListener(MatchGameSceneController& scene) = 0;

    struct SaveRequest {
        std::string reason;
        bool immediate = false, forceOfflineSave = false;
    };
    virtual void RequestSave(const SaveRequest&) {}
};

// Rewards that come with reaching or retrying a level.
class ILevelRewards : public Tracked {
public:
    virtual int LevelRewardProgression() const = 0;  // the level up to which they were handed out
    virtual bool HasUnredeemedLevelReward() const = 0;
    virtual bool IsRewardLevel(int level) const = 0;
    virtual void CreateLevelReward(int level) = 0;  // the player owns it, and that is saved
    virtual void SyncLevelRewardProgress() = 0;

    struct RetryBoostReward {
        std::vector<ItemQuantity> payouts, adPayouts;
    };
    virtual std::optional<RetryBoostReward> GetRetryBoostReward(int level) const = 0;
};
