#pragma once
#include "PlayOnFeatureController.h"
#include "game/framework/AbstractPopupController.h"
#include "game/match/LevelAccountData.h"

class Button;
class Label;
class RewardRow;

// Base of the popups that offer to play on, for coins or for watching an ad.  Whoever opened it closes it once the
// offer was paid for.
class PlayOnPopup : public AbstractPopupController {
public:
    Event<PlayOnEntry> OnPurchaseCallback;
    Event<> OnNonPurchaseCallback;  // the player declined

    void SetPlayOnEntries(std::optional<PlayOnEntry> paid, std::optional<PlayOnEntry> ad, LevelAccountData& account);
    void Describe(Fields& fields) override;

protected:
    std::optional<PlayOnEntry> playOnEntry, adPlayOnEntry;

private:
    void PurchaseButtonCallback();
    void CloseButtonCallback();
    void WatchAdButtonPressed();
    Routine WatchAd();
    void ShowBoard() { LookAtBoard(true); }
    void HideBoard() { LookAtBoard(false); }
    void LookAtBoard(bool looks);

    Ref<Button> purchaseButton, playOnAdButton;
    Ref<Label> costButtonText, playOnAdButtonText;
    LevelAccountData* account = nullptr;
    bool isShowingBoard = false, isWatchingAd = false;
};

// The moves have run out.
class OutOfMovesPopupView : public PlayOnPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/OutOfMovesPopup";

    void Show() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> movesQuantityText;
    Ref<RewardRow> boosts;
};

// Reminds the player who is about to lose or leave a level of what is at stake.
class YouWillLosePopupView : public PlayOnPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/YouWillLosePopup";
    Event<> OnQuitLevelCallback;  // of a level that is still running

    void Show() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void QuitLevel();
    Ref<Label> titleText, messageText;
    Ref<SceneObject> quitButtons;
    Ref<RewardRow> itemsToLose;
};
