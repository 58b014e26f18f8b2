#pragma once
#include "KitchenCustomizationSO.h"

class KitchenCustomizationItem;

// The button at a slot of the kitchen, or the one that opens the sets.
class ICustomizeCategoryButton {
public:
    virtual ~ICustomizeCategoryButton() = default;
    virtual KitchenCustomizationCategoriesEnum Category() const = 0;
    virtual int NavigationIndex() const = 0;  // the page of the menu on which it stands
    virtual void UpdateState() = 0;
    virtual void ShowButton() = 0;
    virtual void HideButton() = 0;
};

// Counts the tasks that the player can buy.
class ITasksBadge {
public:
    virtual ~ITasksBadge() = default;
    virtual void SetBadgeValue(int value, bool animate) = 0;
};

// The parts of the kitchen that are on the screen.  They register themselves when they appear; one that is gone is
// passed over.
class KitchenSceneElements {
public:
    void RegisterCategoryButton(Ref<ICustomizeCategoryButton> button);
    void UnregisterCategoryButton(Ref<ICustomizeCategoryButton> button) { Remove(categoryButtons, button); }
    void ResetCategoryButtonsCollection() { categoryButtons.clear(); }
    int GetCategoryIndex(KitchenCustomizationCategoriesEnum category) const;  // the page that shows it
    void ShowHideCategoryButtons(bool show);

    using Items = std::vector<Ref<KitchenCustomizationItem>>;  // a slot may be drawn by several
    std::map<KitchenCustomizationCategoriesEnum, Items> CustomizationItems;
    void RegisterCustomizationItem(KitchenCustomizationCategoriesEnum category, Ref<KitchenCustomizationItem> item) {
        CustomizationItems[category].push_back(item);
    }
    void UnregisterCustomizationItem(KitchenCustomizationCategoriesEnum category, Ref<KitchenCustomizationItem> item) {
        std::erase(CustomizationItems[category], item);
    }

    Ref<ITasksBadge> CustomizationTasksBadge;
    bool WaitForAnimation = false;  // the badge stays hidden until the cash of the last level has flown in

    static void ShowHideElements(bool show);  // what makes room on the home page

private:
    template<class T> static void Add(std::vector<Ref<T>>& list, Ref<T> element) {
        if (std::ranges::count(list, element) == 0) list.push_back(element);
    }
    template<class T> static void Remove(std::vector<Ref<T>>& list, Ref<T> element) { std::erase(list, element); }

    std::vector<Ref<ICustomizeCategoryButton>> categoryButtons;
    std::map<KitchenCustomizationCategoriesEnum, int> categoryIndices;
};
