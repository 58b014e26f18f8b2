/*
 * Puts fingers, presses and the back key on a running home and checks which page the pager rests
 * on and what else has opened. Page 2 is home; a swipe to the left leads to 3 and 4, one to the
 * right to 1 and 0. Drag leaves the finger down, so a test can change the window or open a popup
 * before it sends the Ended touch, while Swipe is a whole gesture. The page is read once it rests,
 * because a snap follows the release.
 */
#include "HomeBench.h"
#include "engine/Screen.h"
#include "game/home/popups/AreYouSureQuitPopup.h"
#include "game/menu/pages/ScrollableTab.h"

using MenuPager = HomeBench;

TEST_F(MenuPager, PagesByADragThatBeginsOnAButtonAndDoesNotPressIt) {
    OpenIdleHome();
    Swipe(PlaceOfButton("PlayButton") + Vec2{200, 0}, {-400, 0});  // which ends on the button
    EXPECT_EQ(PageAtRest(), 3);
    EXPECT_FALSE(CurrentPopup());
    // The finger goes down on one side of the tab button's place and up on the other. That is a
    // drag too, so it must not count as a press that leads to the kitchen, and it is too short to
    // turn the page.
    Swipe(PlaceOfButton("KitchenTabButton") - Vec2{40, 0}, {80, 0});
    EXPECT_EQ(PageAtRest(), 3);

    for (auto& tab : Pager().Tabs()) {
        bool isOpen = tab->TabType == TabIconType::Social;
        EXPECT_EQ(tab->IsFocused(), isOpen);
        EXPECT_EQ(tab->TabInteractable(), isOpen);
        EXPECT_EQ(tab->Object().alpha, isOpen ? 1 : 0);
    }
    EXPECT_EQ(Find("playerHudContent")->alpha, 0);
}

TEST_F(MenuPager, GivesTheFocusToThePageOfASnapThatAFingerHasInterrupted) {
    OpenIdleHome();
    std::vector<TabIconType> focused;
    // The list keeps every event in order, so a page passed on the way or a focus given twice
    // would fail the comparison below.
    Pager().OnTabFocused.Add(&Pager(), [&focused](Ref<Tab> tab) { focused.push_back(tab->TabType); });
    Press("RecipeTabButton");
    // This touch lands while the snap to the recipes still runs and lifts without moving.
    Finger(TouchPhase::Began, {540, 1000});
    Finger(TouchPhase::Ended, {540, 1000});
    EXPECT_EQ(PageAtRest(), 4);
    EXPECT_EQ(focused, std::vector{TabIconType::RecipeBook});
    EXPECT_TRUE(Pager().IsCentredOnTabOfType(TabIconType::RecipeBook));
}

TEST_F(MenuPager, ComesToRestWhenTheWindowChangesOrAPopupOpensDuringADrag) {
    OpenIdleHome();
    Drag({900, 1000}, {-700, 0});
    // The finger is still down here, so its release arrives in a window of another shape than the
    // one it began in.
    game.engine.SetScreen({1440, 1080});
    Finger(TouchPhase::Ended, {260, 500});
    EXPECT_EQ(PageAtRest(), 3);

    Drag({1200, 500}, {-900, 0});
    // The drag began on page 3 and heads for page 4. The popup ends it, and what the finger does
    // afterwards must not move the strip.
    CurrentScene().PopupManager->Open<AreYouSureQuitPopup>();
    Finger(TouchPhase::Moved, {200, 500});
    Finger(TouchPhase::Ended, {200, 500});
    EXPECT_EQ(PageAtRest(), 3);
    Press("StayButton");
    // A drag that was still held as unfinished would keep the pager from taking presses after the
    // popup has gone.
    EXPECT_TRUE(WaitFor([] { return Pager().TakesPresses(); }));
}

TEST_F(MenuPager, OpensOneThingForTwoFingersInOneFrame) {
    int opened = 0;
    auto createPopup = [] { return LoadScreen<AreYouSureQuitPopup>(AreYouSureQuitPopup::PopupPath); };
    home.createSettingsPopup = createPopup;
    home.medallions = {{mockMedallion}};
    OpenIdleHome();
    game.engine.isMultiTouch = true;  // or the menu would never see the second finger
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    popups->OnPopupLaunchedEvent.Add(popups.Get(), [&opened] { ++opened; });
    Ref<Button> medallion = Find("DebugMockMedallion")->GetInChildren<Button>();
    medallion->click.Add(medallion.Get(), [=] { popups->Open(createPopup()); });

    Vec2 play = PlaceOfButton("PlayButton");
    // The first partner is the play button itself, so two fingers on one button are covered as
    // well. Each pair is tried in both orders, because the finger that comes first in the frame
    // might win.
    for (Vec2 other :
         {play, PlaceOfButton("ClanTabButton"), PlaceOfButton("SettingsButton"), medallion->Object().Position()})
        for (auto [first, second] : {std::pair(play, other), std::pair(other, play)}) {
            opened = 0;
            for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
                Frame({{0, phase, first}, {1, phase, second}});
            // Adds up popups launched, popups still queued and a page that was left. Play with the
            // clan tab may give 1 + 0 + 0 or 0 + 0 + 1, but neither 0 nor 2.
            EXPECT_EQ(opened + popups->CurrentPopupQueueCount() + (PageAtRest() != 2), 1) << other.ToText();
            // Leads back to home with nothing open, or the next pair would start with a count that
            // isn't its own.
            if (CurrentPopup()) CurrentPopup()->Close(true);
            Pager().ScrollToTab(2);
            Wait(0.6f);
        }
}

