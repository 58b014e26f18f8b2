/*
 * Holds the switch for the mini games, the text of their button and their list; by default they
 * are inactive and the list is empty.
 */
#pragma once
#include "game/records/MiniGameData.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct MiniGamesSettingsModel : GameSettingsDataModel {
    // Must differ from the key of every other registered model, or AddSettingsModel throws.
    static constexpr auto key = "qj.mini-games-settings-model.v2";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    bool IsActive = false;
    std::string HomeScreenPlayButtonLoc;  // text key; empty: the usual one
    std::vector<MiniGameData> MiniGames;

    void Describe(Fields& fields) override {
        fields("IsActive", IsActive);
        fields("HomeScreenPlayButtonLoc", HomeScreenPlayButtonLoc);
        fields("MiniGames", MiniGames);
    }
};
