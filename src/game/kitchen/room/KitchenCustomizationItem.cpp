/*
 * Shows the chosen look of one piece of the kitchen and lets another be tried over it. LoadSprite
 * loads into previewCask and either shows the picture at once or lays a swap animation over the
 * image. Show makes a picture final: it exchanges the two casks and releases the one that held the
 * former look. The trial ends through ConfirmSelection, after whose wipe EndedSwapAnimation calls
 * Show, or through CancelSelection, which goes back to the selected option. A look whose picture
 * is not found is kept in missing and tried again when a pack is added.
 */
#include "KitchenCustomizationItem.h"

#include "CustomizeOptionAnimation.h"
#include "engine/Animator.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"

void KitchenCustomizationItem::Created() {
    image = Object().Get<Image>();
    for (auto* cask : {&selectedCask, &previewCask}) *cask = std::make_unique<CASK>(Project().ContentSystem->CAS);
    kitchen = KitchenCustomizationController::Find();
    if (!kitchen) return;
    kitchen->inScene.RegisterCustomizationItem(CustomizationCategory, this);
    kitchen->OnDebugForceVisualUpdate.Add(this, &KitchenCustomizationItem::ShowSelected);
    Project().ContentSystem->ContentPackManager.OnPackAdded.Add(this, &KitchenCustomizationItem::OnPackAdded);
    ShowSelected();
}

void KitchenCustomizationItem::Destroyed() {
    if (kitchen) kitchen->inScene.UnregisterCustomizationItem(CustomizationCategory, this);
}

KitchenCustomizationItem::Look KitchenCustomizationItem::LookOf(const KitchenCustomizationController& kitchen,
                                                                const std::string& optionId) {
    const KitchenCustomizationOptionSO* option = kitchen.GetOptionData(optionId);
    // An unknown option gives a default look instead of an error.
    if (!option) return {};
    std::string theme, key;
    KitchenCustomizationUtils::TryGetThemeAndOptionKeyFromOptionID(optionId, theme, key);
    const auto* category = kitchen.KitchenCustomizationData.GetCategorySoByCategory(option->CustomizationCategory);
    return {.basePath = KitchenCustomizationUtils::ThemeOptionVirtualPath(theme, key),
            .isNone = option->IsNoneOption,
            .animationType = category->SwapOptionAnimationType,
            .alphaCutoff = option->OutlineAlphaCutoff};
}

void KitchenCustomizationItem::ShowSelected() {
    if (swap && !swap->IsConfirmed()) return;  // a merged save takes no look from the player who tries it
    std::string optionId = kitchen ? kitchen->SelectedOption(CustomizationCategory) : "";
    // This also covers the case without a kitchen, so the kitchen can be dereferenced below.
    if (optionId.empty()) return;
    LoadSprite(LookOf(*kitchen, optionId), 0);
    // LoadSprite has switched the overlay off if it showed a look, so a dirty option needs it
    // switched on again. For an option that is not dirty the overlay is destroyed for good.
    if (!KitchenCustomizationController::IsOptionDirty(optionId))
        DestroyUnneededVfxOverlays();
    else if (overlayVfx)
        overlayVfx->SetActive(true);
}

// ---- A new look ----

std::shared_ptr<const Picture> KitchenCustomizationItem::LoadDLCSprite(const std::string& fileName) {
    return previewCask->LoadAsset<Picture>(fileName + ".png");
}

void KitchenCustomizationItem::LoadSprite(const Look& look, float animationDuration) {
    // This has to come before the release: a confirmed picture still lives in previewCask, and
    // removing its animation moves it over to selectedCask through Show.
    RemoveSwapAnimation();
    previewCask->ReleaseAssets();
    std::shared_ptr<const Picture> picture;
    // A none look has no picture by design, so it is not missing: it goes on to Show, which turns
    // the image off. With the base path a/b and the component Left, the file is a/b_Left.png.
    if (!look.isNone) picture = LoadDLCSprite(look.basePath + "_" + CategoryComponentName);
    bool isMissing = !look.isNone && !picture;
    missing = isMissing ? std::optional(look) : std::nullopt;
    // The image keeps what it shows until a pack brings the file.
    if (isMissing) return;
    if (overlayVfx) overlayVfx->SetActive(false);
    // A duration of 0 means no trial. Nor is there one for an empty look or an inactive object.
    if (animationDuration == 0 || !picture || !Object().IsActive()) return Show(picture);

    newOptionSprite = picture;
    swap = LoadScreen<CustomizeOptionAnimation>(CustomizeOptionAnimation::Path, &Object());
    // An image that is not active counts as an empty slot, so the wipe gets no old picture.
    swap->Initialize(*this, image->IsActive() ? image->Shown() : nullptr, picture, look, animationDuration);
    image->SetEnabled(false);
}

void KitchenCustomizationItem::OnPackAdded(const Pack&) {
    // The look is copied because LoadSprite takes it by reference and resets missing while it
    // still needs it.
    if (missing) LoadSprite(Look(*missing), 0);
}

void KitchenCustomizationItem::Show(std::shared_ptr<const Picture> picture) {
    image->SetEnabled(picture != nullptr);
    if (picture) image->sprite = std::move(picture);
    // The new picture was loaded into previewCask. After the exchange that cask holds the assets
    // of the former look, which can go now that the image no longer shows it.
    std::swap(selectedCask, previewCask);
    previewCask->ReleaseAssets();
}

// ---- While it is tried ----

Ref<Image> KitchenCustomizationItem::Preview() const { return swap ? swap->Preview() : nullptr; }

void KitchenCustomizationItem::ConfirmSelection() {
    if (swap) swap->DoTransitionAnimation();
    if (overlayVfx)
        if (auto animator = overlayVfx->Get<Animator>()) animator->Play("DirtyKitchenFade");
}

void KitchenCustomizationItem::EndedSwapAnimation(const CustomizeOptionAnimation& animation) {
    // LoadSprite may have put another animation in place meanwhile; the end of an older one must
    // not touch the image.
    if (swap.Get() != &animation) return;
    swap = nullptr;  // it goes by itself, after its last sparkles
    Show(newOptionSprite);
}

void KitchenCustomizationItem::CancelSelection() {
    // A confirmed look is past cancelling, and its wipe runs on to the end.
    if (swap && swap->IsConfirmed()) return;
    // The trial must be gone before ShowSelected, which returns at once while an unconfirmed one
    // exists.
    RemoveSwapAnimation();
    previewCask->ReleaseAssets();
    ShowSelected();
    if (missing) image->SetEnabled(true);  // what was there before
}

// One that the player has confirmed counts, though its wipe has not ended.
void KitchenCustomizationItem::RemoveSwapAnimation() {
    if (!swap) return;
    // The member is cleared first, so the item no longer refers to an animation that is about to
    // be destroyed.
    auto removed = std::exchange(swap, nullptr);
    if (removed->IsConfirmed())
        Show(newOptionSprite);
    else
        image->SetEnabled(removed->HadOldPicture());
    removed->Object().Destroy();
}

void KitchenCustomizationItem::DestroyUnneededVfxOverlays() {
    if (overlayVfx) overlayVfx->Destroy();
}

void KitchenCustomizationItem::Describe(Fields& fields) {
    fields("CustomizationCategory", CustomizationCategory).Required();
    fields("CategoryComponentName", CategoryComponentName);
    fields("TransitionAnimationOrderInSequence", TransitionAnimationOrderInSequence);
    fields("overlayVfx", overlayVfx);
}
