#pragma once
#include "TabIconType.h"
#include "game/menu/services/IFurnishingMode.h"

class Tab;

// The main menu's pager, as its pages and the features of earlier rooms see it.
class IMenuPager {
public:
    static constexpr float usualTimeScale = 0.85f;  // of a scroll that a button asks for
    virtual ~IMenuPager() = default;

    Event<Ref<Tab>> OnTabFocused;
    Event<> OnPanEnded;

    // Set by tutorials and by the furnishing mode.
    bool AllowTabButtonsDuringTutorial = false, AllowSettingsButtonDuringTutorial = false;
    bool FTUEActive = false;  // the first-time script holds the screen, and may let the player press what is locked
    bool ForceNoAntics = false, DragScrollBlocked = false;
    bool HideTabScreens = false;  // the next scroll pans over the home page's backdrop, without the other pages
    bool SnapToTabActive = true;  // false: a drag glides out between the pages
    virtual void ToggleScroll(bool canScroll) = 0;

    virtual void AutoScrollToTab(TabIconType type, bool force, float timeScale, bool panning) = 0;
    virtual void AutoScrollToTab(int index, bool force, float timeScale, bool panning) = 0;  // from 0 at the left
    virtual int TabIndex() const = 0;                                                        // of the current page
    virtual int IndexOf(TabIconType type) const = 0;
    virtual Ref<Tab> GetTabByType(TabIconType type) const = 0;
    virtual TabIconType CurrentTabType() const = 0;
    virtual bool IsCentredOnTabOfType(TabIconType type) const = 0;  // and has come to rest there

    virtual bool ScrollActive() const = 0;    // by a finger or by itself
    virtual bool TakesPresses() const = 0;    // of the play button, the gear, the portrait and the medallions
    virtual bool IsOnHomeScreen() const = 0;  // and not on the side map

    virtual void OnKitchenCustomizationModeChanged(CustomizationMode mode) = 0;
};
