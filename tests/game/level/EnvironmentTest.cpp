/*
 * Checks how a level finds its environment in a list of settings and loads it into the scene. One
 * test goes through the controller and its provider and counts the children; the other asks the
 * settings for a path by type and level.
 */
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
        // The first entry of the wanted type counts, so neither "Other" nor "Later" may be loaded.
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

TEST_F(Environments, TakeTurnsAsTheLevelsGoOn) {
    using enum MatchGameEnvironmentType;
    MatchGameEnvironmentProviderSettings settings = {{{Default, "Kitchen"}, {TimeAttack, "Beach"}, {Default, "Garden"}},
                                                     10};
    // Entries of one type change every 10 levels: Default has Kitchen and Garden, so level 10
    // still gets Kitchen, 11 gets Garden and 21 starts over.
    for (auto [level, path] : {std::pair{-1, "Kitchen"}, {10, "Kitchen"}, {11, "Garden"}, {21, "Kitchen"}})
        EXPECT_EQ(settings.TryGet(Default, level), path) << level;
    EXPECT_EQ(settings.TryGet(TimeAttack, 11), "Beach");
    // A type without an entry gives no value and does not fall back to Default.
    EXPECT_EQ(settings.TryGet(EndOfContent, 11), std::nullopt);
}
