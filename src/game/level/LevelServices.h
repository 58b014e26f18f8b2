#pragma once
// What a level asks of the rest of the game, in its own words.  Who knows the player's things implements it; only the
// inventory and the lives must be there.
#include "LevelConfigurationDataProvider.h"
#include "PlayOnFeatureController.h"

struct LevelContent;

ENUM(GameProgressionMode, Standard, EndOfContent, SideMap);
ENUM(PlayerLivesMode, Empty, BelowMax, AtSoftMax, AboveSoftMax, Infinite, Uninitialised);

class IPlayerInventory : public Tracked {
public:
    Event<std::string> OnItemChanged;  // "Coin"
    virtual int GetQuantity(const std::string& item) const = 0;
    virtual bool TryTake(const std::string& item, int quantity) = 0;  // all of it or nothing
    virtual void Add(const std::string& item, int quantity) = 0;
};

class IPlayerLivesController : public Tracked {
public:
    virtual PlayerLivesMode GetLivesState() const = 0;
    virtual void TrySetLifeDeductionPromise() = 0;  // a life is at stake until one of these:
    virtual void ResetLifeDeductionPromises() = 0;
    virtual void ApplyLifeDeductionPromises() = 0;  // it is lost; once
};

// What the player has reached.
class ILevelProgress : public Tracked {
public:
    virtual int LevelToPlay() const = 0;
    virtual void OnLevelWon(int level, int stars) = 0;
};

// Features that follow the player through the levels: events, streaks, collections.
class IMetaGame : public Tracked {
public:
    virtual void LevelEntered(GameProgressionMode) {}
    virtual void LevelWon(GameProgressionMode) {}
    virtual void LevelLost(GameProgressionMode) {}
    struct Item {
        std::string picture;
        int quantity = 0;
    };
    virtual std::vector<Item> GetItemsToWin() const { return {}; }
    virtual std::vector<Item> GetItemsToLose() const { return {}; }  // if this level is given up
};

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailable(const std::string& placement) const = 0;
    virtual Task<bool> ShowAd(std::string placement) = 0;  // whether it was seen to its end
};

class IShop : public Tracked {
public:
    virtual void Open(const std::string& context) = 0;
};

struct LevelServices : Tracked {
    explicit LevelServices(LevelLibrary library, LevelConfigurationDataProvider::ReadText readText);
    ~LevelServices() override;

    LevelConfigurationDataProvider levels;
    PlayOnFeatureController playOns;
    Ref<IPlayerInventory> inventory;
    Ref<IPlayerLivesController> lives;
    Ref<ILevelProgress> progress;
    Ref<IMetaGame> metaGame;
    Ref<IAdsFlow> ads;
    Ref<IShop> shop;

    // The rules, looks and settings of all levels: read when first asked for.
    const LevelContent& Content();

private:
    const LevelConfigurationDataProvider::ReadText readText;
    std::unique_ptr<const LevelContent> content;
};

LevelServices& Services();  // those of this game
