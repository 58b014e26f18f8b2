#pragma once
#include "TabButton.h"

// A row of tabs inside one screen, of which one is selected: Frames/SubTabs and Frames/SmallTabs. Until Setup says
// otherwise, all are shown and `defaultSelectedTab`, or else the first, is selected.
class TabButtonGroup : public Component {
public:
    using Tabs = std::vector<Ref<TabButton>>;

    Event<int> changed;             // a press has selected another tab; gives its index
    bool TabButtonsEnabled = true;  // false: presses change nothing

    // Shows only the available tabs, and does not raise `changed`.
    void Setup(Ref<TabButton> selected, bool interactable = true, const std::optional<Tabs>& available = {});
    Ref<TabButton> CurrentSelectedTab() const { return currentSelectedTab; }

    void Created() override;
    void Describe(Fields& fields) override;

private:
    void ChangeSelectedTab(Ref<TabButton> pressed);

    Tabs tabButtons;
    Ref<TabButton> defaultSelectedTab, currentSelectedTab;
    bool isSetUp = false;
};
