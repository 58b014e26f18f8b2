/*
 * Offers the load test as a debug page whose controls write straight into the test's plan. A
 * running test reads the plan as it goes, so changes to the request, the total, the pause and the
 * mark take effect at once, while "At once" counts from the next start. The live labels ask the
 * test for its state.
 */
#include "EndpointExercise.h"
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Puts load on the game server, or sends it one request.
class EndpointTestPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto game = ServiceManager::Get<GameManagerService>();
        if (!game) return void(AddLabel("There is no game server."));
        std::vector<std::string> names;
        for (auto& [endPoint, exercise] : EndpointExercises()) names.push_back(exercise.name);
        AddChoice("Request", names, EndpointExercises().at(test.plan.endPoint).name)->onChanged =
            [this](const std::string& name) {
                // The choice reports a name, so the key is found by searching; this needs each
                // exercise to have a name of its own.
                for (auto& [endPoint, exercise] : EndpointExercises())
                    if (name == exercise.name) test.plan.endPoint = endPoint;
            };
        AddNumber("Requests", test.plan.total, 1000);
        AddNumber("Milliseconds between them", test.plan.intervalMilliseconds, 10'000);
        AddNumber("At once", test.plan.concurrent, 20);
        AddNumber("Marked after milliseconds", test.plan.longRunningMilliseconds, 60'000);
        AddButton("Start", [this, game] { test.Start(game); })->MarkDangerous();
        AddButton("Stop", [this] { test.Stop(); });
        AddLiveLabel([this] { return test.Counters(); });
        AddLiveLabel([this] { return test.ActiveRequests(); });
        AddLiveLabel([this] { return test.error; });
        AddButton("Copy the error", [this] { Engine::Current().device.SetClipboard(test.error); });
    }

    // The callback keeps a reference to the number, which must live as long as the editor. Here it
    // is a field of the page's own test. An entered 0 becomes 1.
    void AddNumber(const char* caption, int& number, int most) {
        AddIntValueEditor(caption, number, 1, most, [&number](int value) { number = std::max(value, 1); });
    }

    EndpointLoadTest test;
};
DEBUG_PAGE(EndpointTestPage);
