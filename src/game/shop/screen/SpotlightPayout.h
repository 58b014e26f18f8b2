#pragma once
#include "engine/Widgets.h"
#include "game/records/ShopItem.h"

// The payout that an item of the shop shows largest: coins as a heap that grows with their number, anything else by its
// picture, and a duration on a ribbon.
class SpotlightPayout : public Component {
public:
    void Show(const ShopItemPayout& payout);
    void Describe(Fields& fields) override;

    Ref<Image> heap;
    Ref<Label> amount;

private:
    Ref<SceneObject> durationRibbon, infinitySymbol;
    Ref<Label> duration;
    std::string smallestHeap;  // in a frame that is too large for lower ones
};
