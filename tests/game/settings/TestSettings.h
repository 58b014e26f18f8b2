#pragma once
#include "engine/Resources.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/SettingsModels.h"
#include "game/startup/Game.h"
#include "packages/RemoteSettingsService/ServedSettings.h"

// The shipped settings without a game, for the tests of logic that reads them.
struct TestSettings {
    // As if the server sent these blocks, by key, and no others.  They win over the shipped ones.
    void Serve(std::vector<std::pair<std::string, Json>> blocks) {
        for (auto& [key, block] : blocks) block["Priority"] = 100;
        served.blocks = std::move(blocks);
        service.RefreshSettingsFromContentEngine();
    }
    template<class Model> void Serve(std::string_view json) { Serve({{Model::key, ParseJson(json)}}); }

    static std::span<const SettingsModelType> Models() {
        Game::RegisterTypesOnce();
        return SettingsModels();
    }

    ServedSettings served;
    RemoteSettingsService service{&served, Models(), ShippedSettings(Resources("data"))};
    GlobalRemoteSettingsProvider provider{service};
};
