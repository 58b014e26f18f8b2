#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"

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
        LoadObject("Prefabs/Scenes/Popups");
        manager = CurrentScene().PopupManager;
        engine.Step();
    }
    Ref<Popup> Launch(const char* name, bool instantly = false, bool replaces = false) {
        Ref<Popup> popup = &SceneObject::Create(name).Add<Popup>();
        popup->OnPopupClosingBegins.Add(this, [this, popup] { heard.push_back(popup->Object().name + " closes"); });
        popup->OnPopupClosed.Add(this, [this, popup] { heard.push_back(popup->Object().name + " closed"); });
        manager->LaunchPopup(popup, instantly, replaces);
        return popup;
    }
    void Frames(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) engine.Step();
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
    EXPECT_FALSE(a);
    EXPECT_TRUE(closed.IsEnded());
    b->Close(true);
    EXPECT_EQ(Current(), "c");
    manager->ClosePopup();
    EXPECT_FALSE(manager->OverlayShown());
    Frames(0.4f);
    EXPECT_EQ(heard, (Lines{"a closes", "a closed", "b closes", "b closed", "c closes", "c closed"}));
    EXPECT_FALSE(manager->HasPopupQueued());
    EXPECT_EQ(engine.HitAt({540, 960}), nullptr);  // the screen behind can be touched again
}

TEST_F(Popups, ACoveredOneComesBack) {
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
    EXPECT_EQ(std::ranges::count(heard, "b closed"), 1);
}

TEST_F(Popups, TheQueueCanBeParked) {
    Ref<Popup> a = Launch("a");
    Launch("b");
    manager->CacheCurrentPopupQueue();
    a->Close(true);
    EXPECT_EQ(Current(), "none");
    manager->UseCachedPopupQueue();
    EXPECT_EQ(Current(), "b");
    Launch("c");
    manager->ClearQueue(true);
    EXPECT_EQ(heard.back(), "c closed");
}

TEST_F(Popups, TheBlockerWaitsForTheNextOneOrThreeSeconds) {
    manager->BlockUiInputUntilNextPopupOpens();
    EXPECT_TRUE(engine.HitAt({540, 960}));
    Frames(3.1f);
    EXPECT_FALSE(engine.HitAt({540, 960}));
}
