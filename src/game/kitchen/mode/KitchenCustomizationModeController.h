#pragma once
#include "KitchenWayBack.h"
#include "OptionDrawer.h"
#include "game/framework/popups/EscapeActions.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/menu/PlayerAttention.h"

struct HomeServices;

// The mode in which the player furnishes.  The menu's three middle pages then show the whole kitchen, with a button at
// each slot that opens its drawer; what else is on the home screen gives way.  After every way out of the mode the
// home screen is as before, and KitchenWayBack has shown what was waiting.
class KitchenCustomizationModeController : public Component, public IKitchenMode, public ICustomizationMode {
public:
    // ---- In and out ----
    void EnterExitCustomizationMode(int navigationIndex, const std::string& context,
                                    bool calledFromExitButton) override;
    void EnterExitCustomizationModeWithTaskReturn(int navigationIndex, const std::string& context,
                                                  bool returnToTasks) override;
    void ForceExitCustomizationMode() override { Leave(CentreTab, /*calledFromExitButton=*/false); }
    void ExitCustomizationButtonPressed();
    void EnterViewMode();  // the player looks round, without buttons
    void EnterPanMode();   // nor with the one that leads back
    void ExitViewingModeButtonPressed();
    void GoToKitchenFromTaskUnlock(KitchenCustomizationCategoriesEnum category, const std::string& optionId) override;
    void ShowKitchenTheme(const std::string& themeId, bool returnToTasks) override;
    void RegisterFlowExitAction(std::function<void()> action) override { exitActions.push_back(std::move(action)); }
    void RegisterOpenTasksPopupOnExit() override;
    void ScheduleShowDialogueOnCustomizationModeExit(const std::string& id) override { wayBack->dialogueToPlay = id; }

    // ---- While it is on ----
    void OpenOptionDrawer(KitchenCustomizationCategoriesEnum category, const std::string& itemToFocusOn) override;
    void OpenOptionDrawerForTheme(const std::string& themeId);
    bool IsDrawerOpen() const override { return drawer->IsOpen(); }
    OptionDrawer& Drawer() const { return *drawer; }
    void LockScrolling(bool isLocked) override { scrollLocked = isLocked; }
    void ToggleBlockOtherUI(bool isBlocked) { drawer->ToggleBlockOtherUI(isBlocked); }
    bool BackButtonBlocked = false;  // by the first-time script, too
    bool IsCustomizing() const override { return mode != CustomizationMode::eNone; }
    void OnEscapePressed() override;

    // ---- Popups ----
    void OpenTasksPopup(const std::string& context, bool launchInstantly) override;
    void OnOpenTaskButtonPressed() override;
    void KitchenSetsHubButtonPressed(const std::string& themeId) override;
    bool SetHubPopupOpen() const override { return bool(setHubPopup); }
    void TryCloseKitchenSetsHubPopup() override;

    // ---- For the menu ----
    CustomizationMode Mode() const override { return mode; }
    bool ScrollBlocked() const override { return scrollLocked || drawer->ScrollBlocked(); }
    bool IsBehindDrawer(const SceneObject& hit) const override { return drawer->IsBlocker(hit); }
    bool PopupQueued() const override { return !leaving.IsEnded() && wayBack->HasPopupToShow(); }
    void TryNudgeCarouselDown() override { drawer->TryNudgeCarouselDown(); }
    void MainMenuTabChanged(int index) override;
    void OnSnapBegan() override;
    void ResetCategoryButtonsCollection() override;
    void RegisterButtons(const std::vector<Ref<SceneObject>>& categoryButtons) override;
    void RegisterHubButton() override;

    void Created() override;
    void Started() override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void Enter(int navigationIndex, const std::string& context);
    void Leave(int navigationIndex, bool calledFromExitButton);
    Routine GoHome(float delay);
    void SetMode(CustomizationMode newMode);
    void ShowControls();
    void ScrollTo(int page);
    void WhenKitchenShows(std::function<void()> action);
    void OnDrawerClosed();
    Routine LeaveAfterALook();  // at the new piece
    void TryPlayTutorial();
    void OnTutorialComplete();
    bool IsTaughtToBuy() const;
    void Open(Ref<AbstractPopupController> popup, bool launchInstantly) const;
    IMenuPager& Pager() const;

    Ref<OptionDrawer> drawer;
    Ref<SceneObject> topPanelRoot, exitModeButton, enterViewMode, exitViewMode, dotPanelRoot, kitchenSetsHubButton;
    std::vector<Ref<SceneObject>> activeTabDots;  // one for each page

    Ref<HomeServices> home;
    Ref<KitchenCustomizationController> kitchen;
    std::optional<KitchenWayBack> wayBack;
    CustomizationMode mode = CustomizationMode::eNone;
    bool scrollLocked = false;
    bool returnToTasks = false;  // the mode is left when the drawer closes
    bool isCurtainClosing = false;
    std::vector<std::function<void()>> whenKitchenShows;
    Routine leaving;              // until the way back has ended
    PlayerAttention::Token busy;  // from the way in to that end
    std::vector<std::function<void()>> exitActions;
    Ref<AbstractPopupController> setHubPopup;
};
