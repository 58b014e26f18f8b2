#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// No routine of the page, which closes with the menu.  It waits in real time, since the game's may be stopped.
static Task<> TakeSuperScreenshot(int scale) {
    ServiceManager::Get<DebugMenuService>()->OnHideDebug();
    co_await RealSeconds(1);
    co_await EndOfFrame();
    std::string file = DebugFolders::Current().NewFileBesidePlayer("Screenshot", ".png");
    auto picture = Engine::Current().Screenshot(scale);
    if (picture && co_await RunOnWorker([=] { return SavePicture(*picture, file); }))
        Log(LogLevel::Info, fmt::format("Saved {}X screen to {}", scale, file));
    else
        Log(LogLevel::Error, fmt::format("Could not save {}X screen to {}", scale, file));
}

// Takes screenshots at a multiple of the screen's resolution.
class MiscPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLabel(fmt::format("The menu hides, and a second later the picture is saved in {}",
                             DebugFolders::Current().player.parent_path().string()));
        BeginRow();
        for (int scale : {1, 2, 4}) AddButton(fmt::format("{}X", scale), [scale] { (void)TakeSuperScreenshot(scale); });
    }
};
DEBUG_PAGE(MiscPage);
