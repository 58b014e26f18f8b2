#pragma once
#include "MenuEnvironment.h"
#include "engine/Template.h"
#include "game/menu/IHomeScreenContext.h"

// The backdrops of the home page, of which one is shown at a time: a layer behind the mascot and one in front of him.
// A backdrop that the screen's file does not name is replaced by the default kitchen.
class HomeEnvironments : public Component {
public:
    void InitializeEnvironment();  // shows the one that fits the player's state
    void SwitchEnvironment(HomeScreenEnvironmentEnum type);

    void Describe(Fields& fields) override;

private:
    struct HomeScreenEnvironment {
        Template<MenuEnvironment> backPrefab, frontPrefab;
        void Describe(Fields& fields);
    };
    using Layers = std::array<Ref<MenuEnvironment>, 2>;

    void Leave();
    Layers Load(const HomeScreenEnvironment& environment);

    std::map<HomeScreenEnvironmentEnum, HomeScreenEnvironment> environmentProvider;
    Ref<SceneObject> backgroundEnvironmentRoot, frontEnvironmentRoot;
    std::map<HomeScreenEnvironmentEnum, Layers> loadedEnvironments;
    HomeScreenEnvironmentEnum currentlyLoadedType = HomeScreenEnvironmentEnum::eDefault;
};
