/*
 * Follows the player through finishing kitchen sets: the progress rows and the badge of the
 * kitchen page, the popup for a finished set, the drawer that applies it and the tasks of the next
 * set. The customization controller completes tasks for free, while the mode controller opens
 * drawers and popups. Popups and page scrolls take time, so the tests wait for them before they
 * press on. A finished set does not open the next one at once: that takes MarkNewSetCeremonyShown
 * or a return to the home page.
 */
#include "game/content/QJContentSystem.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/home/HomeBench.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/kitchen/sets/KitchenSetCompletePopup.h"
#include "game/kitchen/sets/KitchenSetsHubPopup.h"
#include "game/kitchen/tasks/CustomizationTasksPopup.h"
#include "game/kitchen/tasks/KitchenCashPopups.h"
#include "game/menu/pages/TabBarIconPresenter.h"
#include "game/menu/pages/TabBarIconView.h"

struct KitchenSets : HomeBench {
    void SetUp() override {
        Project().Player->SetLevelToPlay(7);
        OpenIdleHome();
        kitchen = KitchenCustomizationController::Find();
        mode = MainMenu().KitchenCustomizationModeController;
    }
    // "Classic 3 / 17, Locked"
    static std::string Listed(const SceneObject& root) {
        std::vector<std::string> rows;
        for (auto& row : root.GetAll<KitchenSetHubItemView>()) {
            auto words = [&](const char* name) { return row->Object().Find(name)->Get<Label>()->Words(); };
            auto isShown = [&](const char* name) { return row->Object().Find(name)->IsActive(); };
            // Adds to the title whatever views are active: "Farmhouse 0 / 13 new" has two of them,
            // and a locked row is its bare title.
            rows.push_back(words("title") + (isShown("inProgressView") ? " " + words("progressPercentage") : "")
                           + (isShown("unlockedView") ? " done" : "") + (isShown("newLabel") ? " new" : ""));
        }
        return fmt::format("{}", fmt::join(rows, ", "));
    }
    std::string Page() { return Listed(*Find("kitchenPage")); }
    static bool HasBadge() {
        return Pager().GetTabByType(TabIconType::Kitchen)->TabBarButton->View->Object().Find("ValueObj")->IsActive();
    }

    void Complete(int tasks) {
        // Asks for the list again in each round, because completing a task changes what is
        // available. At least that many tasks must be left, since front() needs a list that is not
        // empty.
        for (; tasks > 0; --tasks) kitchen->CompleteTask(kitchen->GetAvailableTasks().front(), true, /*freeTask=*/true);
    }
    // As the task list does, and keeps the look that the drawer then offers.
    void BuyLastTaskOfSet() {
        // A copy, because the task's unlocked options are still needed after its completion has
        // changed the list.
        const CustomizationTaskModel task = kitchen->GetAvailableTasks().front();
        kitchen->CompleteTask(task, true, /*freeTask=*/true);
        const std::string look = task.UnlockedOptionsIds.front();
        mode->GoToKitchenFromTaskUnlock(kitchen->GetOptionData(look)->CustomizationCategory, look);
        Wait(1);
        PressBack();
    }
    // Past the presents of the groups.
    template<class Popup> bool ComesTo() {
        // Polls until a popup of the wanted type is the current one, and escapes the hampers that
        // come before it. The popup is asked for anew after Escape, as it may have changed. False
        // means that the time ran out.
        return WaitFor([] {
            if (auto hamper = CurrentPopup().As<RewardHamperPopup>()) hamper->Escape();
            return bool(CurrentPopup().As<Popup>());
        });
    }

    Ref<KitchenCustomizationController> kitchen;
    Ref<KitchenCustomizationModeController> mode;
};

TEST_F(KitchenSets, ThePageShowsHowFarThePlayerIsWithEach) {
    EXPECT_EQ(Page(), "Classic 0 / 17, Coastal 0 / 17, Modern 0 / 17, Locked, Locked");
    EXPECT_FALSE(HasBadge());
    // The same 17 tasks count for three styles, so 16 of them leave all three in progress and the
    // next one finishes them together.
    Complete(16);
    EXPECT_EQ(Page(), "Classic 16 / 17, Coastal 16 / 17, Modern 16 / 17, Locked, Locked");
    Complete(1);
    EXPECT_EQ(Page(), "Classic done, Coastal done, Modern done, Locked, Locked");
    // Without this the fourth row stays locked, although the 17 tasks are done.
    kitchen->MarkNewSetCeremonyShown();
    kitchen->OnRefreshKitchenTab.Raise();  // nobody has seen the page
    EXPECT_EQ(Page(), "Classic done, Coastal done, Modern done, Farmhouse 0 / 13 new, Locked");
    EXPECT_TRUE(HasBadge());
    // Visiting the page clears the badge, and after another refresh the row has lost its "new" as
    // well.
    Pager().ScrollToTab(0);
    PageAtRest();
    Wait(0.1f);
    EXPECT_FALSE(HasBadge());
    kitchen->OnRefreshKitchenTab.Raise();
    EXPECT_EQ(Page(), "Classic done, Coastal done, Modern done, Farmhouse 0 / 13, Locked");
}

