/*
 * Holds the remote settings of the mini-games: a switch, an optional text for the home screen's
 * play button and the list of games.
 */
#pragma once
#include "game/records/MiniGameData.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct MiniGamesSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.mini-games-settings-model.v2";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    bool IsActive = false;
    std::string HomeScreenPlayButtonLoc;  // text key; empty: the usual one
    std::vector<MiniGameData> MiniGames;

    std::vector<std::string> Check() const override {
        std::vector<std::string> complaints;
        // A mini-game without rewards is only reported here and stays in MiniGames. Two such games
        // give two complaints, in the order of the list.
        for (const MiniGameData& miniGame : MiniGames)
            if (miniGame.Rewards.empty())
                complaints.push_back(fmt::format("mini-game \"{}\" has no rewards", miniGame.LevelId));
        return complaints;
    }
    void Describe(Fields& fields) override {
        fields("IsActive", IsActive);
        fields("HomeScreenPlayButtonLoc", HomeScreenPlayButtonLoc);
        fields("MiniGames", MiniGames);
    }
};
