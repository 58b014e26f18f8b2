#pragma once
// What the back key does on the home screen.  Each action works on a component of its own object.
#include "EscapeSystem.h"

class ICustomizationMode {
public:
    virtual ~ICustomizationMode() = default;
    virtual bool IsCustomizing() const = 0;
    virtual void OnEscapePressed() = 0;
};

// Leaves the kitchen's customisation mode.
class KitchenCustomizationEscapeAction : public EscapeAction {
public:
    int Priority() const override { return 4; }
    bool CanExecute() const override;
    void Execute() override;
};

class ISideMapHomeTab {
public:
    virtual ~ISideMapHomeTab() = default;
    virtual bool IsShown() const = 0;
    virtual void OnEscapePressed() = 0;
};

// Leads from a side map back to the kitchen.
class SideMapHomeTabControllerEscapeAction : public EscapeAction {
public:
    int Priority() const override { return 5; }
    bool CanExecute() const override;
    void Execute() override;
};

class ITabMenu {
public:
    virtual ~ITabMenu() = default;
    virtual bool ScrollActive() const = 0;
    virtual int TabIndex() const = 0;
    virtual int DefaultTabIndex() const = 0;
    virtual void AutoScrollToTab(int index, bool force, float timeScale, bool panning) = 0;
};

// Scrolls back to the home screen's default tab.
class TabMenuEscapeAction : public EscapeAction {
public:
    int Priority() const override { return 6; }
    bool CanExecute() const override;
    void Execute() override;
};

// While it is active, a press that no other action takes opens the prompt to quit the game.
class QuitGameEscapeAction : public Component {
public:
    void Enabled() override;
    void Disabled() override;
};
