/*
 * Finds screens, popups and debug pages by name and shows them with sample data. The root tag of a
 * screen's XML decides its kind: fragments are left out, and a tag that names a registered popup
 * class makes it a popup. ShowScreen first loads the scenes that the screen needs, then loads it
 * directly or goes through OpenSamplePopup. That one copies the player's models beforehand and
 * leaves the copy with a component on the popup, which restores it.
 */
#include "ShowScreen.h"

#include "engine/Screen.h"
#include "game/content/gates/QJContentGateUI.h"
#include "game/debug/popupviewer/DebugPopupViewerUI.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/save/Player.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/iap/TestStore.h"

#include <pugixml.hpp>

// A missing file is read as empty text, which pugixml fails to parse, so its tag is empty too.
static std::string RootTagOf(const Resources& resources, const std::string& path) {  // empty for a broken file
    pugi::xml_document document;
    bool isXml = document.load_string(resources.ReadText(path, ".xml").value_or("").c_str());
    return isXml ? document.document_element().name() : "";
}

std::vector<std::string> AllScreens(const Resources& resources) {
    auto paths = resources.List("", ".xml");
    // A broken file stays in the list, since its empty tag is not "Fragment".
    std::erase_if(paths, [&](const std::string& path) { return RootTagOf(resources, path) == "Fragment"; });
    return paths;
}

static bool IsPopup(const Resources& resources, const std::string& path) {
    std::string tag = RootTagOf(resources, path);
    // Only the class counts, without its namespaces. A name without a dot is compared whole,
    // because npos + 1 is 0.
    return std::ranges::any_of(Types::All().Under<AbstractPopupController>(),
                               [&](const std::string& type) { return type.substr(type.rfind('.') + 1) == tag; });
}

std::vector<std::string> AllPopups(const Resources& resources) {
    auto paths = resources.List("Prefabs/UI", ".xml");
    std::erase_if(paths, [&](const std::string& path) { return !IsPopup(resources, path); });
    return paths;
}

// Gives what it was before.
static std::function<bool()> SetStoreReachable(std::function<bool()> isReachable) {
    const Ref<IAPManager> purchases = Project().IAPManager;
    auto store = purchases ? Ref(&purchases->GetGameIapService().Store()).As<TestStore>() : nullptr;
    return store ? std::exchange(store->isReachable, std::move(isReachable)) : nullptr;
}

namespace {
// Puts the save back as it was before the sample, which may make up an event's progress or mark things as seen.
class SaveBeforeSample : public Component {
public:
    std::optional<ModelSet> before;
    std::function<bool()> isStoreReachable;
    void Created() override { player->Models.OnNewDataModelsSet.Add(this, &SaveBeforeSample::OnOtherSaveSet); }
    void Destroyed() override { PutBack(); }
    void PutBack() {
        if (isStoreReachable) SetStoreReachable(std::exchange(isStoreReachable, nullptr));
        // Emptying the field first makes a second call harmless: OpenSamplePopup may put the save
        // back, and Destroyed calls this again later. The local copy also survives OnOtherSaveSet,
        // which resets the field when new models are set.
        const std::optional<ModelSet> kept = std::exchange(before, std::nullopt);
        if (!kept || !player) return;
        player->Models.SetDataModels(*kept);
        player->Models.FinishSettingNewDataModels();
        player->RequestWriteProgressSaveDataToExternal("Sample");  // to the server, too, which may have the sample's
    }

private:
    void OnOtherSaveSet() { before.reset(); }  // from another device, say: it must not be lost
    Ref<Player> player = Project().Player;
};
}

Ref<AbstractPopupController> OpenSamplePopup(const std::string& path) {
    // Earlier samples are undone before the copy is made; otherwise it would contain their changes
    // and they would end up in the player's save.
    for (auto& last : Engine::Current().Root().GetAll<SaveBeforeSample>(/*inactiveToo=*/true)) last->PutBack();
    ModelSet before = Project().Player->Models.Copy();
    auto isStoreReachable = SetStoreReachable([] { return true; });  // also without a network there is a shop to see
    auto popup = LoadObject(path)->Get<AbstractPopupController>();
    // As a component of the popup's own object it is destroyed with the popup, and that puts the
    // save back.
    auto& kept = popup->Object().Add<SaveBeforeSample>();
    kept.before = std::move(before);
    kept.isStoreReachable = std::move(isStoreReachable);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
    popup->InitWithSpoofData();
    return popup;
}

// Empty when the name is neither "DebugMenu" nor the class or id of a page.
static Ref<SceneObject> ShowDebugMenu(const std::string& name) {
    DebugMenu& menu = ServiceManager::Get<DebugMenuService>()->Menu();
    auto pages = menu.Pages();
    auto page = std::ranges::find_if(pages, [&](auto& each) { return each.page == name || each.id == name; });
    // "DebugMenu" alone opens the menu without choosing a page.
    if (page == pages.end() && name != "DebugMenu") return nullptr;
    menu.Show();
    if (page != pages.end()) menu.OpenPage(page->id);
    return &menu.Object();
}

Ref<SceneObject> ShowScreen(Engine& engine, const std::string& name) {
    auto paths = AllScreens(engine.resources);
    // The slash makes the whole file name count: "Home" finds "Prefabs/Scenes/Home" but not a
    // "BigHome". Of several matches the first is taken.
    auto found = std::ranges::find_if(paths, [&](auto& path) { return path.ends_with("/" + name); });
    // A screen wins over a debug page of the same name, except for "DebugMenu", which goes to the
    // menu even if a file is called that.
    if (found == paths.end() || name == "DebugMenu") {
        if (auto menu = ShowDebugMenu(name)) return menu;
        throw std::invalid_argument("there is no screen or debug page " + name);
    }
    bool isPopup = IsPopup(engine.resources, *found);
    bool showsPopups = isPopup || *found == DebugPopupViewerUI::prefab;
    // OpenSamplePopup uses the current scene's PopupManager, so the scenes have to be loaded
    // before it is called.
    if (showsPopups || found->contains("/Effects/") || found->contains("/Gating/")) LoadObject("Prefabs/Scenes/Home");
    if (showsPopups) LoadObject("Prefabs/Scenes/Popups");
    if (isPopup) return &OpenSamplePopup(*found)->Object();
    Ref<SceneObject> shown = LoadObject(*found);
    if (auto gate = shown->Get<QJContentGateUI>()) gate->PlaySample();
    shown->SetActive(true);  // a medallion hides where its feature has nothing to show
    return shown;
}
