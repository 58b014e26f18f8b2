#include "DataStore.h"

#include "packages/CommunicationServices/Http/HttpDate.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

template<class Model> static void Keep(std::optional<Model>& record, const Json& body) {
    record.reset();  // an unreadable answer is none
    try {
        Model model = Deserialize<Model>(body);
        model.Href = Deserialize<ResponseLinks>(body).Find("self");
        record = std::move(model);
    } catch (const DataError& error) {
        debug.Error("Data validation failed!Malformed data! Error: '{}'", error.what());
    }
}

static std::string WithoutQuotes(const std::string& tag) {  // a weak or bare one is kept as it is
    bool isQuoted = tag.size() > 1 && tag.front() == '"' && tag.back() == '"';
    return isQuoted ? tag.substr(1, tag.size() - 2) : tag;
}

static std::string TextMember(const Json& object, const char* name) {  // empty when it is missing, or no text
    auto found = object.find(name);
    return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}

void DataStore::HandleResponse(const std::string& contentType, Json body, const HttpHeaders& headers) {
    static const std::map<std::string_view, Json DataStore::*> others = {
        {"application/vnd.vantrel.inventory.v1+json", &DataStore::Inventory},
        {"application/vnd.vantrel.inventory.version.v1+json", &DataStore::InventoryVersion},
        {"application/vnd.vantrel.inventory.definitions.v1+json", &DataStore::InventoryDefinition},
        {"application/vnd.vantrel.player-summary.consent-list.v2+json", &DataStore::ConsentList},
        {"application/vnd.vantrel.player-state.state.v1+json", &DataStore::PlayerState},
        {"application/vnd.vantrel.player-scores.regional-clan-leaderboard.v2+json",
         &DataStore::ClansFlushingLeaderboard},
    };
    auto header = [&](const char* name) {
        auto found = headers.find(name);
        return found == headers.end() ? std::string() : found->second;
    };
    if (contentType == "application/vnd.vantrel.player-state.state.v1+json") {
        std::string modified = body.is_object() ? TextMember(body, "last_modified") : header("Last-Modified");
        if (modified.empty()) modified = header("LastModified");
        if (auto time = ParseHttpDate(modified)) PlayerStateUpdatedAt = time->ToEpochSeconds();
        if (std::string tag = header("ETag"); !tag.empty()) PlayerStateEtag = WithoutQuotes(tag);
    }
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
