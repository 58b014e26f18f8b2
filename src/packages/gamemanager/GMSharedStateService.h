/*
 * Typed access to shared states, with the records that their answers are read into. A call turns
 * the game's data into JSON, has a route built that no longer depends on T, and passes it to
 * Perform, which names the response type for ServiceBase. Each record lists its members in
 * Describe, and nested records are read through their own, down to the game's data in
 * sharedStateData. An empty optional means that no call was made, which differs from an answer
 * that carries an error.
 */
#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"
#include "packages/serialisation/Serialisation.h"

struct SharedStateResponseMetaData {
    DateTime createdAt, updatedAt;

    void Describe(Fields& fields) {
        fields("createdAt", createdAt);
        fields("updatedAt", updatedAt);
    }
};

struct SharedStateResponsePlayerLinkMetaData : SharedStateResponseMetaData {
    std::string playerId, playerExternalID;

    // Hides the base's Describe instead of extending it, so the base's must be called here;
    // otherwise createdAt and updatedAt would be left out for player links.
    void Describe(Fields& fields) {
        fields("playerId", playerId);
        fields("playerExternalID", playerExternalID);
        SharedStateResponseMetaData::Describe(fields);
    }
};

struct SharedStateResponsePlayerLinkData {
    std::string type, id;
    SharedStateResponsePlayerLinkMetaData meta;

    void Describe(Fields& fields) {
        fields("type", type);
        fields("id", id);
        fields("meta", meta);
    }
};

struct SharedStateResponsePlayerLink {
    SharedStateResponsePlayerLinkData data;

    void Describe(Fields& fields) { fields("data", data); }
};

struct SharedStateResponseRelationships {
    std::vector<SharedStateResponsePlayerLink> playerLinks;

    // Collects the playerId from the meta of each link, not the link's own id.
    std::vector<std::string> GetPlayerIds() const;
    void Describe(Fields& fields) { fields("playerLinks", playerLinks); }
};

template<class T> struct SharedStateResponseAttributes {
    std::string externalId;
    // The braces value-initialise it, so a plain number or flag starts as zero or false when the
    // answer holds no data.
    T sharedStateData{};

    void Describe(Fields& fields) {
        fields("externalId", externalId);
        fields("sharedStateData", sharedStateData);
    }
};

template<class T> struct SharedStateResponseData {
    SharedStateResponseAttributes<T> attributes;
    // The id that UpdateSharedState and DeleteSharedState take as stateId.
    std::string id;
    SharedStateResponseMetaData meta;
    SharedStateResponseRelationships relationships;

    void Describe(Fields& fields) {
        fields("attributes", attributes);
        fields("id", id);
        fields("meta", meta);
        fields("relationships", relationships);
    }
};

template<class T> struct SharedStateResponse : BaseResponse {
    SharedStateResponseData<T> data;

    // Lists the body's data alone; the status and error members come from BaseResponse.
    void Describe(Fields& fields) { fields("data", data); }
};

struct SharedStateListResponseMetadata {
    // Stays 0 when the answer does not give it, so 0 alone does not prove that a channel is empty.
    int totalItems = 0;

    void Describe(Fields& fields) { fields("totalItems", totalItems); }
};

template<class T> struct SharedStateListResponse : BaseResponse {
    std::vector<SharedStateResponseData<T>> data;
    std::string type;
    std::map<std::string, std::string> links;
    SharedStateListResponseMetadata meta;

    void Describe(Fields& fields) {
        fields("data", data);
        fields("type", type);
        fields("links", links);
        fields("meta", meta);
    }
};

// The game server's small documents that several players share, in named channels.  T is a record with a Describe, or
// Json.  Offline, every operation gives nothing and makes no call.
class GMSharedStateService {
public:
    GMSharedStateService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    template<class T> Task<std::optional<SharedStateResponse<T>>>
    CreateSharedState(const std::string& channel, const std::vector<std::string>& playerIds, const T& data) {
        // Written in storedStyle, as in UpdateSharedState. The two must agree, or a state would
        // change its form with its first update.
        return Perform<SharedStateResponse<T>>(CreateRoute(channel, playerIds, ToJson(data, storedStyle)));
    }
    template<class T> Task<std::optional<SharedStateListResponse<T>>>
    GetSharedStateList(const std::string& channel, int pageOffset, int pageLimit) {
        // Gives one page; a caller who wants more asks again with a higher pageOffset.
        return Perform<SharedStateListResponse<T>>(ListRoute(channel, pageOffset, pageLimit));
    }
    template<class T>
    Task<std::optional<SharedStateResponse<T>>> UpdateSharedState(const std::string& stateId, const T& data) {
        return Perform<SharedStateResponse<T>>(UpdateRoute(stateId, ToJson(data, storedStyle)));
    }
    Task<std::optional<SimpleResponse>> DeleteSharedState(const std::string& stateId);

private:
    // The response type can't be deduced from the route, so callers must name it.
    template<class Response> Task<std::optional<Response>> Perform(RouteDefinition route) {
        return serviceBase->PerformIfOnline<Response>(onlineAuthenticator, std::move(route));
    }
    RouteDefinition CreateRoute(const std::string& channel, const std::vector<std::string>& playerIds, Json data) const;
    RouteDefinition ListRoute(const std::string& channel, int pageOffset, int pageLimit) const;
    RouteDefinition UpdateRoute(const std::string& stateId, Json data) const;
    // Creating and listing use this address itself; updating and deleting append the encoded state
    // id.
    std::string StatesUrl() const { return serviceBase->HttpDomain() + "/multiplayer/shared-states/states"; }

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
