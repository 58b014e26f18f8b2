/*
 * Builds a row for each theme that isn't hidden and moves the list to a chosen row, either at once
 * or by a timed routine. A refresh of the kitchen only raises OnRefresh here: whoever shows the
 * list has to answer it with RebuildPanels. Rows are looked up by theme id, so focusing and
 * scrolling do nothing until the rows exist. Rebuilding ends a running scroll before it gives up
 * the rows.
 */
#include "KitchenSetsHubScrollView.h"

#include "game/framework/layout/UIUtils.h"

void KitchenSetsHubScrollView::Created() {
    AutoScrollRect::Created();
    kitchen = KitchenCustomizationController::Find();
    if (kitchen) kitchen->OnRefreshKitchenTab.Add(this, [this] { OnRefresh.Raise(); });
}

bool KitchenSetsHubScrollView::HasReachedUnlockLevel() const { return kitchen && kitchen->HasReachedUnlockLevel(); }
int KitchenSetsHubScrollView::UnlockLevel() const { return kitchen ? kitchen->UnlockLevel() : 0; }
int KitchenSetsHubScrollView::CompletedSetCount() const {
    return kitchen ? int(kitchen->GetCompletedSetIds().size()) : 0;
}

// ---- The rows ----

// Those with a number come first, by that number.
static std::vector<const KitchenCustomizationThemeSO*> ThemesInOrder(const KitchenCustomizationSO& data) {
    // These point into data.Themes and hold only as long as that list stays unchanged.
    std::vector<const KitchenCustomizationThemeSO*> themes;
    for (const KitchenCustomizationThemeSO& theme : data.Themes)
        if (!theme.IsHidden) themes.push_back(&theme);
    // Numbers of 0 or less sort as the largest int: 0, 2, 1 comes out as 1, 2, 0. Themes that
    // compare equal keep their order from the data, as the sort is stable.
    std::ranges::stable_sort(themes, {}, [](const KitchenCustomizationThemeSO* theme) {
        return theme->ThemeNumber > 0 ? theme->ThemeNumber : std::numeric_limits<int>::max();
    });
    return themes;
}

void KitchenSetsHubScrollView::RebuildPanels() {
    // Comes before the check for a kitchen, so without one the list ends up empty.
    DisposeItemViews();
    if (!kitchen) return;
    const std::optional<CustomizationTasksSetModel> current = kitchen->GetCurrentTasksSet();
    for (const KitchenCustomizationThemeSO* theme : ThemesInOrder(kitchen->KitchenCustomizationData)) {
        std::optional<CompletionValues> tasks;
        // Only rows whose theme belongs to the current set get its progress; the others are set up
        // with no value.
        if (current && Contains(KitchenCustomizationController::ThemesOfSet(current->SetId), theme->ThemeId))
            tasks = current->GetCompletionValues(kitchen->GetCompletedTasksIds());
        Ref<KitchenSetHubItemView> row = kitchenSetItems.emplace_back(rows.Rent()).Item();
        // A row from the pool may stand anywhere among its siblings, so its place is set each
        // time: the third row gets index 2.
        row->Object().SetSiblingIndex(int(kitchenSetItems.size()) - 1);
        row->Setup(*theme, tasks);
    }
}

void KitchenSetsHubScrollView::DisposeItemViews() {
    // The routine holds on to its target row. It must end before the rows go back, or it could
    // scroll to one that has since been given another theme.
    scrolling.Stop();
    kitchenSetItems.clear();
}

Ref<KitchenSetHubItemView> KitchenSetsHubScrollView::FindItem(const std::string& themeId) const {
    auto item = std::ranges::find(kitchenSetItems, themeId, [](auto& row) { return row.Item()->ThemeName(); });
    return item == kitchenSetItems.end() ? nullptr : item->Item();
}

// ---- Where it stands ----

void KitchenSetsHubScrollView::FocusOnItem(const KitchenSetHubItemView& item) {
    // Jumps there without animation, with the row in the middle of the view.
    SetPosition({0, UIUtils::GetNormalizedVerticalPositionInScrollRect(*this, item.Object(), MidAlignment)});
}

void KitchenSetsHubScrollView::FocusOnItemByThemeId(const std::string& themeId) {
    if (auto item = FindItem(themeId)) FocusOnItem(*item);
}

void KitchenSetsHubScrollView::FocusOnInProgressSetOrLastCompleteSet() {
    // Searches from the end: with the rows unlocked, in progress, locked, locked it picks the
    // second. If all are locked, the list stays where it is.
    for (auto& item : std::views::reverse(kitchenSetItems))
        if (!item.Item()->IsLocked()) return FocusOnItem(*item.Item());
}

void KitchenSetsHubScrollView::ScrollToItem(const std::string& themeId, float alignment) {
    Ref<KitchenSetHubItemView> target = FindItem(themeId);
    if (!target) return;
    // Done for all rows before the wait begins, so a set under way already looks locked when the
    // scroll starts.
    for (auto& item : kitchenSetItems) item.Item()->RelockSetVisualsIfRequired();
    // While this runs, WantsDrag refuses the player's drags, also during the wait at its start.
    scrolling = StartRoutine(ScrollToTarget(target, alignment));
}

Routine KitchenSetsHubScrollView::ScrollToTarget(Ref<KitchenSetHubItemView> item, float alignment) {
    co_await Seconds(waitBeforeAutoScrollSeconds);
    // The row may be gone after the wait. Its position is worked out only now, so it fits the
    // layout at this moment.
    if (item)
        co_await VerticalScrollToAsync(
            UIUtils::GetNormalizedVerticalPositionInScrollRect(*this, item->Object(), alignment), scrollDuration,
            scrollCurve);
}

bool KitchenSetsHubScrollView::WantsDrag(Vec2 distance) const {
    return !isLockedByTutorial && scrolling.IsEnded() && AutoScrollRect::WantsDrag(distance);
}

void KitchenSetsHubScrollView::Describe(Fields& fields) {
    AutoScrollRect::Describe(fields);
    fields("itemTemplate", itemTemplate).Required();
    fields("scrollCurve", scrollCurve);
    fields("scrollDuration", scrollDuration);
    fields("waitBeforeAutoScrollSeconds", waitBeforeAutoScrollSeconds);
}
