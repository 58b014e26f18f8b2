#include "InterfaceParts.h"
#include "game/level/hud/MatchGameEnvironmentController.h"

using Environments = InterfaceParts;

TEST_F(Environments, AreLoadedOnceOrDoneWithout) {
    struct Case {
        std::string path;
        std::size_t shown;
        std::string log;
    };
    for (auto& [path, shown, log] : {
             Case{"Prefabs/Environments/TerraceEnvironment", 1, ""},
             Case{" \t", 0, ""},
             Case{"Nowhere", 0, "[BuiltinEnvironmentProvider] failed to load match game environment Nowhere\n"},
         }) {
        using enum MatchGameEnvironmentType;
        MatchGameEnvironmentProviderSettings settings = {
            {{Default, "Other"}, {TimeAttack, path}, {TimeAttack, "Later"}}};
        auto& controller = SceneObject::Create("environment").Add<MatchGameEnvironmentController>();
        controller.Initialize(std::make_unique<BuiltinEnvironmentProvider>(settings, TimeAttack));
        controller.LoadEnvironment();
        EXPECT_EQ(std::exchange(logged, ""), log);
        controller.LoadEnvironment();
        EXPECT_EQ(controller.Object().Children().size(), shown) << path;
    }
}
