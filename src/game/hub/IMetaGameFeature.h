#pragma once
// What a feature can be to the hub.  It derives from IMetaGameFeature, and from each of the others that it needs.
#include "game/match/LevelData.h"
#include "game/records/GameProgressionMode.h"
#include "game/records/WinLossRewardIconFlag.h"

class SceneObject;

class IMetaGameFeature : public Tracked {
public:
    // Once the save is read.  Any feature can be found by then, but only the earlier ones are initialised.
    virtual Task<> Init() { co_return; }
    virtual void PostInit() {}  // when all are
};

struct LevelAccountData;

// What analytics learn of an attempt at a level that is over.
struct LevelReport {
    const LevelAccountData& level;
    std::map<std::string, int>& earned;
    bool isWon = true;
    // The first answer to a name counts.  What runs has earned nothing in a lost level, which is not the same as not
    // running.
    void Add(const std::string& name, int value) { AddAlsoOfLostLevel(name, isWon ? value : 0); }
    void AddAlsoOfLostLevel(const std::string& name, int value) { earned.emplace(name, value); }
};

class ILevelResultListener {
public:
    virtual ~ILevelResultListener() = default;
    virtual void LevelEntered(GameProgressionMode) {}
    virtual void LevelWon(GameProgressionMode) {}  // before the player's level index moves on
    // After that, when the last moves can bring no more stars.  Then the game is saved.
    virtual void StarsWon(GameProgressionMode) {}
    virtual void LevelLost(GameProgressionMode) {}
    virtual void LevelCutShort(GameProgressionMode) {}  // by the game: it counts as if it had not begun

    virtual void AddToLevelReport(LevelReport&) const {}  // report.Add("piggy_coins_added", 20)
};

// A feature that is not always running.  While it is not, it hears of no level and has nothing to lose.
class IEventController {
public:
    virtual ~IEventController() = default;
    virtual bool IsActive() const = 0;
    virtual void Reset() = 0;
};

// One icon among the things that a level's popups show as won or at stake.  The popup makes the view.
struct WinLoseItem {
    std::string picture;
    int quantity = 0;
    std::string view = {};  // the path of a screen to show in place of picture and number
    // Gives that screen its values.
    std::function<void(SceneObject&)> setUp = {};
};
using WinLoseItems = std::vector<WinLoseItem>;

using AcceptedIcons = std::vector<WinLossRewardIconFlag>;  // those that a popup can show
inline bool HasFlags(const AcceptedIcons& accepted, WinLossRewardIconFlag icon) {
    return std::ranges::any_of(accepted, [&](auto flag) { return (int(flag) & int(icon)) != 0; });
}

class IWinLoseItemsProvider {
public:
    virtual ~IWinLoseItemsProvider() = default;
    virtual bool HasItemsToLose() const { return false; }  // true makes the game warn a player who gives up
    virtual void GetItemsToLose(WinLoseItems&, const AcceptedIcons&) const {}
    virtual void GetItemsToWin(WinLoseItems&, const AcceptedIcons&) const {}
};

// ---- What a level asks of single features, which lie in later rooms ----

class IGameModeProvider {
public:
    virtual ~IGameModeProvider() = default;
    virtual GameProgressionMode CurrentProgression() const = 0;
};

class IWinStreakProvider {
public:
    virtual ~IWinStreakProvider() = default;
    virtual int WinStreakLevel() const = 0;
    virtual void PopulateLevelBoostList(std::map<std::string, int>& /*boosts*/) const {}  // free ones, by item
};

class IRewardMultiplierTagProvider {
public:
    virtual ~IRewardMultiplierTagProvider() = default;
    virtual void ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) = 0;  // if that level has one
};
