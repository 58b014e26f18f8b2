/*
 * Runs a collection manager and a progress ring from one loaded scene in hand-stepped frames and
 * judges them by a string that their callbacks append to. A test hands over a request or a move,
 * steps the engine for a while and then compares the string, so the order and number of the
 * reports are what is pinned down. The fixture's members build on each other: the engine comes
 * first, then the scene loaded with its data, then the components found in that scene.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/progress/RadialProgressBar.h"

#include <gtest/gtest.h>

namespace {
struct Collections : testing::Test {
    static void SetUpTestSuite() { RegisterTypesOnce(); }
    std::string calls;
    GameRefs refs;
    Engine engine;
    // The comma expression mounts the test data before the scene is loaded from it. Both happen
    // while members are initialised, so this line has to stay below engine and above the two
    // lookups.
    Ref<SceneObject> scene = (engine.Mount("tests/game/framework/data"), LoadObject("Collections"));
    Ref<CollectionManager> manager = scene->GetInChildren<CollectionManager>();
    Ref<RadialProgressBar> ring = scene->GetInChildren<RadialProgressBar>();

    void Frames(float seconds) {
        // Half a step is taken off the limit so that rounding in the summed time cannot add a
        // frame: 0.14 gives the seven steps from 0 to 0.12.
        for (float time = 0; time < seconds - 0.01f; time += 0.02f) engine.Step(0.02f);
    }
    // Its callbacks note their letters: Started, First, Any, Last, Ended.  Only those in `wanted` are set.
    CollectionInfo Request(const std::string& type, int quantity, std::string_view wanted = "SFALE") {
        auto note = [&](char letter) -> CollectionInfo::Callback {
            if (!wanted.contains(letter)) return nullptr;
            return [this, letter] { calls += letter; };
        };
        // Designated initialisers must follow the order in which CollectionInfo declares its
        // fields, not the order in which the callbacks are heard.
        return {.type = type,
                .vfxQuantity = quantity,
                .OnFirstComplete = note('F'),
                .OnAnyComplete = note('A'),
                .OnLastComplete = note('L'),
                .OnStarted = note('S'),
                .OnEnded = note('E')};
    }
};
}

TEST_F(Collections, ReportEachLandingAndThenTheirEnd) {
    struct Case {
        std::string type;
        int quantity;
        std::string wanted, calls;
    };
    // Four coins give F, A, A, L: the first and last landings have reports of their own. Where
    // these are not set, A stands in for them, so three coins give AAA. A single landing counts as
    // the first, and twelve of "Few" are reported as three.
    for (const Case& each : std::vector<Case>{{"Coin", 4, "SFALE", "SFAALE"},
                                              {"Coin", 3, "AE", "AAAE"},
                                              {"Coin", 1, "FLE", "FE"},
                                              {"Few", 12, "FALE", "FALE"},
                                              {"Coin", 0, "SFALE", "SLE"},
                                              {"Unknown", 5, "FAE", "FE"}}) {
        calls.clear();
        manager->CollectItem(Request(each.type, each.quantity, each.wanted));
        Frames(4);
        EXPECT_EQ(calls, each.calls) << each.quantity << " " << each.type;
        EXPECT_TRUE(manager->IsIdle() && manager->Object().Children().empty());
    }
}

TEST_F(Collections, PlayInTurnThoughACallbackThrows) {
    // The first request notes nothing but E and the second nothing but S and L, so each letter in
    // the shared string tells which request it came from. SEL shows that the second starts before
    // the first has ended.
    CollectionInfo broken = Request("Coin", 2, "E");
    broken.OnStarted = broken.OnAnyComplete = [] { throw std::runtime_error("expected by the test"); };
    manager->CollectItem(broken);
    manager->CollectItem(Request("Coin", 2, "SL"), true);
    Frames(0.14f);
    EXPECT_EQ(calls, "");
    Frames(0.14f);
    EXPECT_EQ(calls, "S");
    EXPECT_EQ(manager->Object().Children().size(), 3u) << "a request that has waited is never instant";
    Frames(2);
    EXPECT_EQ(calls, "SEL");
}

TEST_F(Collections, EndWithTheirSceneWhetherFlyingOrWaiting) {
    manager->CollectItem(Request("Coin", 6, "ALE"));
    // This one is still waiting at 0.3 seconds, so no S is heard, yet its E comes when the scene
    // goes. Someone who waits for the end is not left hanging.
    manager->CollectItem(Request("Coin", 1, "SLE"));
    Frames(0.3f);
    scene->Destroy();
    Frames(2);
    EXPECT_EQ(calls, "EE");
}

TEST_F(Collections, LandOnATargetThatMovesAndBumpIt) {
    Ref<SceneObject> counter = scene->Find("counter");
    CollectionInfo info = Request("Coin", 1, "L");
    info.end = counter;
    manager->CollectItem(info);
    // The target moves after the request was made. Flying to the old place would miss by 200, far
    // more than the tolerance of 1.
    counter->x += 200;
    while (calls.empty()) Frames(0.02f);
    EXPECT_LT((manager->Object().Children()[0]->Position() - counter->Position()).Length(), 1);
    Frames(0.02f);
    EXPECT_GT(counter->scaleX, 1.1f);
    Frames(0.5f);
    EXPECT_FLOAT_EQ(counter->scaleX, 1);
}

TEST_F(Collections, SplitCoinsIntoPiecesThatCoverTheAmount) {
    // Pieces times value may exceed the amount but never fall short in these cases: 7 becomes 4
    // pieces of 2, and 100 becomes 6 of 17, which is 102.
    for (auto [amount, pieces, value] : {std::tuple(0, 0, 0), {1, 2, 1}, {7, 4, 2}, {100, 6, 17}, {1000, 10, 100}})
        EXPECT_EQ(CollectionManager::GetBlockCoinValueAndQuantity(amount), std::pair(pieces, value));
}

TEST_F(Collections, RingsReportEveryFillOnce) {
    ring->OnFillComplete.Add(this, [this] { calls += fmt::format("{:.1f} ", ring->FillAmount()); });
    ring->MoveTo(0.5f, 1);
    Frames(0.6f);
    EXPECT_NEAR(ring->FillAmount(), 0.25f, 0.05f);
    Frames(1);
    ring->MoveTo(0.8f, 0);
    Frames(0.5f);
    ring->MoveTo(1, 1);
    Frames(0.2f);
    // Hiding the ring ends the running fill at its target, and the move asked for while hidden is
    // reported without a frame passing. That makes the two 1.0 at the end of the string.
    ring->Object().SetActive(false);  // in mid-fill
    ring->MoveTo(0.1f, 1);            // while hidden
    EXPECT_EQ(calls, "0.5 0.8 1.0 1.0 ");
    EXPECT_FALSE(ring->Animating());
}
