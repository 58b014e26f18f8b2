#pragma once
#include "engine/Engine.h"

std::vector<std::string> Screens(Engine& engine);  // the paths of all that ship

// One screen, popup or page for testers by the name of its file, with sample data.  Throws where there is none.
Ref<SceneObject> ShowScreen(Engine& engine, const std::string& name);
