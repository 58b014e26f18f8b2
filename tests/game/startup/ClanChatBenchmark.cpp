// What the chat's page costs: building a long log, and scrolling in it.
#include "engine/Screen.h"
#include "game/Bot.h"
#include "game/social/chat/ClanChatListView.h"
#include "game/social/chat/ClanChatSample.h"

#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

namespace {
constexpr int lines = 150;

// Brings the game to the main menu first and then loads the chat sample, all outside the timed
// loops.
struct ChatPage : Bot {
    ChatPage() : Bot({}) {
        game.Start();
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        sample = LoadScreen<ClanChatSample>("Prefabs/Debug/Samples/ClanChatSample");
        Step();
        list = sample->Object().GetInChildren<ClanChatListView>();
    }
    Ref<ClanChatSample> sample;
    Ref<ClanChatListView> list;
};

void BuildChatLog(benchmark::State& state) {
    ChatPage page;
    const std::vector<ChatEntry> log = ClanChatSample::MakeLog(lines);
    for (auto _ : state) {
        page.list->PopulateList(log);
        // Laying out is part of what is measured; otherwise its cost would fall into the untimed
        // frame below.
        page.sample->Object().LayOut();
        // Emptying the list and the frame after it are not timed. They make each round build its
        // 150 lines from an empty page.
        state.PauseTiming();
        page.list->PopulateList({});
        page.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(BuildChatLog)->Unit(benchmark::kMillisecond);

void FrameOfScrollingChat(benchmark::State& state) {
    ChatPage page;
    page.list->PopulateList(ClanChatSample::MakeLog(lines));
    // Ten frames let the new list settle before the timing begins.
    for (int i = 0; i < 10; ++i) page.Step();
    auto scroll = page.list->Object().GetInChildren<ScrollView>();
    float position = 0;
    for (auto _ : state) {
        // Moves on by a hundredth of the log per frame and jumps back to the start after about a
        // hundred frames, so scrolling never stops at the end.
        position = position > 0.99f ? 0 : position + 0.01f;
        scroll->SetPosition({0, position});
        page.Step();
    }
}
BENCHMARK(FrameOfScrollingChat)->Unit(benchmark::kMillisecond);
}
