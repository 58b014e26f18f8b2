#pragma once
#include "engine/Scene.h"
#include "packages/services/ServiceManager.h"

// A scene's logic that lives outside its objects.  It is created when the scene has loaded, and lives at least until
// the scene is unloaded and its own tasks have ended.
class ISceneActivity : public Tracked {
public:
    virtual Task<> StartAsync() = 0;  // the scene is shown when this has ended
    virtual Task<> StopAsync() = 0;
    virtual void Update() {}  // each frame
};

class SceneActivityService : public IService {
public:
    SceneActivityService();

    using Create = std::function<std::shared_ptr<ISceneActivity>(Ref<SceneObject> scene)>;
    void Register(const std::string& scenePath, Create create) { factoryMethods[scenePath] = std::move(create); }

    Task<> StartAsync(std::string scenePath);  // of a scene without an activity: nothing to wait for

    void HandleUpdate(float) override;

private:
    struct Running {
        std::string scenePath;
        std::shared_ptr<ISceneActivity> activity;
    };
    void OnSceneLoaded(const std::string& scenePath);
    void OnSceneUnloaded(const std::string& scenePath);
    std::shared_ptr<ISceneActivity> Find(const std::string& scenePath) const;

    std::map<std::string, Create> factoryMethods;
    std::vector<Running> sceneActivities;  // in the order in which their scenes were loaded
};
