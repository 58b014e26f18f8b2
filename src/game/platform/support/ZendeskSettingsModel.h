#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The form by which a player asks for the deletion of the account.  No feature reads it: the game deletes it itself.
struct ZendeskSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.zendesk-settings-model.v1";
    std::string deleteAccountRequestURL;  // it has a query already
    std::string playerIdQueryId;          // the name of the parameter that carries the player's id

    void Describe(Fields& fields) override {
        fields("deleteAccountRequestURL", deleteAccountRequestURL);
        fields("playerIdQueryId", playerIdQueryId);
    }
};
