#pragma once
#include "PlayOnPopup.h"

class PlayOnBoostView;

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
    std::vector<Ref<SceneObject>> offerPanelSpacerRows;
};
