/*
 * Tests the buttons by which the player enters the kitchen and opens the drawer of a category. The
 * real home page and customization controller are used, but the controller gets a mode that writes
 * its orders into a string, so nothing is really entered or opened. The tests unlock looks, let
 * the animations run and compare what is visible and what was written. The last test calls the
 * controller's enter and exit itself and watches the home page fade.
 */
#include "game/debug/cheats/KitchenJumps.h"
#include "game/home/HomeBench.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/room/CustomizationModeButton.h"
#include "game/kitchen/room/CustomizeCategoryButton.h"

using Slot = KitchenCustomizationCategoriesEnum;

namespace {
// Writes down what the buttons ask for.
struct HeardMode : IKitchenMode {
    CustomizationMode Mode() const override { return mode; }
    // Entering, opening a drawer and locking the scrolling leave words, in the order of the calls.
    // The methods with empty bodies leave no trace, so a test cannot tell whether they were
    // called.
    void EnterExitCustomizationMode(int page, const std::string& context, bool) override {
        heard += fmt::format("enters at {}: {}", page, context);
    }
    void EnterExitCustomizationModeWithTaskReturn(int, const std::string&, bool) override {}
    void ForceExitCustomizationMode() override {}
    void GoToKitchenFromTaskUnlock(Slot, const std::string&) override {}
    void ShowKitchenTheme(const std::string&, bool) override {}
    void RegisterFlowExitAction(std::function<void()>) override {}
    void RegisterOpenTasksPopupOnExit() override {}
    void ScheduleShowDialogueOnCustomizationModeExit(const std::string&) override {}
    void OpenOptionDrawer(Slot slot, const std::string&) override {
        heard += "opens " + NamesOf(slot).names[std::size_t(slot)];
    }
    bool IsDrawerOpen() const override { return isDrawerOpen; }
    void LockScrolling(bool isLocked) override { heard += isLocked ? "locks " : "unlocks"; }
    void OpenTasksPopup(const std::string&, bool) override {}
    void OnOpenTaskButtonPressed() override {}
    void KitchenSetsHubButtonPressed(const std::string&) override {}
    bool SetHubPopupOpen() const override { return false; }
    void TryCloseKitchenSetsHubPopup() override {}

    CustomizationMode mode = CustomizationMode::eNone;
    bool isDrawerOpen = false;
    std::string heard;
};
}

struct KitchenButtons : HomeBench {
    void SetUp() override {
        OpenIdleHome();
        kitchen = &Made<KitchenCustomizationController>();
        // Set before a button is pressed, so that the orders reach the fixture's mode instead of
        // the real one.
        kitchen->mode = &mode;
        // Hidden buttons have to be included: they are shown later, and by then the controller
        // must know them.
        for (auto& button : HomePage().Object().GetAll<CustomizeCategoryButton>(/*inactiveToo=*/true))
            button->RegisterButtonInController(*kitchen);
    }
    // Null when a slot has no button. IsShown does not check for that, so it may be asked just
    // about slots that have one.
    Ref<CustomizeCategoryButton> ButtonOf(Slot slot) {
        for (auto& button : HomePage().Object().GetAll<CustomizeCategoryButton>(/*inactiveToo=*/true))
            if (button->CustomizationCategory == slot) return button;
        return nullptr;
    }
    bool IsShown(Slot slot) { return ButtonOf(slot)->Object().IsActive(); }

    HeardMode mode;
    Ref<KitchenCustomizationController> kitchen;
};

