#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/DifficultyTheme.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

class OutOfLivesController;

// Offers more lives: a refill for coins, a life from the inbox, or one for an ad.  When a player who had no life to
// play with gets one in any other way, it closes by itself.
class LivesPopup : public AbstractPopupController, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LivesPopup";
    static Ref<LivesPopup> Create();  // set up, but not launched

    Event<> OnLivesBecomeNotEmptyAction;  // it has begun to close because the player has got lives; once at most
    bool isInTheWay = false;              // the player wanted to play; without a life, another game may comfort him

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
    Task<> OnWatchAdButtonPressed();

    Ref<OutOfLivesController> outOfLivesRoot;
    PopupCoinBalance coinBalance;
    bool closesWithALife = false;  // the player wanted to play and had none, or has watched an ad for one
    bool hasOpenedInbox = false, isWatchingAd = false;
};
