#pragma once
#include "KitchenCustomizationItem.h"

class Animator;
class OptionWipe;
class SparkleParticleGenerator;

// Lies over an item of the kitchen while the player tries another look for it: the new picture pops in and pulses, with
// an outline round it.  Confirmed, it is wiped in over the old one, with a band of light and sparkles at its front.
class CustomizeOptionAnimation : public Component {
public:
    static constexpr auto Path = "Prefabs/UI/Kitchen/OptionSwapAnimation";

    // The pictures are those of the slot's looks; none stands for an empty slot.
    void Initialize(KitchenCustomizationItem& item, std::shared_ptr<const Picture> oldOption,
                    std::shared_ptr<const Picture> newOption, const KitchenCustomizationItem::Look& look,
                    float animationDuration);
    void DoTransitionAnimation();
    bool IsConfirmed() const { return isConfirmed; }
    bool HadOldPicture() const;
    Ref<Image> Preview() const { return isConfirmed ? nullptr : newPicture; }

    void Describe(Fields& fields) override;

private:
    Routine PopIn();
    void ShowOutline() const;
    static Routine Wipe(Ref<CustomizeOptionAnimation> self);
    void BeginWipe();
    void ShowWipe(float part);
    void EndWipe();
    bool IsVertical() const { return look.animationType == SwapOptionAnimationType::ComposedItem; }

    Ref<Image> newPicture, glow;
    Ref<OptionWipe> wipe;
    Ref<SparkleParticleGenerator> sparkles;
    Ref<Animator> animator;
    Ref<KitchenCustomizationItem> kitchenItem;
    KitchenCustomizationItem::Look look;
    float animationDuration = 0;
    bool isConfirmed = false;
};
