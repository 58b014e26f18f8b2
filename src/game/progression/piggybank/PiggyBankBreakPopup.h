#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/records/Reward.h"

// The piggy bank that was bought: the first tap cracks it, the second smashes it, and its coins fly to their counter.
// They are the player's already.
class PiggyBankBreakPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PiggyBankBreakPopup";
    void Setup(const Reward& heldBack, bool wasFull);

    void InitWithSpoofData() override { Setup({.items = {{.name = "Coin", .quantity = 2400}}}, /*wasFull=*/true); }
    bool RequiresOverlay() const override { return false; }
    void Escape() override { Tap(); }
    void Destroyed() override { ReleaseCoins(); }
    void Describe(Fields& fields) override;

private:
    void Tap();
    void CollectCoins();
    void FadePopup() { Close(false); }
    void ReleaseCoins();

    Ref<Image> whole, cracked;
    Ref<Label> coins;
    Ref<SceneObject> coinPayoutObject;
    std::vector<RewardPayout> payouts;  // still held back
    float cooldownBetweenTaps = 0.33f;
    double nextTap = 0;
    int taps = 0;
};
