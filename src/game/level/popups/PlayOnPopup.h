#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/level/LevelServices.h"
#include "game/menu/DifficultyTheme.h"

class CurrencyView;
class Label;

// Base of the popups that offer to play on, for coins or for watching an ad.  The player may look at the board behind
// them.  Whoever opened one closes it once the offer was paid for.
class PlayOnPopup : public AbstractPopupController, public IDifficultyThemablePopup {
public:
    Event<PlayOnEntry, bool> OnPurchaseCallback;  // and whether it is the one for an ad
    Event<> OnNonPurchaseCallback;                // the player declined

    struct Offer {
        std::optional<PlayOnEntry> playOnEntry = {}, adPlayOnEntry = {};
        bool showOffer = false;  // the shop's
        LevelAccountData* account = nullptr;
    };
    const std::optional<PlayOnEntry>& GetPayOnEntry() const { return offer.playOnEntry; }
    Ref<SceneObject> OfferPanelRoot() const { return offerPanelRoot; }

    void Escape() override;
    void Describe(Fields& fields) override;

protected:
    void SetOffer(const Offer& offer);
    WinLoseItems ItemsToLose() const;
    static std::optional<std::vector<int>> RowsFor(std::size_t items);  // how many stand in each
    virtual void PurchaseButtonCallback();
    bool CanDecline() const { return !IsClosing() && !showingBoard && !isWatchingAd; }
    virtual void CloseButtonCallback();
    Offer offer;
    std::string costButtonLocKey;
    Ref<CurrencyView> coinBalance;  // the player's coins, if the settings want them there

private:
    void WatchAdButtonPressed();
    Task<> WatchAd();
    void ShowBoard() { LookAtBoard(true); }
    void HideBoard() { LookAtBoard(false); }
    void LookAtBoard(bool looks);

    Ref<SceneObject> playOnAdButton, offerPanelRoot;
    Ref<SceneObject> balance;  // what `coinBalance` stands in
    Ref<Label> playOnText, costButtonText, playOnAdButtonText;
    std::string playOnAdButtonLocKey;
    AcceptedIcons rewardsToShowOnLoss = {WinLossRewardIconFlag::All};
    bool showingBoard = false, isWatchingAd = false;
};
