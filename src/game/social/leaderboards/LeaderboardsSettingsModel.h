/*
 * Holds three refresh intervals, 60 seconds each by default; PlayerLeaderboardService reads the
 * one for players at the end of an update to set the earliest time of the next.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The least seconds between two refreshes.
struct LeaderboardsSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.leaderboards-settings-model.v1";
    int playerLeaderboardRefreshTime = 60, clanLeaderboardRefreshTime = 60, eventLeaderboardRefreshTime = 60;

    void Describe(Fields& fields) override {
        fields("playerLeaderboardRefreshTime", playerLeaderboardRefreshTime);
        fields("clanLeaderboardRefreshTime", clanLeaderboardRefreshTime);
        fields("eventLeaderboardRefreshTime", eventLeaderboardRefreshTime);
    }
};
