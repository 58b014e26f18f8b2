#pragma once
#include "engine/Scene.h"

// Queues the loading and unloading of scenes, and takes at most one step a frame.
class SceneLoadingService : public Component {
public:
    Event<> OnShowLoadingScreenEvent, OnHideLoadingScreenEvent;  // for those that ask for a loading screen

    // Ends when the scene has loaded, either in place of all others or in addition to them.
    Task<> LoadSceneAsync(std::string scene, bool showLoadingScreen = false, bool besideOthers = false);
    Task<> UnloadScene(std::string scene, bool showLoadingScreen = false);

    void Update(float) override;

private:
    struct Entry {
        std::function<Task<>()> start;
        bool showLoadingScreen;
        Task<> operation{};  // none: not started
        TaskSource<> done{};
    };
    using Queue = std::deque<Entry>;
    Task<> Add(Queue& queue, Entry entry);
    void Step(Queue& queue);
    Queue sceneLoadingQueue, sceneUnloadingQueue;
};