TEST_F(MenuPager, LeavesAFingerToTheListThatItScrolls) {
    OpenIdleHome();
    Press("ClanTabButton");
    // Called only to let the snap end; the test needs no page number here.
    PageAtRest();
    SceneObject& page = Pager().GetTabByType(TabIconType::Social)->Object();
    SceneObject& list = SceneObject::Create("list", &page);
    list.Resize({1000, 1000});
    // The rows are nine times as high as the list, so there is something to scroll.
    SceneObject::Create("rows", &list).Resize({1000, 9000});
    list.Add<ScrollView>();
    ScrollableTab& tab = page.Add<ScrollableTab>();
    tab.Owner = &Pager();
    // The finger stays down, and for that long the list must keep the pager from scrolling.
    Drag({540, 700}, {0, 300});
    EXPECT_TRUE(tab.LockTabMenuScrolling());
    Finger(TouchPhase::Ended, {540, 1000});
    EXPECT_FALSE(tab.LockTabMenuScrolling());
    Finger(TouchPhase::Began, {540, 700});  // catches the list, which still glides
    EXPECT_TRUE(tab.LockTabMenuScrolling());
}

TEST_F(MenuPager, TheBackKeyLeadsHomeAndThereAsksWhetherToQuit) {
    OpenHome();
    PressBack();  // the boot flow still runs
    ASSERT_TRUE(BootFlowEnds());
    Press("KitchenTabButton");
    PressBack();  // during the snap
    // The back key had no effect during the snap, or the page would be 2.
    EXPECT_EQ(PageAtRest(), 0);
    PressBack();
    // From another page the back key leads home first; only the next press, at home, asks.
    EXPECT_EQ(PageAtRest(), 2);
    EXPECT_FALSE(CurrentPopup());
    PressBack();
    Press("StayButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    EXPECT_FALSE(game.engine.input.quits);
    PressBack();
    Press("QuitGameButton");
    EXPECT_TRUE(game.engine.input.quits);
}

TEST_F(MenuPager, KeepsSixMedallionsAColumnApartInEveryWindow) {
    // Twelve medallions in two columns, i % 2, make six in each, ordered by i.
    for (int i = 0; i < 12; ++i) home.medallions.push_back({mockMedallion, HudColumnPosition(i % 2), i});
    OpenIdleHome();
    for (Vec2 screen : {Vec2{1080, 2520}, {1080, 1920}, {1440, 1920}, {2560, 1920}})
        for (Rect safe : {Rect{0, 0, 1, 1}, Rect{0, 0.04f, 1, 0.89f}}) {
            game.engine.SetScreen(screen);
            game.engine.input.safeArea = safe;
            Wait(0.1f);
            std::vector<Rect> boxes;
            for (auto name : {"ButtonPlay", "bottomUIBar", "topUIRoot", "playerHud"})
                boxes.push_back(Find(name)->Bounds());
            for (auto& each : HomePage().Object().GetAll<MedallionHUDPositioning>())
                boxes.push_back(each->Object().Bounds());
            // Compares each pair once. In the message 0 to 3 are the parts named above, and higher
            // numbers are medallions. Boxes may touch, since an area of 0 passes.
            for (std::size_t i = 0; i < boxes.size(); ++i)
                for (std::size_t k = 0; k < i; ++k)
                    EXPECT_LE(boxes[i].Intersection(boxes[k]).Area(), 0)
                        << i << " and " << k << " in " << screen.ToText();
        }
}

TEST_F(MenuPager, LeavesTheTouchesToTheKitchenWhileItIsFurnished) {
    struct Furnishing : IFurnishingMode, Tracked {
        CustomizationMode Mode() const override { return CustomizationMode::eCustomization; }
    } furnishing;
    OpenIdleHome();
    home.furnishing = &furnishing;
    // The first swipe goes from 2 to 1; the second would reach 0 if it were in reach.
    for (int swipes = 0; swipes < 2; ++swipes) {
        Swipe({200, 1000}, {600, 0});
        EXPECT_EQ(PageAtRest(), 1);  // the outer pages are out of reach
    }
    game.engine.SetScreen({1920, 1080});
    Step();
    // Page 1 is open and home is the next one to its right, so their centres lie one page apart:
    // 1080, although the window is 1920 wide.
    EXPECT_NEAR(HomePage().Object().Bounds().Center().x - game.engine.Root().Bounds().Center().x, 1080, 0.1f)
        << "the kitchen's pages are no wider in a wide window";
    Pager().SetUserInputInTabs(true);
    // The input goes to home, although page 1 is the one in view.
    EXPECT_TRUE(HomePage().TabInteractable());
    EXPECT_FALSE(Pager().Tabs()[1]->TabInteractable());
}
