/*
 * Sorts each answer into its record by media type. Login, session and player become typed models,
 * and the other known types stay raw Json. Content types that are not known here are dropped.
 */
#include "DataStore.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

template<class Model> static void Keep(std::optional<Model>& record, const Json& body) {
    record.reset();  // an unreadable answer is none
    try {
        Model model = Deserialize<Model>(body);
        // The model's own address comes from a second reading of the same body, its "self" link.
        model.Href = Deserialize<ResponseLinks>(body).Find("self");
        // Reached only if both readings succeeded, so no half-filled record is stored.
        record = std::move(model);
    } catch (const DataError& error) {
        debug.Error("Data validation failed!Malformed data! Error: '{}'", error.what());
    }
}

void DataStore::HandleResponse(const std::string& contentType, Json body) {
    static const std::map<std::string_view, Json DataStore::*> others = {
        {"application/vnd.vantrel.inventory.v1+json", &DataStore::Inventory},
        {"application/vnd.vantrel.inventory.version.v1+json", &DataStore::InventoryVersion},
        {"application/vnd.vantrel.inventory.definitions.v1+json", &DataStore::InventoryDefinition},
        {"application/vnd.vantrel.player-scores.regional-clan-leaderboard.v2+json",
         &DataStore::ClansFlushingLeaderboard},
    };
    // A missing body, or one that is no object, leaves the earlier record in place, unlike an
    // unreadable object.
    if (!body.is_object()) return;
    if (contentType == LoginResponseModel::AcceptHeader)
        Keep(Login, body);
    else if (contentType == SessionModel::ContentType)
        Keep(Session, body);
    else if (contentType == PlayerModel::ContentType)
        Keep(Player, body);
    else if (auto found = others.find(contentType); found != others.end())
        this->*found->second = std::move(body);
}