TEST_F(KitchenButtons, ShowOnTheirPageAndOpenTheDrawerOfWhatThePlayerHas) {
    // Starts at 1, so the slot with the value 0 is not expected to have a button.
    for (int slot = 1; slot < int(NamesOf(Slot()).names.size()); ++slot) EXPECT_TRUE(ButtonOf(Slot(slot))) << slot;
    EXPECT_EQ(kitchen->inScene.GetCategoryIndex(Slot::Sink), 3);
    kitchen->UnlockOption("Coastal_Window");
    kitchen->inScene.ShowHideCategoryButtons(true);
    Wait(0.5f);
    EXPECT_TRUE(IsShown(Slot::Window) && IsShown(Slot::Worktop));
    EXPECT_FALSE(IsShown(Slot::Stove)) << "on another page";
    // The window has a newly unlocked look and gets the dot. The worktop shows a padlock instead,
    // but is visible all the same.
    EXPECT_TRUE(ButtonOf(Slot::Window)->Object().Find("newOptionDot")->IsActive());
    EXPECT_TRUE(ButtonOf(Slot::Worktop)->Object().Find("slotPadlock")->IsActive());
    Press("KitchenSlotWindow");
    // The exchange also empties what was heard, and the exact comparison would reveal a lock or
    // unlock written along with it.
    EXPECT_EQ(std::exchange(mode.heard, ""), "opens Window");

    // Showing begins 0.2 seconds into the hiding. The old animation must not switch the button off
    // at its end, and the scale proves that the pin has grown back and is not merely active.
    kitchen->inScene.ShowHideCategoryButtons(false);
    Wait(0.2f);
    kitchen->inScene.ShowHideCategoryButtons(true);
    Wait(0.6f);
    EXPECT_TRUE(IsShown(Slot::Window) && ButtonOf(Slot::Window)->Object().Find("slotPin")->scale > 0.8f)
        << "shown again before it was gone";
    // An open drawer outweighs the wish to show: the call hides the buttons, and does so at once,
    // as no time passes before the check.
    mode.isDrawerOpen = true;
    kitchen->inScene.ShowHideCategoryButtons(true);
    EXPECT_FALSE(IsShown(Slot::Window));
}

TEST_F(KitchenButtons, TheRoomOpensOnceThereIsSomethingToChoose) {
    auto button = HomePage().Find<CustomizationModeButton>();
    Project().Player->Model<FirstPurchaseBonusDataModel>()->Purchased = false;  // it has brought a look
    // Together with the withdrawn purchase this leaves nothing to choose from, so the face of the
    // button must be hidden.
    KitchenJumps(*kitchen).LockLooks(/*resetDefaultOptions=*/true);
    Step();
    EXPECT_FALSE(Find("modeFace")->IsActive());
    kitchen->UnlockOption("Coastal_Window");
    Step();
    EXPECT_FALSE(Find("modeFace")->IsActive()) << "the player's level is too low";
    // The second condition: a look is there already, and now the level suffices, so the button
    // appears and counts 1 new look.
    Project().Player->SetLevelToPlay(kitchen->UnlockLevel());
    Step();
    EXPECT_EQ(TextOf("newOptionsCount"), "1");
    // The block lasts 0.5 seconds. The press within it is dropped, not kept for later, since after
    // 0.6 seconds a second press leaves exactly one entry.
    button->StartBlock(0.5f);
    Press("KitchenButton");
    EXPECT_EQ(mode.heard, "") << "it is blocked";
    Wait(0.6f);
    Press("KitchenButton");
    EXPECT_EQ(mode.heard, "enters at 2: Button Pressed");
}

TEST_F(KitchenButtons, TheHomePageMakesRoomWhileTheKitchenIsFurnished) {
    kitchen->OnEnterCustomizationMode();
    // Time enough for the fade to end, as the alpha is compared with exactly 0. The Play button
    // must refuse touches as well, since being invisible alone would not stop a press.
    Wait(0.4f);
    EXPECT_EQ(Find("hud")->alpha, 0);
    EXPECT_EQ(Find("zorbelLayer")->alpha, 0);
    EXPECT_FALSE(ObjectIdentifier::Find("PlayButton")->TakesTouches());
    kitchen->OnExitCustomizationMode();
    Wait(0.4f);
    EXPECT_EQ(Find("hud")->alpha, 1);
    EXPECT_TRUE(ObjectIdentifier::Find("PlayButton")->TakesTouches());
}
