#pragma once
#include "engine/Engine.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct EmojiSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.emoji-settings-model.v1";
    std::vector<std::string> blockedEmojis;  // in lower case, by their characters: "1f595", "1f469-200d-1f373"

    bool IsEmojiAllowed(const std::string& name) const { return std::ranges::count(blockedEmojis, ToLower(name)) == 0; }
    void Describe(Fields& fields) override { fields("blockedEmojis", blockedEmojis); }
};

// Keeps the blocked ones out of all texts.
struct EmojiFilter {
    void OnRemoteSettingsUpdated(const EmojiSettingsModel& model) {
        Engine::Current().texts.SetEmojiFilter([model](const std::string& name) { return model.IsEmojiAllowed(name); });
    }
};
