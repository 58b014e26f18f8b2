#pragma once
#include "TabIconType.h"

class TabBarIconView;

// Fills a button of the tab bar.  This base shows no badge; a page that needs one derives from it, overrides Badge, and
// calls UpdateValueText when that changes.  It lives as long as the pager.
class TabBarIconPresenter : public Tracked {
public:
    Event<int> ScrollToTab;  // the button was pressed
    Ref<TabBarIconView> View;

    void Setup(TabBarIconView& view, TabIconType type, int tabIndex);
    void UpdateValueText();

protected:
    struct TabBadge {
        int number = 0;              // shown if above 0
        bool isExclamation = false;  // "!", in place of a number
    };
    virtual TabBadge Badge() const { return {}; }
};
