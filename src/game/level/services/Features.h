#pragma once
// What a level asks of the features round it.  Each of them may be missing.
#include "Player.h"
#include "game/match/LevelData.h"

class SceneObject;
struct LevelSetup;

ENUM(GameProgressionMode, Standard, EndOfContent, SideMap);

// The kinds of things that a popup has room for among what is won or lost.
ENUM(WinLossRewardIconFlag, PiggyBank = 1, KitchenCustomization = 2, EndOfContent = 4, Bingo = 8,
     FirstTryCompletionEvent = 16, DailyEvent = 32, WinStreak = 64, CollectShop = 128, CompetitiveRaceEvent = 256,
     CompetitiveTeamEvent = 512, GiveawayProgressionEvent = 1024, RewardTrackEvent = 2048,
     CollaborativeTeamEvent = 4096, HotStreakEvent = 8192, MultiplierCoinReward = 16384, All = 65535);

// The hub of all that follows the player through the levels: streaks, collections, the kitchen.
class IMetaGame : public Tracked {
public:
    virtual GameProgressionMode CurrentProgression() const { return GameProgressionMode::Standard; }
    virtual int WinStreakLevel() const { return 0; }

    virtual void LevelEntered(GameProgressionMode) {}
    virtual void LevelWon(GameProgressionMode) {}
    virtual void LevelLost(GameProgressionMode) {}

    struct Item {
        std::string picture;
        int quantity = 0;
        std::string view = {};  // the path of a screen that shows it, where picture and number do not do
    };
    using Kinds = std::vector<WinLossRewardIconFlag>;
    virtual std::vector<Item> GetItemsToWin(const Kinds&) const { return {}; }
    virtual std::vector<Item> GetItemsToLose(const Kinds&) const { return {}; }  // if this level is given up
    virtual bool HasItemsToLose() const { return !GetItemsToLose({WinLossRewardIconFlag::All}).empty(); }

    // Shows in that place by how much a hard level's reward is multiplied, if it is.
    virtual void ShowRewardMultiplierTag(SceneObject& /*place*/, LevelSelectionUI) {}
};

ENUM(GmcEventCollectibleType, Stars, LevelWon, EocTrophies, FirstTryCompletionPoints, BingoEventCurrency,
     SideMapCompletedLevels, CompetitiveRacePoints, ChainOfferProgress, RwgTickets, RewardTrackCollectibles,
     SeasonPassCollectibles, HotStreakCollectibles);

// The events that run now.
class ILiveEvents : public Tracked {
public:
    // The league of those who have won all levels, while it is active and visible.
    struct EndOfContent {
        int scorePerAction = 0;
        std::optional<LevelDifficulty> cachedLevelDifficulty = {};
    };
    virtual std::optional<EndOfContent> EndOfContentEvent() const { return {}; }
    virtual std::optional<int> GetLevelNumber(bool /*withWinOffset*/) const { return {}; }  // its stage

    // What they count on the board: their trackers, and the currency to collect.
    virtual void AddToLevel(LevelSetup&) {}
    virtual void SubmitProgressToEvent() {}
    virtual void ResetTrackers() {}
    virtual void CompleteCollectibleCurrencyLevel() {}  // it was won

    virtual void AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType, int /*quantity*/) {}

    // Their widgets, each in a place that a popup keeps for it.
    virtual bool IsFirstTryCompletionRunning() const { return false; }
    virtual void ShowAttemptPanel(SceneObject& /*place*/) {}
    virtual bool IsInGiveaway() const { return false; }
    virtual void ShowGiveawayProgressBar(SceneObject& /*place*/, bool /*isAnimated*/) {}
};

class IRecipeEvent : public Tracked {
public:
    virtual bool IsActive() const = 0;
    virtual std::string GetLastDishId() const = 0;
    virtual std::string FeaturedDishIdShownOnMainMenu() const = 0;
    virtual void GiveStars(const std::string& dishId, int stars) = 0;
};

