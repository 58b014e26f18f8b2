#pragma once
#include "engine/Scene.h"
#include "game/content/packs/CASK.h"
#include "game/kitchen/customization/KitchenCustomizationSO.h"

class CustomizeOptionAnimation;
class Image;
class KitchenCustomizationController;

// A picture of the player's kitchen: a slot, or a part of one, in the look that the player has chosen for it.
//   <Image picture="..." KitchenCustomizationItem.CustomizationCategory="Stove"
//   KitchenCustomizationItem.CategoryComponentName="Hood"/>
// The image's own picture shows until there is a choice.  A look whose pack is not there yet changes nothing, and
// appears as soon as it has come.  Of the looks it keeps only the one on show in memory, and the one being tried.
class KitchenCustomizationItem : public Component {
public:
    // What the drawer's preview and a selection give to each item of a slot.
    struct Look {
        std::string basePath;  // of its pictures: "Kitchen/Coastal/_Stove"
        bool isNone = false;   // the slot stays empty
        SwapOptionAnimationType animationType = {};
        bool hasEffects = true;  // outline and glow; false while the whole room is dressed, when items also take turns
        float alphaCutoff = 0.6f;
    };
    static Look LookOf(const KitchenCustomizationController& kitchen, const std::string& optionId);

    KitchenCustomizationCategoriesEnum CustomizationCategory = {};
    std::string CategoryComponentName = "Main";
    int TransitionAnimationOrderInSequence = 0;  // its turn when the whole room is dressed

    // With a duration the look is tried: an overlay shows it until ConfirmSelection wipes it in, or CancelSelection
    // takes it back.  Without, it is on show at once.
    void LoadSprite(const Look& look, float animationDuration);
    void ConfirmSelection();
    void CancelSelection();
    void ShowSelected();                                                   // the saved look
    void AdjustAlpha(float targetAlpha) { Object().alpha = targetAlpha; }  // lets what is behind it show through
    void DestroyUnneededVfxOverlays();                                     // the look is no longer shabby

    Ref<Image> Preview() const;  // of the overlay
    void EndedSwapAnimation(const CustomizeOptionAnimation& animation);

    void Created() override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<const Picture> LoadDLCSprite(const std::string& fileName);
    void Show(std::shared_ptr<const Picture> picture);
    void RemoveSwapAnimation();
    void OnPackAdded(const Pack&);

    Ref<Image> image;
    Ref<KitchenCustomizationController> kitchen;
    Ref<SceneObject> overlayVfx;  // what only a shabby look has: drops, flies.  Its clip "DirtyKitchenFade" ends it
    Ref<CustomizeOptionAnimation> swap;
    std::shared_ptr<const Picture> newOptionSprite;  // none: the slot will be empty
    std::unique_ptr<CASK> selectedCask, previewCask;
    std::optional<Look> missing;  // its pack is still on its way
};
