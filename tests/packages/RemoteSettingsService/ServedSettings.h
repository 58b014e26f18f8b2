#pragma once
#include "packages/RemoteSettingsService/IRemoteContentProvider.h"

// A catalogue that holds the blocks which a test gives it, by key and in order.
struct ServedSettings : IRemoteContentProvider {
    std::optional<std::vector<std::pair<std::string, Json>>> blocks;  // none: not from the server

    void UpdateData() override {}
    bool IsRemote() const override { return blocks.has_value(); }
    std::vector<SettingsBlock>
    BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const override {
        std::vector<SettingsBlock> list;
        for (const auto& [key, payload] : *blocks)
            if (auto block = store.ReadRemoteBlock(key, payload)) list.push_back(*block);
        return list;
    }
};
