#pragma once
#include "PageStrip.h"
#include "game/framework/popups/EscapeActions.h"
#include "game/menu/HomeServices.h"
#include "game/menu/pages/Tab.h"

class Button;
class HomeScreen;
class TabBar;

// The main menu's pager.  It lays the pages side by side, moves them by finger or by the tab bar, and is the one place
// that knows which page is open.
class TabMenuScreen : public Component, public IMenuPager, public ITabMenu {
public:
    Event<> OnPlayLevelSelected;

    void Setup();  // once: builds the tab bar, initialises the pages and opens the home page
    bool IsInitialised() const { return isInitialised; }

    // ---- Pages ----
    const std::vector<Ref<Tab>>& Tabs() const { return tabs; }
    Ref<Tab> GetTabByType(TabIconType type) const override;
    int TabIndex() const override { return tabIndex; }
    int DefaultTabIndex() const override { return homeTabIndex; }
    TabIconType CurrentTabType() const override {
        return isInitialised ? tabs[tabIndex]->TabType : TabIconType::Unknown;
    }
    bool IsCentredOnTabOfType(TabIconType type) const override;
    int IndexOf(TabIconType type) const override { return int(std::ranges::find(tabTypes, type) - tabTypes.begin()); }
    bool IsOnDefaultTab() const { return tabIndex == homeTabIndex; }
    bool IsOnHomeScreen() const override;

    // ---- Moving ----
    void ScrollToTab(int index) { AutoScrollToTab(index, false, usualTimeScale, false); }
    void AutoScrollToTab(int index, bool force, float timeScale, bool panning) override;
    void AutoScrollToTab(TabIconType type, bool force, float timeScale, bool panning) override;
    void PanTo(int index, float seconds, bool panning);  // over the home page's backdrop, however far it is
    void ToggleScroll(bool value) override { canScroll = value; }
    void TutorialOverrideScrollRoutine();  // stops a slide where it is
    void ResetTouch();                     // lets go of the finger, and ends FTUEActive

    bool ScrollActive() const override { return strip.IsDragging() || strip.IsSliding(); }

    // ---- Buttons and bars ----
    bool TakesPresses() const override;
    void OnPlayButtonPressed();
    void OpenOptions();
    void SetUserInputInTabs(bool isOn);  // only the page that is seen ever takes touches
    void SetTabBarIconsState(bool areShown);
    void ToggleBottomUI(bool isShown);
    void ToggleTopUIBarStretcher(bool isShown) { TopStretchBuffer->SetActive(isShown); }
    void OnKitchenCustomizationModeChanged(CustomizationMode mode) override;

    void Created() override;
    void Started() override;
    void Update(float seconds) override;
    void LateUpdate(float seconds) override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void FollowTheScene();
    void RefreshInteractable();
    void HoldAttention();
    void PreLoadPages();

    void FollowFinger(float seconds);
    void OnTouch(const Touch& touch);
    void OnDragBegan();
    void LetGo(bool mayTurnPage);
    bool CanDrag() const;
    PageStrip::Range DragRange() const;

    void Snap(float timeScale, bool panning);
    void Slide(float seconds);
    void HandOverFocus();
    void FinishSnap();
    void LayOutPages();
    void UpdateMascot();

    bool IsAnyTabLocked() const;
    bool IsPopupShown() const;
    bool IsLeaving() const;

    std::vector<TabIconType> tabTypes;  // from left to right
    float spacing = 0;                  // between pages, as a part of their width
    Ref<SceneObject> tabRoot, topUIRoot, BottomStretchBuffer, TopStretchBuffer;
    Ref<TabBar> bottomUIBar;
    Ref<Button> settingButton;

    Ref<HomeServices> services;
    Ref<HomeScreen> homeScreen;
    std::vector<Ref<Tab>> tabs;
    std::set<int> enabledTabs;
    PageStrip strip;
    PlayerAttention::Token paging;
    int tabIndex = -1, homeTabIndex = -1;
    int finger = 0;     // that holds the strip
    float fingerX = 0;  // as a part of the window's width
    bool isInitialised = false, arePagesPreLoaded = false, canScroll = true, isThemeChanging = false;
    bool isDragged = false;   // from the beginning of a drag until the strip has come to rest
    bool isSnapping = false;  // the slide leads to a page; else it is a glide
    // While the pager pans over the kitchen, only home's backdrop shows, and the page where that began or where it
    // ends.
    bool showsOnlyHome = false;
    int pageBesideKitchen = -1;
};
