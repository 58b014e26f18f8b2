#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/DifficultyTheme.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

class OutOfLivesController;

// Offers more lives: a refill for coins, a life from the inbox, or one for an ad.
class LivesPopup : public AbstractPopupController, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LivesPopup";

    // Set up, but not launched.  With `closesWhenLivesReturn` it also closes when a player who had no life gets one
    // that has grown back, or has come from the inbox.
    static Ref<LivesPopup> Create(bool closesWhenLivesReturn);
    Event<> OnLivesBecomeNotEmptyAction;  // it has begun to close because the player has got lives; once at most

    void Show() override;
    void OnCloseButtonPressed() override;

    void Update(float) override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void SetupPopup();
    bool IsInFront() const;  // neither closing, nor below the shop or the inbox
    void CloseWithLives();

    void LaunchShopForLives();
    void LaunchShopWithoutLifePurchase();
    void OnInboxLifeButtonPressed();
    void OpenLivesInbox();
    void OnWatchAdButtonPressed();
    Routine WatchAd();

    Ref<OutOfLivesController> outOfLivesRoot;
    PopupCoinBalance coinBalance;
    bool closesWhenLivesReturn = false, wasEmpty = false, hasOpenedInbox = false, isWatchingAd = false;
};
