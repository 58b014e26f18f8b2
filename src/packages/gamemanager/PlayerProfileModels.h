#pragma once
#include "Responses.h"
#include "packages/Datastores/DataStoreManager.h"

#include <charconv>

struct PlayerNameChangedModel {
    std::string id, updatedAt;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("id", id);
        fields("updatedAt", updatedAt);
    }
};

struct ClanNameChangedModel {
    std::string clanId, id, updatedAt;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("clanId", clanId);
        fields("id", id);
        fields("updatedAt", updatedAt);
    }
};

struct BanModel {
    std::string expireAt, id, updatedAt;

    // None: it is permanent.  So is one whose end can't be read, so that no ban is lifted by it.
    std::optional<DateTime> End() const {
        std::uint64_t seconds = 0;
        const char* last = expireAt.data() + expireAt.size();
        const auto read = std::from_chars(expireAt.data(), last, seconds);
        if (read.ec != std::errc() || read.ptr != last) return {};
        return DateTime::FromEpochSeconds(seconds);
    }
    bool IsInForce(DateTime now) const { return now < End().value_or(DateTime::latest); }

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("expireAt", expireAt);
        fields("id", id);
        fields("updatedAt", updatedAt);
    }
};

// A player's public profile, with what the server's moderators have added.  Without an error, a StatusCode of 0 or
// noneOnServer means that it is the device's copy, which knows no bans.
struct GetPlayerProfileResponse : BaseResponse, IRemoteState {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-profiles.profile.v3+json";
    static constexpr int noneOnServer = 404;
    Json data;
    std::uint64_t updated_at = 0;  // seconds since 1970
    std::optional<BanModel> chatBan, customNameBan, reportBan;
    std::optional<ClanNameChangedModel> clanNameChanged;
    std::optional<PlayerNameChangedModel> playerNameChanged;
    bool flagged = false;
    std::string clanId, clanName;

    bool WasNon404Error() const override { return WasError && StatusCode != noneOnServer; }
    bool IsNullData() const override { return data.is_null(); }
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("chatBan", chatBan);
        fields("clanNameChanged", clanNameChanged);
        fields("customNameBan", customNameBan);
        fields("data", data);
        fields("flagged", flagged);
        fields("playerNameChanged", playerNameChanged);
        fields("reportBan", reportBan);
        fields("updated_at", updated_at).AsWritten();
        fields("clanId", clanId);
        fields("clanName", clanName);
    }
};

struct PutPlayerProfileResponse : BaseResponse {
    std::uint64_t updatedAt = 0;

    void Describe(Fields& fields) { fields("updated-at", updatedAt); }
};

struct PlayerProfileData {
    bool SavedWhileOffline = false;  // the server has not taken it
    Json Data;                       // the profile as JSON text; after a relink, the object itself
    std::uint64_t UpdatedAt = 0;
    bool DeleteRequested = false;  // and the server has not been told

    void Describe(Fields& fields) {
        fields("SavedWhileOffline", SavedWhileOffline);
        fields("Data", Data);
        fields("UpdatedAt", UpdatedAt);
        fields("DeleteRequested", DeleteRequested);
    }
};

struct PlayerProfileDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.GameManager.PlayerProfile.PlayerProfileDataStore";
    std::optional<PlayerProfileData> PlayerProfile;

    void Describe(Fields& fields) override { fields("PlayerProfile", PlayerProfile); }
};
