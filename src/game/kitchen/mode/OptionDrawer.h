#pragma once
#include "CustomizationOptionItem.h"
#include "engine/Template.h"

class CarouselHorizontalSnap;
class IMenuPager;
class KitchenCustomizationController;
class KitchenCustomizationItem;

// The drawer with the looks of one slot, or with those of a whole set: then all are tried at once that the kitchen does
// not have yet.  A look that the player taps shows in the kitchen; nothing is saved until it is confirmed, and what is
// not confirmed is taken back.
class OptionDrawer : public Component {
public:
    using Category = KitchenCustomizationCategoriesEnum;

    Event<> OnOptionDrawerPoppingUpAnimationFinished;
    Event<> closed;  // once the wipe of what was confirmed has had its time; not after CloseAtOnce

    void Open(KitchenCustomizationController& kitchen, Category category, const std::string& itemToFocusOn);
    void OpenForTheme(KitchenCustomizationController& kitchen, const std::string& themeId);
    void ConfirmSelection();
    void CancelSelection();
    void TakeSomeLook();  // for who has paid and does not choose: what he tries, or else the first one
    void CloseAtOnce();   // as if cancelled

    bool IsOpen() const { return isOpen; }  // until `closed`
    bool IsClosing() const { return !closing.IsEnded(); }
    bool IsForTheme() const { return !themeId.empty(); }
    bool ScrollBlocked() const;  // of the menu's pages
    void TryNudgeCarouselDown();
    bool IsBlocker(const SceneObject& object) const { return blockOtherUI.Get() == &object; }
    void ToggleBlockOtherUI(bool isBlocked) { blockOtherUI->SetActive(isBlocked); }  // what lies below the drawer

    void Describe(Fields& fields) override;

private:
    // Where the drawer can stand: it is put below the root, and its animator plays the two clips.
    struct CarouselControlGroup {
        KitchenCustomizationMenuAnchorType anchorType = {};
        std::string rootObject, popInAnimName, popOutAnimName;
        void Describe(Fields& fields);
    };
    // Items of the second slot would hide the first, and let it show through.
    struct ObjectTransparencyGroup {
        Category selectedCategory = {}, categoryToSeeThrough = {};
        void Describe(Fields& fields);
    };

    // ---- Opening ----
    void Begin(KitchenCustomizationController& kitchen, KitchenCustomizationMenuAnchorType anchor);
    CustomizationOptionItem& AddItem(const CustomizationOptionModel& option, const std::string& caption);
    std::vector<CustomizationOptionModel> OptionsToShow() const;
    static int FirstShown(const std::vector<CustomizationOptionModel>& options, const std::string& itemToFocusOn);
    std::string CaptionOf(const KitchenCustomizationOptionSO& option) const;
    Routine SnapWhenLaidOut(int index);
    void OptionDrawerPoppingUpAnimationFinished();

    // ---- Trying ----
    void OnItemPressed(CustomizationOptionItem& item);
    void SelectCustomizationOption(const KitchenCustomizationOptionSO& option);
    void RevertSelection(Category category);
    void ShowSlot(Category category);
    void Refresh();
    void UpdateTitle(const KitchenCustomizationOptionSO* option);
    std::vector<Ref<KitchenCustomizationItem>> ItemsOf(Category category) const;
    void SeeThrough(float alpha);

    // ---- Closing ----
    void PopOut();
    void End();
    Routine EndLater(float delay);
    void ReportView() const;
    Json SelectedOptions(const std::map<Category, std::string>& instead) const;

    // ---- Its place ----
    const CarouselControlGroup& GroupOf(KitchenCustomizationMenuAnchorType anchor) const;
    void MoveTo(KitchenCustomizationMenuAnchorType anchor);
    IMenuPager& Pager() const;

    Template<CustomizationOptionItem> customizationOptionItemPrefab;
    Ref<SceneObject> optionsRoot, blockOtherUI, cancelButton, confirmButton, chooseHint;
    Ref<CarouselHorizontalSnap> carouselHorizontalSnap;
    Ref<Image> carouselCategoryImage;
    Ref<Label> categoryNameLabel;
    Ref<Animator> drawerAnimator;
    std::vector<CarouselControlGroup> carouselControlGroups;
    std::vector<ObjectTransparencyGroup> transparencyGroups;
    float overlayedDim = 0.5f, swapAnimationDuration = 1;

    Ref<KitchenCustomizationController> kitchen;
    Category category = {};  // None: the drawer is a set's
    std::string themeId;
    std::map<Category, std::string> previews;  // what is tried
    std::vector<Ref<CustomizationOptionItem>> items;
    KitchenCustomizationMenuAnchorType anchor = {};
    Category dimmedCategory = {};
    bool isOpen = false;
    Routine closing;

    // For analytics.
    std::int64_t timeDrawerOpened = 0;
    std::set<std::string> uniquePreviews;
    std::string initialOptionId;
    Json selectedBefore;
};
