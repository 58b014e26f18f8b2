#pragma once
#include "TestServer.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <gtest/gtest.h>

// A game's main loop, stepped by hand, and a game server that it reaches.
struct NetworkTest : testing::Test {
    MainLoop loop;
    std::optional<TestServer> server{std::in_place};
    std::optional<KavonHttpRequestProvider> provider{server->settings};
    std::vector<std::string> warnings;
    LogSink before = SetLogSink([this](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Warn) warnings.push_back(text);
    });

    NetworkTest() {
        ConfigurationBuilder builder;
        DebugManager::Initialise(builder.AddAppender("Console", {}).AttachAppenderToRoot("Console").BuildXml());
    }
    ~NetworkTest() override { SetLogSink(before); }

    double secondsOfFrame = 0.001;  // more than it takes: what waits for the game's time comes sooner
    void Frame() {                  // no time passes in it while anything is under way
        BackgroundWork::AwaitNextEnd(1ms);
        loop.Update(BackgroundWork::IsUnderWay() ? 0 : secondsOfFrame), loop.EndFrame();
    }
    void TearDown() override { loop.Stop(); }  // like a game that ends: before its services
    template<class T> T Await(Task<T> task) {
        while (!task.IsEnded()) Frame();
        task.state->seen = true;
        if (task.state->error) std::rethrow_exception(task.state->error);
        if constexpr (!std::is_void_v<T>) return *std::move(static_cast<TaskResult<T>*>(task.state)->value);
    }
};
