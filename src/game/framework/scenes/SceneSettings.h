#pragma once
#include "base/Base.h"

// The scenes that code asks for by their role, as paths: "Assets/Scenes/MainMenuScene.kavon".
struct SceneSettings {
    std::string launcherScene, mainMenuScene, matchGameScene, gdprGameScene, forceUpdateScene, inbetweenScenesScene;

    void Describe(Fields& fields) {
        fields("launcherScene", launcherScene);
        fields("mainMenuScene", mainMenuScene);
        fields("matchGameScene", matchGameScene);
        fields("gdprGameScene", gdprGameScene);
        fields("forceUpdateScene", forceUpdateScene);
        fields("inbetweenScenesScene", inbetweenScenesScene);
    }
};
