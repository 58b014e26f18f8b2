#pragma once
#include "IMenuPager.h"
#include "engine/Scene.h"

class TabBarIconPresenter;

ENUM(FocusState, eNoFocus, eFocus);

// A page of the main menu, as large as the window.  Its object stays active for the whole visit: out of sight it is
// only transparent and takes no touches.  A locked page needs no class of its own.
class Tab : public Component {
public:
    // Set by the pager.
    TabIconType TabType = TabIconType::Unknown;
    Ref<IMenuPager> Owner;
    Ref<TabBarIconPresenter> TabBarButton;

    std::string TabBarIconSprite, tabBarCaption;
    Event<Ref<Tab>> OnFocusChanged;

    virtual void PreLoad() {}  // asks for what it shows, before the player comes here
    virtual void Enable() {}   // the pager begins to move here
    virtual void Disable() {}
    virtual void Focused(FocusState state);  // gained when the page has nearly arrived, lost when it begins to leave
    bool IsFocused() const { return focus == FocusState::eFocus; }
    virtual bool LockTabMenuScrolling() const { return false; }  // true keeps the player from paging

    void ToggleGraphicRaycasters(bool isOn) { Object().takesTouches = isOn; }
    bool TabInteractable() const { return Object().takesTouches; }
    void Resize(const Rect& betweenBars);  // places the object `safeArea`, if there is one; in the page's own pixels

    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> safeArea;
    std::string audioToPlayOnFocus = "ui/tabChange";  // which plays when the page is left
    FocusState focus = FocusState::eNoFocus;
};
