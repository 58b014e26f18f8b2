// When things start, and in which order they are played.
#include "game/board/resolution/GridResolutionStage.h"
#include "game/playback/timing/GridDirector.h"
#include "game/playback/timing/MappedTimeModel.h"
#include "game/playback/timing/StaggerDataInformation.h"

#include <gtest/gtest.h>

namespace {
using enum GridViewActionType;

struct TimeModel : testing::Test {
    MappedTimeModel times{GridLayout(3, 3), GameObjectiveModel()};
    IGridViewAction fall{FallWithGravity}, removal{RemoveEntity}, pause{Pause};
    GridIndex cells[2] = {{0, 0}, {1, 0}};

    TimeModel() {
        // Cell, start, length, action. Cell 0,0 is taken by removals from 0 to 0.5 and 1 to 2 and
        // by a fall from 3 to 4, cell 1,0 by a fall from 2 to 5. The earliest is entered last, so
        // the order of entry cannot stand in for the order of time.
        times.SetTimeAtGridIndex(cells[0], 1, 1, removal);
        times.SetTimeAtGridIndex(cells[0], 3, 1, fall);
        times.SetTimeAtGridIndex(cells[1], 2, 3, fall);  // ends last, but starts earlier than the other fall
        times.SetTimeAtGridIndex(cells[0], 0, 0.5f, removal);
    }
};

TEST_F(TimeModel, TellsWhenCellsAreFree) {
    EXPECT_EQ(times.GetSynchronizedTime(cells), 5);
    // Without the falls the second removal ends last, at 2.
    EXPECT_EQ(times.GetSynchronizedTime(cells, {FallWithGravity}), 2);
    EXPECT_EQ(times.GetSynchronizedTime({}), 0);
    EXPECT_EQ(times.MaxTimeExcludingViewActionTypes({RemoveEntity}), 5);
    EXPECT_EQ(times.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(cells, FallWithGravity)->StartTime, 3);
    // There are removals, but the last window is a fall, so the answer is null.
    EXPECT_EQ(times.TryGetLastTimeWindowOfViewActionTypeAtGridIndices(cells, RemoveEntity), nullptr);

    using Mode = CompatibleGridViewActionMode;
    using Order = CompatibleGridViewActionFindOrder;
    using Time = CompatibleGridViewActionScheduleTime;
    CompatibleGridViewActionsInformation with{true, Mode::IsInList, Order::First, Time::Start, {RemoveEntity}};
    // Just the first cell: its first removal starts at 0, its last one ends at 2, and its last
    // window that is no removal ends at 4.
    EXPECT_EQ(times.GetSynchronizedTime({cells, 1}, &with), 0);
    with.FindOrder = Order::Last, with.ScheduleTime = Time::End;
    EXPECT_EQ(times.GetSynchronizedTime({cells, 1}, &with), 2);
    with.Mode = Mode::IsNotInList;
    EXPECT_EQ(times.GetSynchronizedTime({cells, 1}, &with), 4);
    EXPECT_EQ(times.GetSynchronizedTime({cells, 1}, &with, {FallWithGravity}), 2);  // nothing is left to go by
}

TEST_F(TimeModel, OnlySomeActionsHoldBackTheNextTap) {
    EXPECT_TRUE(times.IsMoreGridResolvingEnabled(0));
    pause.DoesBlockMoreGridResolving = true;
    times.SetTimeAtGridIndex({2, 2}, 1, 1, pause);
    // The pause lasts from 1 to 2, and at its very end the way is free again. The falls, which go
    // on until 5, do not block.
    EXPECT_FALSE(times.IsMoreGridResolvingEnabled(1.99f));
    EXPECT_TRUE(times.IsMoreGridResolvingEnabled(2));
    times.ResetForNewGridResolving();
    EXPECT_TRUE(times.IsMoreGridResolvingEnabled(0));
    EXPECT_EQ(times.MaxTime(), 0);
}

// Logs its name when it starts and the small letter when it finishes, so the order can be read
// from one string. `last` keeps the elapsed time of the latest update, -1 before the first.
struct Noted : IGridViewAction {
    Noted(std::string& log, char name, float start, float duration) : IGridViewAction(Pause), log(log), name(name) {
        StartTime = start, Duration = duration;
    }
    void Start() override {
        if (name == '!') throw std::runtime_error("an action that cannot start");
        log += name;
    }
    void Update(float elapsed) override { last = elapsed; }
    void Finish() override { log += char(std::tolower(name)); }
    std::string& log;
    char name;
    float last = -1;
};

struct Director : testing::Test {
    GridDirector director;
    std::string log;
    std::shared_ptr<Noted> Make(char name, float start, float duration) {
        return std::make_shared<Noted>(log, name, start, duration);
    }
};

TEST_F(Director, PlaysByStartTimeAndTellsOnceWhenAllIsOver) {
    int completions = 0;
    struct Listener {
        int& count;
        void Count() { ++count; }
    } listener{completions};
    director.onPlaybackComplete.Add(&listener, &Listener::Count);
    director.QueuePlaybackActions({Make('B', 1, 1), Make('A', 0, 0), Make('C', 1, 0)});
    director.QueuePlaybackActions({Make('D', 1, 0)});  // before those of earlier batches
    director.Update(0);
    director.Update(1);
    // Even an instant action finishes one update after its start, and before new ones begin: hence
    // a, then D, which goes first among those due at 1.
    EXPECT_EQ(log, "AaDBC");
    EXPECT_EQ(completions, 0);
    // At 2 all three finish in the order of their start; the further updates must not tell the end
    // again.
    for (int i = 0; i < 3; ++i) director.Update(1);
    EXPECT_EQ(log, "AaDBCdbc");
    EXPECT_EQ(completions, 1);
}

TEST_F(Director, ANewMoveBeginsWhileTheLastOneGoesOn) {
    auto running = Make('A', 0, 3);
    director.QueuePlaybackActions({running, Make('B', 2.5f, 0)});
    director.Update(2);
    // New start times count from here, but A goes on with its own: 2 + 0.5 = 2.5. B is due 0.5
    // from here and so comes after C at 0.25.
    director.InitializePlayback();
    director.QueuePlaybackActions({Make('C', 0.25f, 0)});
    director.Update(0.5f);
    EXPECT_EQ(running->last, 2.5f);
    EXPECT_EQ(log, "ACB");
}

TEST_F(Director, DropsWhatCannotStart) {
    auto sink = SetLogSink([](LogLevel, const std::string&) {});
    director.QueuePlaybackActions({Make('!', 0, 1), Make('A', 0, 0)});
    director.Update(0);
    SetLogSink(sink);
    EXPECT_EQ(log, "A");
    // Finishes A; the one that threw is no longer waited for.
    director.Update(0);
    EXPECT_FALSE(director.HasIncompleteActions());
}

TEST_F(Director, FinishesWhatFailsOnItsWay) {
    struct Failing : Noted {
        using Noted::Noted;
        void Update(float elapsed) override {
            if (elapsed > 0) throw std::runtime_error("an action that cannot go on");
        }
    };
    int complaints = 0;
    auto sink = SetLogSink([&](LogLevel, const std::string&) { ++complaints; });
    director.QueuePlaybackActions({std::make_shared<Failing>(log, 'A', 0, 9)});
    // Starts it, lets it fail at 1 of 9 seconds, and shows that it is neither tried nor complained
    // about again.
    for (float seconds : {0, 1, 1}) director.Update(seconds);
    SetLogSink(sink);
    EXPECT_EQ(log, "Aa");
    EXPECT_EQ(complaints, 1);
}

TEST_F(Director, SpendsNoFrameOnInstantsWhenNobodyWatches) {
    director.minimiseTimings = true;
    director.QueuePlaybackActions({Make('A', 0, 0), Make('B', 5, 0)});
    // Started and finished while being queued, before any update.
    EXPECT_EQ(log, "Aa");
    director.InitializePlayback();  // what is left is due at once
    director.Update(0);
    EXPECT_EQ(log, "AaBb");
}

// ---- Waves ----

struct WaveCase {
    StaggerInformation info;
    std::vector<GridIndex> cells;
    std::vector<float> delays;
};

TEST(Stagger, SpreadsByTheFormulaOfItsType) {
    using enum StaggerType;
    // From the middle of a board of 5 x 5.
    const std::vector<GridIndex> cross = {{2, 2}, {4, 2}, {2, 3}, {1, 2}, {2, 0}};
    // The source is spared the delay: in the first case it gets 0.25, a cell at distance 2 gets
    // 0.25 + 0.5 + 2 = 2.75. With Manhattan, 3,3 gets 2 + 3 * 0.1 = 2.3 and 1,2, with one token
    // before it, 1 + 0.3 + 10 = 11.3. Queue numbers the cells from the nearest outwards, equal
    // distances in the given order.
    const WaveCase cases[] = {
        {{.staggerType = CartesianDistance, .stepTime = 1, .delay = 0.5f, .startDelay = 0.25f},
         {{2, 2}, {4, 2}},
         {0.25f, 2.75f}},
        {{.staggerType = CartesianDistance, .stepTime = 1, .cartesianDistanceSyncFurthest = true},
         cross,
         {2, 2, 2, 2, 2}},
        {{.staggerType = HalfRadial, .stepTime = 1}, cross, {0, 180, 90, 0, 90}},
        {{.staggerType = Logarithmic, .startDelay = 1, .logMagnitude = 1, .logOffset = 0}, {{2, 2}, {3, 2}}, {1, 1}},
        {{.staggerType = Manhattan,
          .stepTime = 1,
          .delayMultipliedNumAffectedTokens = 0.1f,
          .delayPerPreviousStaggeredToken = 10},
         {{2, 2}, {3, 3}, {1, 2}},
         {0, 2.3f, 11.3f}},
        {{.staggerType = Queue, .stepTime = 1}, cross, {0, 3, 1, 2, 4}},
        {{.staggerType = Radial, .stepTime = 1}, cross, {360, 270, 180, 450, 360}},
        {{.staggerType = Manhattan, .delay = 3, .ignoreForSelfDamage = true}, {{2, 2}}, {0}},
    };
    for (auto& [info, cells, delays] : cases) {
        StaggerTimes times(GridLayout(5, 5));
        StaggerDataParameters wave{.sourceGridIndex = {2, 2}, .damagedIndices = cells};
        StaggerDataInformation stagger;
        stagger.StaggerInformationList = {info};
        stagger.CalculateStaggerTime(times, {&wave, 1}, GridEntity(), false);
        // A cell without a time counts as -1, which no case expects.
        for (std::size_t i = 0; i < cells.size(); ++i)
            EXPECT_NEAR(times[cells[i]].value_or(-1), delays[i], 1e-3)
                << fmt::format("{}", info.staggerType) << cells[i].ToString();
    }
}
}
