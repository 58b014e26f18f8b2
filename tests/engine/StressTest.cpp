// Routines, tasks and events that start, stop, deactivate and destroy each other at random, for the sanitizers to
// judge.
#include "engine/Engine.h"

#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace {
std::mt19937 generator(std::getenv("SEED") ? std::atoi(std::getenv("SEED")) : 1);
int Random(int count) { return int(generator() % unsigned(count)); }

struct Actor;
std::vector<Ref<SceneObject>> objects(20);
std::vector<Routine> handles(30);
std::vector<TaskSource<int>> sources(5);
Event<std::string> event;
int alive = 0, work = 0;

struct Counted {
    std::string text = "a text too long for the small string optimization";
    Counted() { ++alive; }
    ~Counted() {  // frames are destroyed at any moment, and their destructors do as they like
        --alive;
        if (auto& object = objects[Random(20)]; object && Random(50) == 0) object->Destroy();
    }
};

struct Actor : Component {
    std::string name = "another text that lies on the heap, to be found when it is freed";

    void Destroyed() override {
        if (Random(4) == 0) Act();
        if (auto& object = objects[Random(20)]; object && Random(10) == 0) object->Destroy();
    }
    void OnEvent(const std::string& text) {
        work += int(text.size() + name.size());
        if (Random(4) == 0) Act();
    }
    void Act() {
        if (alive > 300 && Random(2)) return;
        auto& routine = handles[Random(30)];
        auto& object = objects[Random(20)];
        Ref<Actor> actor = object ? object->Get<Actor>() : nullptr;
        switch (Random(10)) {
        case 0:
            if (actor) routine = actor->StartRoutine(actor->Run(3));
            break;
        case 1:
            if (actor) routine = StartRoutine(actor->Run(3));
            break;  // owned by another than its `this`
        case 2: routine.Stop(); break;
        case 3:
            if (object) object->SetActive(Random(3) != 0);
            break;
        case 4:
            if (object && Random(3) == 0) object->Destroy();
            break;
        case 5:
            if (actor) (void)actor->Wait(3);
            break;
        case 6: sources[Random(5)] = TaskSource<int>(); break;
        case 7: sources[Random(5)].Finish(5); break;
        case 8:
            if (actor) event.Remove(actor.Get(), &Actor::OnEvent), event.Add(actor.Get(), &Actor::OnEvent);
            break;
        case 9:
            if (Random(5) == 0) event.Raise(name);
            break;
        }
    }
    Routine Run(int depth) {
        Counted counted;
        for (int i = Random(6); i >= 0; --i) {
            work += int(counted.text.size() + name.size());
            Act();
            switch (depth && alive < 300 ? Random(7) : 0) {
            case 0: co_await NextFrame(); break;
            case 1: co_await EndOfFrame(); break;
            case 2: co_await Run(depth - 1); break;
            case 3: co_await WhenAll(Run(depth - 1), Wait(depth - 1), Seconds(0.2)); break;
            case 4: co_await Until([this] { return name.size() > 3 && Random(2); }); break;
            case 5: co_await StartRoutine(Run(depth - 1)); break;
            case 6: {
                Routine other = handles[Random(30)];
                if (other.state)
                    co_await other;
                else
                    co_await NextFrame();
            }
            }
        }
    }
    Task<int> Wait(int depth) {
        Counted counted;
        int sum = 0;
        try {
            Act();
            if (depth) co_await Run(depth - 1);
            if (Random(2)) sum += co_await sources[Random(5)].task;
            if (Random(2)) sum += co_await RunOnWorker([text = name] { return int(text.size()); });
            co_await Run(0);
        } catch (const TaskCancelled&) {}
        work += int(name.size());
        co_return sum;
    }
};
}

TEST(Stress, NobodyTouchesWhatIsGone) {
    Engine engine;
    auto create = [](Ref<SceneObject>& object) {
        auto& parent = objects[Random(20)];
        object = &SceneObject::Create("object", Random(2) ? parent.Get() : nullptr);
        object->Add<Actor>();
    };
    for (int frame = 0; frame < 1000; ++frame) {
        for (auto& object : objects)
            if (!object) create(object);
        objects[Random(20)]->Get<Actor>()->Act();
        if (auto& object = objects[Random(20)]; object && Random(30) == 0) object->Destroy();
        engine.Step(0.1f);
    }
    for (auto& object : objects)
        if (object) object->Destroy();
    for (int i = 0; i < 1000 && alive; ++i) {
        sources = std::vector<TaskSource<int>>(5);
        engine.Step(0.1f);
        std::this_thread::yield();
    }
    EXPECT_GT(work, 100000);
    EXPECT_EQ(alive, 0);
}
