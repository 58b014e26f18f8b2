/*
 * Leads popups through a real PopupManager and checks their order, their single closing and the
 * moments at which they accept presses. Launch hands a popup to the manager and notes its closing
 * and its end in heard; Frames and Tap then let time pass, since entries, exits and pauses advance
 * with the engine's steps. Closing instantly takes effect within the call, while an ordinary close
 * needs frames before the next popup becomes current. Several tests rest on the difference between
 * those two.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/AbstractTabPopupController.h"
#include "game/framework/popups/Costly.h"
#include "game/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

namespace {
using Lines = std::vector<std::string>;

struct Popup : AbstractPopupController {
    void InitWithSpoofData() override {}
};

struct Popups : testing::Test {
    static void SetUpTestSuite() { RegisterTypesOnce(); }

    GameRefs refs;
    Engine engine;
    Lines heard;
    Ref<PopupManager> manager;

    void SetUp() override {
        // Loading the prefab is what gives the current scene its PopupManager, so it comes before
        // the manager is read.
        LoadObject("Prefabs/Scenes/Popups");
        manager = CurrentScene().PopupManager;
        engine.Step();
    }
    // With instantly the popup goes over the current one without waiting for its turn; replaces
    // also hides the one below. The listeners are added before the launch, so that they miss
    // nothing.
    Ref<Popup> Launch(const char* name, bool instantly = false, bool replaces = false) {
        Ref<Popup> popup = &SceneObject::Create(name).Add<Popup>();
        popup->OnPopupClosingBegins.Add(this, [this, popup] { heard.push_back(popup->Object().name + " closes"); });
        popup->OnPopupClosed.Add(this, [this, popup] { heard.push_back(popup->Object().name + " closed"); });
        manager->LaunchPopup(popup, instantly, replaces);
        return popup;
    }
    // Counts 1/60 of a second for a step, so 0.4 seconds are about 24 steps.
    void Frames(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) engine.Step();
    }
    // The touch lasts one frame and then vanishes; the time until the next tap passes without any
    // touch.
    void Tap(float secondsUntilNext, Vec2 where = {540, 960}) {
        engine.input.touches = {{.phase = TouchPhase::Began, .position = where}};
        engine.Step();
        engine.input.touches.clear();
        Frames(secondsUntilNext);
    }
    std::string Current() { return manager->CurrentPopup() ? manager->CurrentPopup()->Object().name : "none"; }
};
}

TEST_F(Popups, ComeOneAfterAnother) {
    Ref<Popup> a = Launch("a"), b = Launch("b");
    Launch("c");
    EXPECT_FALSE(b->IsActive());
    Task<> closed = a->WhenClosed();
    a->OnCloseButtonPressed();
    a->OnCloseButtonPressed();  // twice quickly: closes once
    EXPECT_EQ(Current(), "a");  // until its exit has played
    Frames(0.4f);
    EXPECT_EQ(Current(), "b");
    EXPECT_TRUE(manager->OverlayShown());
    // The object is gone after its exit, and the Ref notices that.
    EXPECT_FALSE(a);
    EXPECT_TRUE(closed.IsEnded());
    // An instant close makes the next popup current at once, without a frame in between.
    b->Close(true);
    EXPECT_EQ(Current(), "c");
    manager->ClosePopup();
    EXPECT_FALSE(manager->OverlayShown());
    Frames(0.4f);
    EXPECT_EQ(heard, (Lines{"a closes", "a closed", "b closes", "b closed", "c closes", "c closed"}));
    EXPECT_FALSE(manager->HasPopupQueued());
    EXPECT_EQ(engine.HitAt({540, 960}), nullptr);  // the screen behind can be touched again
}

TEST_F(Popups, TakePressesOnlyOnceTheirEntryHasPlayed) {
    Ref<Popup> first = Launch("first");
    EXPECT_TRUE(first->Object().IsInteractable()) << "it has no entry to wait for";

    SceneObject& object = SceneObject::Create("queued", nullptr, false);
    object.Add<Animator>().clips.push_back({.name = "Entry", .length = 0.5f, .starts = true});
    manager->Open(&object.Add<Popup>());
    // This second passes while the popup waits in the queue and must not count towards its entry.
    // The half-second clip starts when it is shown: 0.4 seconds later it is still closed to
    // presses, after 0.6 it is open.
    Frames(1);
    first->Close(true);
    Frames(0.4f);
    EXPECT_FALSE(object.IsInteractable());
    Frames(0.2f);
    EXPECT_TRUE(object.IsInteractable()) << "though its clip never calls OnIntroAnimationFinished";
}

TEST_F(Popups, TakeNoPressBeforeAPauseUnlessThePlayerGoesOnTappingForLongAndItCostsNothing) {
    // Each kind of popup is tapped at its own pace and then either left alone or tapped further.
    // Counted from the last tap, 0.4 seconds suffice as a pause after taps 0.15 apart, and 0.75
    // after taps 0.5 apart.
    for (const auto& [isCostly, secondsBetweenTaps, pauses] :
         {std::tuple{false, 0.15f, true}, {true, 0.5f, true}, {false, 0.15f, false}, {true, 0.5f, false}}) {
        SceneObject& popup = SceneObject::Create("popup", nullptr, false);
        popup.Add<Animator>().clips.push_back({.name = "Entry", .length = 0.35f, .starts = true});
        SceneObject& button = SceneObject::Create("button", &popup);
        if (isCostly) button.Add<Costly>();
        Popup& controller = popup.Add<Popup>();
        manager->Open(&controller);
        // The entry lasts 0.35 seconds, yet the popup must stay closed to presses for the whole
        // 2.5 seconds of tapping.
        for (float time = 0; time < 2.5f; time += secondsBetweenTaps) {
            Tap(secondsBetweenTaps);
            EXPECT_FALSE(popup.IsInteractable()) << time;
        }
        if (pauses) Frames(0.25f);
        // Two more seconds of tapping open the popup without a pause, but a button marked Costly
        // stays locked.
        for (float time = 0; !pauses && time < 2; time += secondsBetweenTaps) Tap(secondsBetweenTaps);
        EXPECT_TRUE(popup.IsInteractable());
        EXPECT_EQ(button.IsInteractable(), pauses || !isCostly);
        controller.Close(true);
    }
}

TEST_F(Popups, SellNothingBeforeAPauseWhenTheyWereCovered) {
    SceneObject& shop = SceneObject::Create("shop");
    shop.Add<Animator>();
    SceneObject& price = SceneObject::Create("price", &shop);
    price.Add<Costly>();
    manager->Open(&shop.Add<Popup>());
    EXPECT_TRUE(price.IsInteractable());
    // The notice covers the shop and leaves in the same call, so whoever was tapping it may now
    // hit the price by accident.
    Launch("notice", true)->Close(true);
    // Four seconds of tapping do not unlock the price, while the shop itself takes presses
    // throughout. The pause that follows does.
    for (int tap = 0; tap < 8; ++tap, Tap(0.5f)) {
        EXPECT_TRUE(shop.IsInteractable());
        EXPECT_FALSE(price.IsInteractable());
    }
    Frames(0.25f);
    EXPECT_TRUE(price.IsInteractable());
}

TEST_F(Popups, TakeNoSecondPressWhereOneHasUncoveredSomethingUntilThePlayerPausesOrGoesOnForLong) {
    // Calls BlockUntilPause while a touch is just ending, which marks the place to block. The
    // touch is removed afterwards so that it does not count again.
    auto block = [&] {
        engine.input.touches = {{.phase = TouchPhase::Ended, .position = {540, 960}}};
        manager->BlockUntilPause();
        engine.input.touches.clear();
    };
    for (bool pauses : {true, false}) {
        block();
        for (float time = 0; time < 2.5f; time += 0.5f) {
            Tap(0.5f);
            // Something still catches touches at the marked place, while a point 360 units lower
            // is free.
            EXPECT_TRUE(engine.HitAt({540, 960})) << time;
            EXPECT_FALSE(engine.HitAt({540, 600}));
        }
        // Either a pause or a sixth tap, three seconds in, lifts the block.
        pauses ? Frames(0.25f) : Tap(0.5f);
        EXPECT_FALSE(engine.HitAt({540, 960}));
    }
    block();
    for (int tap = 0; tap < 2; ++tap) Tap(0.5f, {540, 600});
    EXPECT_FALSE(engine.HitAt({540, 960})) << "he has gone on elsewhere";
}

TEST_F(Popups, TakeTheBackKeyAgainAfterTheyCouldNotClose) {
    struct BusyPopup : Popup {
        bool isBusy = true;
        void TryDismiss() {
            if (!isBusy) OnCloseButtonPressed();
        }
        void Describe(Fields& fields) override {
            Popup::Describe(fields);
            // Makes the method known by its name, under which the loaded screen can call it.
            fields.Operation("TryDismiss", &BusyPopup::TryDismiss);
        }
    };
    RegisterOnce<BusyPopup>("Test.BusyPopup");
    engine.Mount("tests/game/framework/data");
    Ref<BusyPopup> popup = LoadScreen<BusyPopup>("BusyPopup");
    manager->Open(popup);
    // The first try finds the popup busy and leaves it open. It must not use up the back key, or
    // the second try would do nothing.
    popup->Escape();
    EXPECT_FALSE(popup->IsClosing());
    popup->isBusy = false;
    popup->Escape();
    EXPECT_TRUE(popup->IsClosing());
}

TEST_F(Popups, ACoveredOneComesBack) {
    // The popup a stays active below b, since b does not replace it; c replaces b, which is hidden
    // once its exit has played.
    Ref<Popup> a = Launch("a"), b = Launch("b", true), c = Launch("c", true, true);
    EXPECT_TRUE(a->IsActive());
    Frames(0.4f);
    EXPECT_FALSE(b->IsActive());  // hidden by c
    c->Close(true);
    EXPECT_EQ(Current(), "b");
    EXPECT_TRUE(b->IsActive());
    Ref<Popup> d = Launch("d", true, true);
    d->Close(true);  // before b has left: it stays
    Frames(0.4f);
    EXPECT_EQ(Current(), "b");
    EXPECT_TRUE(b->IsActive());
    b->Close(true);
    EXPECT_EQ(Current(), "a");
    // Hiding b and bringing it back must not count as closing; its end is reported once.
    EXPECT_EQ(std::ranges::count(heard, "b closed"), 1);
}

TEST_F(Popups, TheQueueCanBeParked) {
    Ref<Popup> a = Launch("a");
    Launch("b");
    // Parks the waiting b, so nothing follows when a closes. Taking the queue up again shows b at
    // once.
    manager->CacheCurrentPopupQueue();
    a->Close(true);
    EXPECT_EQ(Current(), "none");
    manager->UseCachedPopupQueue();
    EXPECT_EQ(Current(), "b");
    Launch("c");
    // A popup that was still waiting is reported as closed too, so those who wait for it are not
    // left hanging.
    manager->ClearQueue(true);
    EXPECT_EQ(heard.back(), "c closed");
}

TEST_F(Popups, CloseOnceWhateverElseHappensToThem) {
    using Steps = std::function<void(Ref<Popup>)>;
    // Each case closes a in an awkward way: twice, from its own listener, hidden, covered or next
    // to another that goes. The outcome has to be the same each time: one begin, one end and one
    // report by the manager.
    std::pair<const char*, Steps> cases[] = {
        {"at once during the exit", [](auto a) { a->Close(false), a->Close(true); }},
        {"again by one who hears of it",
         [this](auto a) {
             a->OnPopupClosed.Add(this, [a] { a->Close(true); });
             a->Close(true);
         }},
        {"while it hides", [](auto a) { a->Hide(), a->Close(false); }},
        {"when it is hidden", [this](auto a) { a->Hide(), Frames(0.4f), a->Close(false); }},
        {"while it is covered",
         [this](auto a) {
             Ref<Popup> b = Launch("b", true, true);
             Frames(0.4f), a->Close(false), b->Close(true);
         }},
        {"covered and back during the exit", [this](auto a) { a->Close(false), Launch("b", true, true)->Close(true); }},
        {"before one that closes while it waits",
         [this](auto a) {
             Ref<Popup> b = Launch("b");
             a->Close(false), b->Close(true);
         }},
        {"before one that was asked to close", [this](auto a) { Launch("b")->Close(false), a->Close(true); }},
        {"before one that is destroyed", [this](auto a) { Launch("b")->Object().Destroy(), a->Close(true); }},
    };
    int reports = 0;
    manager->OnPopupClosedEvent.Add(
        this, [&reports](Ref<AbstractPopupController> popup) { reports += popup->Object().name == "a"; });
    for (auto& [name, steps] : cases) {
        SCOPED_TRACE(name);
        heard.clear(), reports = 0;
        steps(Launch("a"));
        // Long enough for all exits to play out before the result is read.
        Frames(1);
        // Lines of other popups are dropped; names are single letters, so the first character
        // tells whose line it is.
        std::erase_if(heard, [](auto& line) { return line[0] != 'a'; });
        EXPECT_EQ(heard, (Lines{"a closes", "a closed"}));
        EXPECT_EQ(reports, 1);
        // Nothing may stay behind: no queue, no overlay and nothing that still catches touches.
        EXPECT_FALSE(manager->HasPopupQueued() || manager->OverlayShown() || engine.HitAt({540, 960}));
    }
}

TEST_F(Popups, TheOverlayFadesOutBeforeItIsSwitchedOff) {
    Ref<SceneObject> dark = manager->Object().Find("DarkOverlayObject");
    manager->ShowOverlay();
    Frames(0.4f);
    manager->HideOverlay();
    // After 0.1 seconds the overlay is still fading, so it has to be active; 0.4 seconds after the
    // call it is off.
    Frames(0.1f);
    EXPECT_TRUE(dark->IsActive());
    Frames(0.3f);
    EXPECT_FALSE(dark->IsActive());
}

TEST_F(Popups, WhoWaitsForTheOverlayHearsOfItThoughItCameBack) {
    manager->ShowOverlay();
    manager->HideOverlay(false, [this] { heard.push_back("first"); });
    // Interrupts the hiding before a frame has passed. Its callback must still run, and once,
    // ahead of the second.
    manager->ShowOverlay();
    Frames(0.4f);
    manager->HideOverlay(false, [this] { heard.push_back("second"); });
    Frames(0.4f);
    EXPECT_EQ(heard, (Lines{"first", "second"}));
}

TEST_F(Popups, ATabFitsBetweenTheBarsAndClearOfNotches) {
    struct Tab : ResizableTab {
        // Writes the given place straight into the object, so the description at the end shows
        // what the popup worked out.
        void Resize(Vec2 position, Vec2 size) override {
            Object().x = position.x, Object().y = position.y, Object().width = size.x, Object().height = size.y;
        }
    };
    struct TabPopup : AbstractTabPopupController {
        int shown = 0;
        void InitWithSpoofData() override {}
        void OnScreenShown() override { ++shown; }
    };
    RegisterOnce<Tab>("Test.Tab");
    RegisterOnce<TabPopup>("Test.TabPopup");
    engine.Mount("tests/game/framework/data");
    // On a height of 1920 the safe area reaches from 96 to 1728. The tab begins at 296, where the
    // bottom bar ends, and stops at 1628, which leaves the 100 of the top bar free below 1728.
    engine.input.safeArea = {0, 0.05f, 1, 0.85f};
    Ref<SceneObject> screen = LoadObject("TabPopup");
    Ref<TabPopup> popup = screen->GetInChildren<TabPopup>();
    Frames(0.1f);
    // Resizing again must give the same numbers, so margins may not be added to an earlier result.
    popup->Resize();  // nothing adds up
    Frames(0.1f);
    EXPECT_EQ(popup->shown, 1);
    EXPECT_EQ(Describe(*screen->Find("unsafeArea")), R"(unsafeArea 0 0 1080x1920
  tab 0 296 1080x1332
  topUIRoot 0 1820 1080x100
  bottomUIRoot 0 0 1080x296
)");
}
