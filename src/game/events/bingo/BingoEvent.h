#pragma once
#include "BingoCard.h"
#include "BingoEventData.h"
#include "base/RandomNumberProvider.h"
#include "game/events/IEventShop.h"
#include "game/events/SharedEvent.h"
#include "game/menu/AdPlacements.h"

class AbstractPopupController;

// Won levels bring tickets, and tickets have numbers called.  A number on the player's card sets a cupcake there, and a
// pattern of cupcakes wins a prize.  Everything that is paid or charged happens here; the popups show it.  After the
// end comes one last chance to spend what is left.
class BingoEvent : public SharedEvent, public IMultiplierEvent, public IEventShop {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.bingo.event.qj.v1.2", EventName = "BingoEvent",
                          ViewType = "bingo-event-view-v2";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType::BingoEvent; }
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool IsVisible() const override { return HasReachedVisibilityLevel(); }
    Reached ReachedForAnalytics() const override { return {BingoCard::Size, GetBoardProgress()}; }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;
    std::vector<std::string> Complaints() const override;

    // ---- The player's rules; for one who fits no segmentation every number in them is 0 ----
    const BingoSegmentation& CurrentSegmentation() const;
    const BingoConfiguration* GetBingoConfigurationForPatternId(int patternId) const;
    std::vector<std::string> GetAllPatterns() const;
    std::vector<std::string> GetCompletedPatternsStrings() const;  // whose prizes are claimed
    std::string GetCupcakeImage(int cupcakeId) const { return CupcakePicture("Cupcake", cupcakeId); }
    std::string GetCupcakeBlurImage(int cupcakeId) const { return CupcakePicture("Blur", cupcakeId); }
    int DudCupcake() const;                                        // drawn anew each time
    std::string TextWith(std::string_view key, int number) const;  // in the place of its placeholder

    // ---- Tickets ----
    bool IsEarning() const;  // won levels bring tickets: not before the player has seen what they are for
    int GetCurrencyOnLevelWon() const { return GetEventCurrencyAmountForDifficulty(game.levelDifficulty()); }
    int GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const override;
    std::string CurrencySprite() const override { return GetCollectibleSprite(); }
    std::string GetCollectibleSprite() const override { return Picture("InGameCollectableCurrencyImageRel"); }
    bool CanAddCollectibles() const override;
    void LevelWon(GameProgressionMode mode) override;
    bool HasCollectablesToLose() const override { return IsEarning(); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;

    // ---- The card ----
    void DealBoard();                          // at the first look; the free square is covered from then on
    const std::vector<int>& GetBoard() const;  // empty before that
    bool DoesBoardContainNumber(int number) const;
    bool IsCovered(int place) const;
    int GetBoardProgress() const;

    // ---- Calling numbers ----
    bool CanPurchaseBingoBall() const;
    // Pays for a batch.  False, and nothing changes: there are too few tickets, or something of the last one waits.
    bool BakeNewBatch();
    const std::vector<int>& GetCallingNumbers() const { return Saved().CallingNumbers; }
    bool CallNextNumber();  // true: it is on the card; else it has brought back a few tickets

    // ---- Prizes ----
    // The first pattern that is complete and not claimed.  While there is one, no number is called.
    std::optional<BingoCard::CompletedPatternData> FindPrizeToClaim();
    bool IsPatternCompleted(int patternId) const;  // claimed or not
    const BingoRewardInformation&
    PrizeOf(int patternId) const;                    // the other one, if the player has had the first before
    bool ClaimPrize(int patternId);                  // pays it, once
    void LaunchAppropriateBingoPopupAfterReward();   // the card again, unless all is won
    void PlaceInKitchen(const std::string& option);  // once the present popup has closed; then the card again

    // ---- Its shop ----
    bool IsShopOpen() const override { return !IsEventEnded() || IsLastChance(); }
    std::vector<IEventShop::Offer> ShopOffers() const override;
    int Owned() const override { return Collected(); }
    std::optional<int> Stock() const override;
    void RestockShop() override;  // once a day, at the hour at which the event began
    DateTime NextShopRestock() const override { return Saved().NextAvailableShopRestock; }
    EventPurchase Buy(const IEventShop::Offer& offer) override;
    std::string ShopAdPlacement() const override { return AdPlacements::BingoShopAdReward; }
    bool CanWatchAd() const;
    int QuantityForAd() const override { return CanWatchAd() ? CurrentSegmentation().BingoCurrencyEarnedPerAd : 0; }
    bool PayForAd() override;

    // ---- Its end ----
    bool IsLastChance() const;
    void EndLastChance();

    // ---- For testers ----
    bool DebugWinningNumbers = false, DebugLosingNumbers = false;  // only numbers that are on the card, or are not
    void DebugMakeAdAvailable() { Saved().NextAvailableAd = Now(); }
    void DebugRestockShopTickets() { Saved().NextAvailableShopRestock = Now(); }
    void DebugResetEventProgress();
    void DebugCheckForCompletedPatterns();

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    bool HasCompleted() const override { return Saved().EventCompletedByPlayer; }
    bool CanStart() const;
    bool ShouldShowEventCompletedPopup() const { return HasCompleted() && !Saved().AlreadyShowedEventEndedPopup; }
    bool IsEventTerminated() const;
    bool IsWithinLastChance() const;
    void OpenBingo(const std::string& context);
    void OpenEndPopup();

    std::string CupcakePicture(const char* kind, int cupcakeId) const;
    bool CanPay(const BingoRewardInformation& prize) const;
    std::vector<int> NumbersToCall() const;
    void AddCurrency(int amount);
    void OnPrizePopupClosed(Ref<AbstractPopupController> popup);
    void Save(const char* reason);

    void TakeUpClaims() override;
    void PayLeftPrizes();
    void CompleteIfAllIsClaimed();
    void MarkClaimed(int patternId, const BingoRewardInformation& prize);
    BingoEventSaveData& Saved() const { return GetSavedDataOfType<BingoEventSaveData>(); }
    BingoEventData data;
    struct Board {
        int seed = -1, highest = 0;
        bool isOld = false;
        std::vector<int> numbers;
    };
    mutable Board board;  // the last one that was asked for
    mutable RandomNumberProvider random;
    std::string toPlace;  // in the kitchen
    bool hasOpenedAtEnd = false;
};