TEST_F(KitchenSets, TheFirstLeadsToItsThreeStylesAndHomeThenRevealsTheNext) {
    Complete(16);
    BuyLastTaskOfSet();
    ASSERT_TRUE(ComesTo<KitchenSetCompletePopup>());
    Press("KitchenSetCompleteButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup() && Pager().CurrentTabType() == TabIconType::Kitchen; }));
    PageAtRest();
    // The first set ends with three styles, so one is picked from the list here; a later set leads
    // from its popup straight to the drawer.
    Find("kitchenPage")->GetInChildren<KitchenSetsHubScrollView>()->FocusOnItemByThemeId("Classic");
    Press("KitchenSetApplyButton");
    ASSERT_TRUE(WaitFor([&] { return mode->Drawer().IsForTheme(); }));
    Press("KitchenConfirmButton");
    ASSERT_TRUE(WaitFor([&] { return !mode->IsDrawerOpen(); }));
    // Applying a theme has to set every category, not just the one last opened: Stove must hold
    // "Classic_Stove", and so on.
    for (const KitchenCustomizationCategorySO& slot : kitchen->KitchenCustomizationData.Categories)
        EXPECT_EQ(kitchen->SelectedOption(slot.CustomizationCategory),
                  fmt::format("Classic_{}", slot.CustomizationCategory));
    Press("KitchenExitButton");
    PageAtRest();
    Pager().ScrollToTab(2);
    ASSERT_TRUE(ComesTo<CustomizationTasksPopup>());
    EXPECT_EQ(TextOf("CustomizationTasksPopup title"), "Farmhouse Kitchen");
}

TEST_F(KitchenSets, ACompletedSetDressesTheKitchenAndThenTheTasksOfTheNextShow) {
    // The 17 tasks of the first set and 12 of Farmhouse's 13, so that the purchase below finishes
    // the second set.
    Complete(17 + 12);
    kitchen->MarkNewSetCeremonyShown();
    BuyLastTaskOfSet();
    ASSERT_TRUE(ComesTo<KitchenSetCompletePopup>());
    Press("KitchenSetCompleteButton");
    ASSERT_TRUE(WaitFor([&] { return mode->Drawer().IsForTheme(); }));
    Press("KitchenConfirmButton");
    ASSERT_TRUE(ComesTo<CustomizationTasksPopup>());
    EXPECT_EQ(TextOf("CustomizationTasksPopup title"), "Diner Kitchen");
    EXPECT_EQ(kitchen->SelectedOption(KitchenCustomizationCategoriesEnum::Stove), "Farmhouse_Stove");
    Wait(2);  // the new set is revealed
    PressBack();
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    // Leaves time for a second copy of the popup to turn up, which must not happen.
    Wait(2);
    EXPECT_FALSE(CurrentPopup()) << "shown twice";
}

TEST_F(KitchenSets, TheListInTheModeScrollsToASetAndThenIsThePlayersAgain) {
    mode->EnterExitCustomizationMode(2, "", false);
    // Before a set is complete this button brings the popup for a locked category instead of the
    // list.
    Press("KitchenSetsButton");
    EXPECT_TRUE(CurrentPopup().As<CustomizationLockedCategoryPopup>());
    CurrentPopup()->Close(true);
    Complete(17);
    kitchen->MarkNewSetCeremonyShown();
    mode->KitchenSetsHubButtonPressed("Farmhouse");
    Ref<KitchenSetsHubScrollView> list = CurrentPopup()->Object().GetInChildren<KitchenSetsHubScrollView>();
    // Right after opening, the fourth row still reads "Locked", though the ceremony has been
    // marked as shown.
    EXPECT_EQ(Listed(list->Object()), "Classic done, Coastal done, Modern done, Locked, Locked");
    Wait(1);
    // The list refuses a drag while it scrolls by itself. A scroll that replaces another has to
    // give the drag back at its end, or the list would stay stuck for the player.
    EXPECT_FALSE(list->WantsDrag({0, 100}));
    list->ScrollToItem("Diner", KitchenSetsHubScrollView::BottomAlignment);  // interrupts the first
    Wait(2);
    EXPECT_TRUE(list->WantsDrag({0, 100}));
    EXPECT_LT(list->Position().y, 0.1f);
}

TEST_F(KitchenSets, TasksOpenedFromTheListStayAboveItWithAllThatFollows) {
    // Without cash the purchase below must lead to the popup for too little currency.
    KitchenJumps(*kitchen).SetCash(0);
    mode->EnterExitCustomizationMode(2, "", false);
    mode->KitchenSetsHubButtonPressed("Classic");
    mode->OpenTasksPopup("KitchenSetsHub", /*launchInstantly=*/true);
    Press("BuyTaskButton");
    ASSERT_TRUE(ComesTo<CustomizationNotEnoughCurrencyPopup>());
    ASSERT_TRUE(WaitFor([] { return CurrentPopup()->IsAtRest(); }));
    CurrentPopup()->OnCloseButtonPressed();
    ASSERT_TRUE(ComesTo<CustomizationTasksPopup>());
    Press("KitchenCashInfoButton");
    ASSERT_TRUE(ComesTo<CustomizationEarnCurrencyPopup>());
    Press("PlayForCashButton");
    EXPECT_TRUE(WaitFor([this] { return bool(Find("LevelSelectPopup")); }));
    // Leaving to play has to close the list too, which lay beneath all these popups.
    EXPECT_FALSE(mode->SetHubPopupOpen());
}

TEST_F(KitchenSets, ADownloadedOneHasARingUntilItsPictureComes) {
    Ref<SceneObject> row = ObjectIdentifier::Find("KitchenSetHubItem_Farmhouse");
    EXPECT_TRUE(row->Find("setImage-ring")->IsActive());
    // The thumbnail comes in a pack of its own; the ring goes once that is added and a frame has
    // run.
    Project().ContentSystem->ContentPackManager.AddPackWithPath("build/test/packs/made/KITCHEN_FARMHOUSE_THUMBS");
    Step();
    EXPECT_FALSE(row->Find("setImage-ring")->IsActive());
    EXPECT_EQ(row->Find("setImage")->Get<Image>()->picture, "Kitchen/Farmhouse/KitchenCustomization_FarmhouseSet");
}
