#pragma once
#include "CollectShopEvent.h"
#include "engine/Template.h"
#include "game/framework/widgets/RewardView.h"

// An item on the shelf.  Its animator has the clips "NotPurchased", "Purchase" and "Purchased".
class CollectShopItem : public Component {
public:
    void Setup(const CollectShopItemData& sold, const CollectShopEvent& event);
    void PlayPurchase() { animator->Play("Purchase"); }
    const CollectShopItemData& Item() const { return item; }
    Event<> OnWanted;
    void Describe(Fields& fields) override;

private:
    void OnPressPurchaseItem() { OnWanted.Raise(); }
    CollectShopItemData item;
    Ref<Label> priceLabel;
    Ref<RewardView> shopItemView;
    Ref<Animator> animator;
};
