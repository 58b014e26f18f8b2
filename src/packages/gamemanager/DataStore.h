#pragma once
#include "Models.h"

// The latest answers of the game server, by their media types.  Empty until the first one came.
struct DataStore {
    bool OfflineMode = false;
    std::string PlayerID;  // with which the clients work
    // Grows when the player is forgotten or switched.  Answers to calls from before that are not kept.
    int playerGeneration = 0;
    std::optional<SessionModel> Session;
    std::optional<LoginResponseModel> Login;
    std::optional<PlayerModel> Player;

    // Their clients know what is in them.
    Json Inventory, InventoryVersion, InventoryDefinition, ClansFlushingLeaderboard;

    void HandleResponse(const std::string& contentType, Json body);  // null: no body
};
