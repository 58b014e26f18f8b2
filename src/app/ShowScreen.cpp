#include "ShowScreen.h"

#include "SampleServices.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/framework/popups/PopupManager.h"
#include "packages/BuildManager/Settings.h"
#include "packages/DebugMenuSystem/DebugMenu.h"

std::vector<std::string> Screens(Engine& engine) {
    auto paths = engine.resources.List("Prefabs", ".xml");
    for (std::string& scene : engine.resources.List("Assets/Scenes", ".xml")) paths.push_back(std::move(scene));
    return paths;
}

static Ref<SceneObject> ShowDebugMenu(Engine& engine, const std::string& pageName) {
    SceneObject::Create("services").Add<SampleServices>();
    auto menu = LoadScreen<DebugMenu>(DebugMenu::prefab);
    menu->Init(ReadSettings<DebugMenuSettings>(engine.resources, "DebugMenuSettings"));
    auto shown = menu->Object().Find(pageName);
    if (!shown) throw std::invalid_argument("data/DebugMenuSettings.json does not list " + pageName);
    if (auto page = shown->Get<DebugMenuPage>()) menu->OpenPage(page->GetID());
    return &menu->Object();
}

Ref<SceneObject> ShowScreen(Engine& engine, const std::string& name) {
    auto paths = Screens(engine);
    auto found = std::ranges::find_if(paths, [&](auto& path) { return path.ends_with("/" + name); });
    if (found == paths.end()) throw std::invalid_argument("there is no screen " + name);
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
    if (found->contains("/Debug/Pages/") || *found == DebugMenu::prefab) return ShowDebugMenu(engine, name);
    bool isPopup = found->contains("/Popups/") || found->ends_with("Popup");
    if (isPopup || found->contains("/Effects/")) LoadObject("Prefabs/Scenes/Home");
    if (!isPopup) return LoadObject(*found);
    LoadObject("Prefabs/Scenes/Popups");
    Ref<SceneObject> object = LoadObject(*found);
    if (auto popup = object->Get<AbstractPopupController>()) {
        CurrentScene().PopupManager->LaunchPopup(popup);
        popup->InitWithSpoofData();
    }
    return object;
}
