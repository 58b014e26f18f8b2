#include "TabButtonGroup.h"

void TabButtonGroup::Created() {
    for (const Ref<TabButton>& tab : tabButtons)
        if (tab) tab->OnPressed.Add(this, &TabButtonGroup::ChangeSelectedTab);
    // A screen that is loaded inactive may have been set up already.
    if (!isSetUp && !tabButtons.empty()) Setup(defaultSelectedTab ? defaultSelectedTab : tabButtons.front());
}

void TabButtonGroup::Setup(Ref<TabButton> selected, bool interactable, const std::optional<Tabs>& available) {
    isSetUp = true;
    currentSelectedTab = nullptr;
    for (const Ref<TabButton>& tab : tabButtons) {
        if (!tab) {
            Log(LogLevel::Error, "tab button.gameObject was null.");
            continue;
        }
        bool isAvailable = !available || std::ranges::count(*available, tab) > 0;
        tab->Object().SetActive(isAvailable);
        tab->SetInteractable(interactable);
        if (isAvailable && tab == selected)
            currentSelectedTab = tab;
        else
            tab->SetStateSelected(false);
    }
    if (currentSelectedTab) currentSelectedTab->SetStateSelected(true);  // last, since tabs may share a page
}

void TabButtonGroup::ChangeSelectedTab(Ref<TabButton> pressed) {
    if (!TabButtonsEnabled || pressed == currentSelectedTab) return;
    if (currentSelectedTab) currentSelectedTab->SetStateSelected(false);
    currentSelectedTab = pressed;
    pressed->SetStateSelected(true);
    changed.Raise(int(std::ranges::find(tabButtons, pressed) - tabButtons.begin()));
}

void TabButtonGroup::Describe(Fields& fields) {
    fields("tabButtons", tabButtons).Required();
    fields("defaultSelectedTab", defaultSelectedTab);
    fields("changed", changed);
}