// How an event dresses its levels: names of pictures, but for the label.  "" leaves what is there.
struct SideMapEventComponentProxy {
    std::string LevelBottomPanelImageRel, LevelBottomStretchPanelImageRel, LevelCurvedTopPanelImageRel,
        LevelInnerTextPanelImageRel, LevelTopStretchPanelImageRel, LevelZorbelWindowImageRel;
    std::string LevelStartHeraldImageRel;
    std::string LevelLostPopupLivesImageRel, LevelLostPopupBrokenLivesImageRel, LevelLostPopupLivesParticlesImageRel;
    std::string InGameOptionQuitLabelRel;  // words, not a key
};

// An event with a map, levels and lives of its own.
class ISideMapEvent : public Tracked {
public:
    virtual bool IsActive() const = 0;
    virtual bool IsPlayingSideMap() const = 0;
    virtual int CurrentLevelIndex() const = 0;  // from 0
    virtual int LevelCount() const = 0;
    virtual const RawLevelData& LevelData() const = 0;  // of the current level
    virtual void UpdateLevelConfigurationData() = 0;    // on to the next one
    virtual IPlayerLivesController& Lives() = 0;

    virtual const SideMapEventComponentProxy* ComponentProxy() const { return nullptr; }
    virtual std::optional<std::string> TryGetEnvironmentForCurrentLevel() const { return {}; }
    virtual void ApplySeasonalAssets(SceneObject& /*popup*/) {}
    virtual void RethemeSignInPanel(SceneObject& /*signInPanel*/) {}
};

ENUM(MinigameResult, Failed, WonBronze, WonSilver, WonGold);

struct MiniGameData {
    std::string LevelId, Filename;
    int RequiredLevel = 0;
    std::string MinigameTitleLocalizationKey;
    std::vector<ItemQuantity> Rewards;  // for bronze, silver and gold
    std::string StartPopupHeraldPrefab, LoadingScreenPrefabName;
};

// Levels against the clock, beside the main ones.
class IMiniGames : public Tracked {
public:
    virtual bool PlayingMiniGame() const = 0;
    virtual std::string CurrentLevelId() const = 0;
    virtual const RawLevelData& LevelData() const = 0;  // of the one that is played
    virtual std::optional<MiniGameData> TryGetMiniGameData(const std::string& levelId) const = 0;
    virtual void TryStartMiniGame(const MiniGameData& miniGame) = 0;  // with the change of scene
    virtual void CompleteMiniGame(const std::string& levelId, MinigameResult result) = 0;

    struct Prize {
        int medal = 0;  // 3 is gold; 0: the level has none
        std::optional<ItemQuantity> payout;
        std::string titleKey;
    };
    // Set up, but not launched.
    virtual Ref<AbstractPopupController> CreateCompletePopup(const Prize& prize, std::function<void()> onClaim) = 0;
};

// Leads a new player through the first levels without the home screen between them.
class IFirstTimeUser : public Tracked {
public:
    virtual bool ShouldAutoplayNextLevel(int levelIndex) const = 0;
    virtual Ref<AbstractPopupController> getNextPopup(std::function<void()> playAction) = 0;  // not launched
    virtual void TryFireFTUEAnalytic(const std::string& step) = 0;
};

class ITutorials : public Tracked {
public:
    virtual bool IsPlaying() const = 0;
    virtual void EnableTutorials() = 0;
    virtual bool IsInGroupA() const { return true; }  // of the two into which players are put
    virtual void TryPlayTutorial(const std::string& /*name*/) {}
};

class ISocial : public Tracked {
public:
    virtual void SyncProfile() = 0;
    virtual bool HasClanOrJoinRequest() const = 0;
    virtual void RefreshCurrentClan() = 0;
};

// The play-testing bot.  To balance levels it plays one after another without leaving the scene.
ENUM(AutobotMode, Off, Playing, Balancing);
