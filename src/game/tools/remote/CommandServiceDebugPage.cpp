#include "game/debug/cheats/TestUtils.h"
#include "packages/CommandService/WebsocketCommandService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The channel over which the game server drives this game, and its commands, each to be tried without a configuration.
class CommandServiceDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto service = ServiceManager::Get<WebsocketCommandService>();
        if (!service) return void(AddLabel("There is no command service."));
        AddLiveLabel([=] { return service->IsInitialised() ? "Connected" : "Disconnected"; });
        AddButton("Connect", [=] { (void)service->Init(); });
        AddButton("Stop listening", [=] { (void)service->StopListening(); });
        AddHeading("Commands");
        for (auto& [key, command] : service->GetRegisteredCommands())
            AddButton(key, [=] { service->TryExecuteCommand({.Name = key}); });
        AddHeading("Not for the server");
        AddButton("DeleteSave", [] { TestUtils::ResetSaveData(AfterWipe::Quit); })->MarkDangerous();
    }
};
DEBUG_PAGE(CommandServiceDebugPage);
