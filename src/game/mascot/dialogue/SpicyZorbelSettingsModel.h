#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct SpicyZorbelSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.spicy-zorbel-settings-model.v1";
    bool UseSpicyZorbel = false;                          // the mascot's sharper variant, in levels
    std::map<std::string, bool> DialogueActivityChanges;  // switches single dialogues on or off, by id

    void Describe(Fields& fields) override {
        fields("UseSpicyZorbel", UseSpicyZorbel);
        fields("DialogueActivityChanges", DialogueActivityChanges);
    }
};
