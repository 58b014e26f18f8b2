#pragma once
#include "game/framework/application/AppVersion.h"
#include "game/save/BaseSaveDataModel.h"

struct AntiSocialBehaviourSignal;
struct FTUESignal;
struct GetPlayerProfileResponse;

ENUM(LastRatingType, None, Accepted, Declined);
ENUM(IngredientUnit, Imperial, Metric);

// What the game has learned about the player's habits, and which milestones it has already reported.  Features set the
// members themselves.  In a merge most take the larger value, so they can never go down again; see Merge for the rest.
// Times are seconds of the game's clock.
struct PlayerBehaviour : SaveDataModel<PlayerBehaviour> {
    static constexpr int StaleTime = 30 * 86400;  // for how long the histories of ads and levels keep an entry

    struct SaleView {
        std::string saleId;
        std::int64_t time = 0;

        auto operator<=>(const SaleView&) const = default;
        void Describe(Fields& fields) {
            fields("Item1", saleId);
            fields("Item2", time);
        }
    };

    // ---- Install and visits ----
    std::int64_t FirstBootDate = 0;  // 0: not set yet
    std::optional<AppVersion> FirstBootAppVersion;
    std::int64_t LastVisitDate = 0;
    std::int64_t TimeSinceLastVisit = 0;  // not stored
    int CurrentDaysInRowReturned = 0;
    bool Returned1DayAfterInstall = false, Returned3DayAfterInstall = false, Returned7DayAfterInstall = false;
    bool Returned3DaysInARow = false, Returned7DaysInARow = false;
    float SamplingRate = -1;  // of analytics; negative: not drawn yet

    std::int64_t SecondsSinceInstall() const;  // 0 until home has set the first start
    int DaysSinceInstall() const;
    int GetUpdatedDaysInARowReturned();  // counts this visit; days are those of the device's calendar
    float TotalPlayTime() const;         // in seconds, up to this frame
    void SetTotalPlayTime(float seconds);

    // ---- Levels ----
    std::vector<std::int64_t> LevelsCompletedAdvancedData;
    bool MileStone50Reached = false, MileStone140Reached = false;
    int MinigamesSeen = 0, MinigamesPlayed = 0;
    int UnclaimedLevelMultiplierCoinReward = 0;  // won in hard levels, and paid on the home screen ...
    std::string LevelMultiplierReceipt;          // ... under this receipt
    std::set<std::string> TriggeredFtueSteps;
    std::int64_t LastFtueStepTriggerTime = 0;

    void AddLevelCompletedTimeStampAndTrimStaleEntries(std::int64_t time);
    // Marks a step of the funnel as reported.  None: the key names no step, or none that is still due at this level.
    std::optional<FTUESignal> TakeFtueStep(const std::string& stepKey, int currentLevelIndex);

    // ---- Purchases ----
    bool PotentialSpender = false, Spender = false, RepeatedSpender = false, PredictedSpenderEventSent = false;
    std::int64_t LastPurchaseDate = 0, LastTargetedSaleEndDate = 0;
    int TotalCoinsSpent = 0;
    std::vector<SaleView> SaleBrowsingAdvancedData;
    std::vector<std::string> SeenShopBundles, SeenProductPlacements;
    int LevelOfFirstPurchase = 0;                     // not stored
    std::int64_t ShopStartTime = 0, ShopEndTime = 0;  // of the current visit to the shop; not stored
    std::string ShopContext;                          // from where it was opened; not stored

    // ---- Ads ----
    int AdsWatched = 0;
    bool AdWatcher = false, AdWatcherExtended = false;
    std::vector<std::int64_t> AdsWatchedAdvancedData;
    int NumAdsConsentPopupShown = 0, NumAttemptsAdsGDPR = 0, NumAttemptsAdsIDFA = 0;

    void AddAdWatchedTimeStampAndTrimStaleEntries(std::int64_t time);

    // ---- Prompts and preferences ----
    LastRatingType RatingType = LastRatingType::None;
    bool HasRatedGame = false, ShouldShowRating = false;
    std::int64_t RatingCooldown = 0;  // the time at which it ends
    int LastLevelRateGameFlowTriggered = 0;
    int LevelFacebookWasShown = 0;  // INT_MAX once the player has followed the link
    DateTime TimeSinceNotificationReminder;
    int LastLevelNotificationsReminderSeen = 0;
    bool HasSeenFirstReminder = false;
    IngredientUnit PreferredUnit = IngredientUnit::Imperial;

    // ---- Clans ----
    std::int64_t LastGiftRequestUtc = 0;
    std::int64_t NameChangedAt = 0, ClanNameChangedAt = 0;  // the server's changes that the player has been told of
    bool PromotedAnother = false;
    std::set<std::string> ReportedMessages;
    std::int64_t ClanChatActiveTimeStamp = 0;  // whoever sets the switch sets this too: the later one wins a merge
    bool CreatedAClan = false;                 // not stored
    std::int64_t CreatedAClanTimeStamp = 0;    // not stored

    bool ClanChatActive() const { return clanChatActive; }
    void SetClanChatActive(bool isActive);

    // The last profile that the server sent, or null; not stored.  Setting it returns the bans that are new or longer.
    const GetPlayerProfileResponse* CachedRemotePlayerProfile() const { return cachedRemotePlayerProfile.get(); }
    std::vector<AntiSocialBehaviourSignal>
    SetCachedRemotePlayerProfile(const GetPlayerProfileResponse* profile);  // takes a copy

    void Describe(Fields& fields) override;
    void BeforeReading() override;
    void AfterReading() override;
    void BeforeWriting() override { storedPlayTime = TotalPlayTime(); }
    MergeResult Merge(const PlayerBehaviour& other);
    void Reset() override;  // throws: what was reported once must never be reported again

private:
    std::int64_t ChatChosenAt() const;  // 0: the player never has
    void MergeChatSwitch(const PlayerBehaviour& other);
    void MergeLargerValues(const PlayerBehaviour& other);
    void MergeCollections(const PlayerBehaviour& other);

    std::shared_ptr<const GetPlayerProfileResponse> cachedRemotePlayerProfile;
    bool clanChatActive = true;
    bool isChatStampFromReading = false;
    bool wasMerged = false;
    double playTimeAtStart = 0;  // of this run
    float storedPlayTime = 0;
};
