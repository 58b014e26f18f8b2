#pragma once
#include "engine/Engine.h"

class AbstractPopupController;

// The paths of all screens below data/.  Fragments are left out: they are read with the screens that include them.
std::vector<std::string> AllScreens(const Resources& resources);
std::vector<std::string> AllPopups(const Resources& resources);  // those whose root is a popup

// Launches the popup with its sample data.  The scene must have a popup manager.
Ref<AbstractPopupController> OpenSamplePopup(const std::string& path);

// One screen or popup by the name of its file, with sample data, or a debug page by its class or id.  Throws when there
// is none.
Ref<SceneObject> ShowScreen(Engine& engine, const std::string& name);
