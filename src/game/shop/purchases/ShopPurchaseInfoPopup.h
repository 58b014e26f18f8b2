#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

ENUM(PurchaseState, Cancelled, Success, UnSuccess, ConnectionIssue, Deferred);

// Tells the player how an attempt to buy has ended.
class ShopPurchaseInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ShopPurchaseInfoPopup";
    static Ref<ShopPurchaseInfoPopup> Open(PurchaseState state);  // none: there is no scene to show it in

    void Setup(PurchaseState state);
    void InitWithSpoofData() override { Setup(PurchaseState::Success); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> title, message;
    Ref<Image> face, picture;
    Ref<SceneObject> confetti;
};

// Waits for the store.  A player who has waited long may go on playing: what was paid arrives by itself.
class ShopLoadingPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ShopLoadingPopup";
    Event<> OnGivenUp;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void GiveUp() { OnGivenUp.Raise(); }
};
