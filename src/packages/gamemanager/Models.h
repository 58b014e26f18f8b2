/*
 * Describes the JSON documents for logging in, for a session, a player and a device, and for
 * associating one player with another. Each model names its members in Describe, which also holds
 * their rules, such as which ones must be present. The models built on BaseResponse carry the
 * outcome of their call as well; the others are plain documents. Href members are left out of
 * Describe, so reading a body does not fill them.
 */
#pragma once
#include "Responses.h"

// What travels to and from the game server when a player logs in.
struct LoginRequestModel {
    static constexpr auto ContentType = "application/vnd.vantrel.players.login.v1+json";
    std::string gameCode, version, platform;
    std::string deviceId, deviceSecret;  // of an earlier login
    std::string deviceToken;             // for push notifications
    std::string utcOffset;
    DateTime sessionExpires;

    void Describe(Fields& fields) {
        // The names that follow travel hyphenated, gameCode as "game-code" for instance.
        fields.Hyphenated();
        fields("gameCode", gameCode);
        fields("version", version);
        fields("platform", platform);
        // A device without an earlier login has neither an id nor a secret, and the request then
        // leaves both out instead of sending empty texts.
        fields("deviceId", deviceId).OmitEmpty();
        fields("deviceSecret", deviceSecret).OmitEmpty().Secret();
        fields("deviceToken", deviceToken).Secret();
        fields("utcOffset", utcOffset);
        fields("sessionExpires", sessionExpires);
    }
};

struct SessionModel {
    static constexpr auto ContentType = "application/vnd.vantrel.players.session.v1+json";
    std::string Href;  // the answer's link to itself
    std::string sessionToken, sessionSecret, sessionId;
    DateTime sessionExpires;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        // Token, secret and id are of use only together, so an answer that lacks one is refused as
        // a whole. The expiry may be missing.
        fields("sessionToken", sessionToken).Required().Secret();
        fields("sessionSecret", sessionSecret).Required().Secret();
        fields("sessionId", sessionId).Required();
        fields("sessionExpires", sessionExpires);
    }
};

// The answer repeats what the request said and adds the player's id and a session, so no separate
// call for a session has to follow. Those added members are required, the repeated ones are not.
struct LoginResponseModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.players.login.v1+json";
    std::string Href;
    std::string gameCode, version, platform, deviceId, deviceSecret, deviceToken, utcOffset;
    std::string playerId, sessionId, sessionSecret, sessionToken;
    DateTime sessionExpires;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("gameCode", gameCode);
        fields("version", version);
        fields("platform", platform);
        fields("deviceId", deviceId);
        fields("deviceSecret", deviceSecret).Secret();
        fields("deviceToken", deviceToken).Secret();
        fields("utcOffset", utcOffset);
        fields("playerId", playerId).Required();
        fields("sessionId", sessionId).Required();
        fields("sessionSecret", sessionSecret).Required().Secret();
        fields("sessionToken", sessionToken).Required().Secret();
        fields("sessionExpires", sessionExpires);
    }
};

struct PlayerModel {
    static constexpr auto ContentType = "application/vnd.vantrel.players.player.v2+json";
    std::string Href;
    std::string playerId, gameCode;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("playerId", playerId).Required();
        fields("gameCode", gameCode);
    }
};

struct DevicesModel {
    std::string token, deviceSecret, utcOffset;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("token", token).Secret();
        fields("deviceSecret", deviceSecret).Secret();
        fields("utcOffset", utcOffset);
    }
};

struct DevicesResponse : BaseResponse {
    static constexpr auto ContentType = "application/vnd.vantrel.devices.device.v2+json";
    std::string platform, utcOffset, token;

    // Nothing is required here, so an answer that leaves members out can still be read, and they
    // stay empty.
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("platform", platform);
        fields("utcOffset", utcOffset);
        fields("token", token).Secret();
    }
};

struct PlayerAssociationRequestModel {
    static constexpr auto ContentType = "application/vnd.vantrel.players.player-association.v1+json";
    std::string associatedPlayerId;

    // Without Hyphenated the name goes out just as it is spelled here, unlike those of the other
    // models.
    void Describe(Fields& fields) { fields("associatedPlayerId", associatedPlayerId); }
};
