/*
 * Declares the list together with what decides whether the player may drag it: the tutorial's lock
 * and the scroll under way. Rows are rented from a pool and held by their owners until the next
 * rebuild, so references to them shouldn't be kept across RebuildPanels.
 */
#pragma once
#include "KitchenSetHubItemView.h"
#include "engine/Template.h"
#include "game/framework/utilities/ObjectPool.h"
#include "game/framework/widgets/ScrollRects.h"
#include "game/menu/pages/IPageContent.h"

// The list of the kitchen's sets, on the menu's page and in the popup of the furnishing mode.  Its first child takes
// the rows.
class KitchenSetsHubScrollView : public AutoScrollRect, public IUnlockableContent {
public:
    static constexpr float TopAlignment = 1, MidAlignment = 0.5f, BottomAlignment = 0;

    bool HasReachedUnlockLevel() const override;
    int UnlockLevel() const override;
    int CompletedSetCount() const;
    void RebuildPanels() override;
    void DisposeItemViews();

    // This and FocusOnItemByThemeId jump at once, while ScrollToItem waits and then glides.
    void FocusOnInProgressSetOrLastCompleteSet();
    void FocusOnItemByThemeId(const std::string& themeId);
    void ScrollToItem(const std::string& themeId, float alignment);  // before the player's eyes, who can't scroll then
    void OnSetsHubTutorialStart() { isLockedByTutorial = true; }
    void OnSetsHubTutorialComplete() { isLockedByTutorial = false; }
    bool WantsDrag(Vec2 distance) const override;

    void Created() override;
    void Describe(Fields& fields) override;

private:
    Ref<KitchenSetHubItemView> FindItem(const std::string& themeId) const;
    void FocusOnItem(const KitchenSetHubItemView& item);
    Routine ScrollToTarget(Ref<KitchenSetHubItemView> item, float alignment);

    Template<KitchenSetHubItemView> itemTemplate;
    Curve scrollCurve;
    float scrollDuration = 1, waitBeforeAutoScrollSeconds = 0.5f;

    Ref<KitchenCustomizationController> kitchen;
    // The template is read only when a row is made, so it needn't be filled in yet when the pool
    // is constructed.
    ViewPool<KitchenSetHubItemView> rows{[this] { return itemTemplate.Create(*Content()); }};
    // Declared after the pool and therefore destroyed before it: the owners must not outlive the
    // pool they rent from.
    std::vector<ViewPool<KitchenSetHubItemView>::Owner> kitchenSetItems;
    Routine scrolling;
    // Stays set until OnSetsHubTutorialComplete is called; rebuilding the rows doesn't clear it.
    bool isLockedByTutorial = false;
};
