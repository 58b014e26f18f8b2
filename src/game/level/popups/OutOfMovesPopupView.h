#pragma once
#include "PlayOnPopup.h"

class CurrencyView;
class PlayOnBoostView;

struct UISettingsModel {
    static constexpr auto key = "qj.ui-settings-model.v1";
    bool coinBalanceHighlightActive = false;
    void Describe(Fields& fields) { fields("coinBalanceHighlightActive", coinBalanceHighlightActive); }
};

// The moves have run out: the first offer.
class OutOfMovesPopupView : public PlayOnPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/OutOfMovesPopup";
    Event<> OnShopCallback;  // the coins were pressed

    void Setup(const Offer& offer);  // which has an entry to pay for
    void OnAwake() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void PurchaseButtonCallback() override;
    void MakeRoomForOfferPanel();

    std::vector<Ref<PlayOnBoostView>> playOnBoostViews;  // for no boost, for one ...
    Ref<CurrencyView> coinBalance;
    std::vector<Ref<SceneObject>> offerPanelSpacerRows;
};
