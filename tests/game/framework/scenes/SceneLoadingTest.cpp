/*
 * Follows scene loading frame by frame and checks the store of parameters for scenes. Three
 * requests are made in the same frame, and their tasks and the shared list of events show that the
 * second load waits for the first to finish.
 */
#include "engine/Engine.h"
#include "game/framework/scenes/GenericSceneParameters.h"
#include "game/framework/scenes/SceneLoadingService.h"

#include <gtest/gtest.h>

TEST(SceneLoading, GoesStepByStep) {
    Engine engine;
    std::vector<std::string> heard;
    auto& loading = SceneObject::Create("loading").Add<SceneLoadingService>();
    auto hear = [&](Event<>& event, const char* what) {
        event.Add(&loading, [&heard, what] { heard.push_back(what); });
    };
    hear(loading.OnShowLoadingScreenEvent, "show");
    hear(loading.OnHideLoadingScreenEvent, "hide");
    engine.scenes.loaded.Add(&loading, [&heard](std::string scene) { heard.push_back(scene); });
    engine.scenes.unloaded.Add(&loading, [&heard](std::string scene) { heard.push_back("no " + scene); });

    // No frame passes between these calls. The second load neither shows nor hides the loading
    // screen, and unloading a scene that isn't loaded ends quietly.
    Task<> first = loading.LoadSceneAsync("Assets/Scenes/InbetweenScenesScene.kavon", true),
           second = loading.LoadSceneAsync("Assets/Scenes/InbetweenScenesScene.kavon", false, true),
           third = loading.UnloadScene("nothing");
    EXPECT_EQ(engine.scenes.ActiveName(), "");
    engine.Step();
    EXPECT_FALSE(first.IsEnded());
    engine.Step();
    EXPECT_TRUE(first.IsEnded() && third.IsEnded());
    // The three are the show, the scene and the hide of the first request.
    EXPECT_EQ(heard.size(), 3u);  // the second one has not begun
    engine.Step();
    engine.Step();
    EXPECT_TRUE(second.IsEnded());
    EXPECT_EQ(heard, (std::vector<std::string>{"show", "Assets/Scenes/InbetweenScenesScene.kavon", "hide",
                                               "Assets/Scenes/InbetweenScenesScene.kavon"}));
}

TEST(SceneParameters, AreFoundByTypeAndName) {
    GenericSceneParameters parameters;
    parameters.SetParameterOfType("level", 5);
    // The type must be written out here, since a literal alone would be stored as a const char*.
    // Type and name together form the key, so this leaves the int of the same name alone.
    parameters.SetParameterOfType<std::string>("level", "five");
    EXPECT_EQ(parameters.GetParameterOfType<int>("level"), 5);
    EXPECT_EQ(parameters.GetParameterOfType<std::string>("level"), "five");
    // The stored int is not converted to a float.
    EXPECT_FALSE(parameters.TryGetParameterOfType<float>("level"));
    // A value can't be replaced under the same type and name.
    EXPECT_THROW(parameters.SetParameterOfType("level", 6), std::logic_error);
}
