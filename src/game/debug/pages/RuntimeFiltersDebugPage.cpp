#include "engine/Screen.h"
#include "game/debug/overlays/RuntimeFiltersController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Opens the panel of the colour filters, which lies over the running game, and takes it away.
class RuntimeFiltersDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        if (controller)
            AddButton("Disable the filters", [this] {
                controller->Destroy();
                Refresh();
            });
        else
            AddButton("Activate the filters", [this] {
                controller = LoadObject(RuntimeFiltersController::path);
                CloseDebugMenu();
            });
    }
    Ref<SceneObject> controller;  // outlives scenes and openings of this page
};
DEBUG_PAGE(RuntimeFiltersDebugPage);
