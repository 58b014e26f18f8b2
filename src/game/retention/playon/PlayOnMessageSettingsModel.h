#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "game/settings/targeting/ValidationCriteriaFactory.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// A last offer to play on, which speaks of what this player has at stake.
struct PlayOnMessageModel {
    std::string MessageType;  // "Default", "Win Streak", "Reward Track Event" or "Hot Streak Event"
    std::string AssetPackName, PrefabPath;
    std::string TitleLocalisationKey, MessageLocalisationKey, PlayOnButtonLocalisationKey;
    Json ValidationCriteria;  // rules in their JSON form; null: for every player

    void Describe(Fields& fields) {
        fields("MessageType", MessageType);
        fields("AssetPackName", AssetPackName);
        fields("PrefabPath", PrefabPath);
        fields("TitleLocalisationKey", TitleLocalisationKey);
        fields("MessageLocalisationKey", MessageLocalisationKey);
        fields("PlayOnButtonLocalisationKey", PlayOnButtonLocalisationKey);
        fields("ValidationCriteria", ValidationCriteria);
    }
};

struct PlayOnMessageSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.play-on-message-settings-model.v3";
    std::vector<PlayOnMessageModel> Messages;

    std::vector<std::string> Check() const override { return ComplaintsAboutJsonRulesOf(Messages); }
    void Describe(Fields& fields) override { fields("Messages", Messages); }
};
