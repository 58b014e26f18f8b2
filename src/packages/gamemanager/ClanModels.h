#pragma once
// Clans, their members, and the requests to join them or to help in them, as the game server answers about them.
#include "Responses.h"

struct ClanDataModel {
    std::string id, name, description;
    std::string image;             // the id of its badge
    std::string language, locale;  // codes: that of its region is the locale
    std::string owner;             // the player who leads it
    int numMembers = 0, maxMembers = 0;
    int minimumLevel = 0;          // to join
    bool requireApproval = false;  // players ask to join, and the leader decides
    int score = 0;
    int weeklyHelps = 0;                            // lives that its members have given this week
    bool flagged = false;                           // by moderation: the name must not be shown
    bool playerBanned = false;                      // this player may not join it
    std::optional<std::uint64_t> playerBanEndTime;  // in seconds since 1970; none: for good

    std::optional<DateTime> PlayerBanEndTime() const {
        return playerBanEndTime ? std::optional(DateTime::FromEpochSeconds(std::int64_t(*playerBanEndTime)))
                                : std::nullopt;
    }
    bool operator==(const ClanDataModel&) const = default;
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("id", id);
        fields("name", name);
        fields("description", description);
        fields("image", image);
        fields("language", language);
        fields("locale", locale);
        fields("owner", owner);
        fields("numMembers", numMembers);
        fields("maxMembers", maxMembers);
        fields("minimumLevel", minimumLevel);
        fields("requireApproval", requireApproval);
        fields("score", score);
        fields("weeklyHelps", weeklyHelps);
        fields("flagged", flagged);
        fields("playerBanned", playerBanned);
        fields("playerBanEndTime", playerBanEndTime);
    }
};

// What a leader decides about his clan: the body that founds or changes one.
struct ClanPostModel {
    std::string name, description, language, locale, image;
    bool requireApproval = false;
    int minimumLevel = 0;

    static ClanPostModel Of(const ClanDataModel& clan) {
        return {clan.name,  clan.description,     clan.language,    clan.locale,
                clan.image, clan.requireApproval, clan.minimumLevel};
    }
    bool operator==(const ClanPostModel&) const = default;
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("name", name);
        fields("description", description);
        fields("language", language);
        fields("locale", locale);
        fields("image", image);
        fields("requireApproval", requireApproval);
        fields("minimumLevel", minimumLevel);
    }
};

struct ClanPlayerProfileModel {
    Json data;             // as that player's game wrote it: it may be anything
    bool flagged = false;  // by moderation

    void Describe(Fields& fields) {
        fields("data", data);
        fields("flagged", flagged);
    }
};

// One player's membership.
struct ClanAssignmentDataModel {
    std::string id, clan, player;
    bool isOwner = false, isFirstClan = false;
    std::int64_t joinedAt = 0;  // in seconds since 1970
    int weeklyHelps = 0;        // lives that he has given this week
    std::optional<ClanPlayerProfileModel> playerProfile;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("id", id);
        fields("clan", clan);
        fields("player", player);
        fields("isOwner", isOwner);
        fields("isFirstClan", isFirstClan);
        fields("joinedAt", joinedAt);
        fields("weeklyHelps", weeklyHelps);
        fields("playerProfile", playerProfile);
    }
};

// A player asks to join.
struct ClanRequestDataModel {
    std::string id, clan, requester;

    bool operator==(const ClanRequestDataModel&) const = default;
    void Describe(Fields& fields) {
        fields("id", id);
        fields("clan", clan);
        fields("requester", requester);
    }
};

// A member asks the others for lives.
struct ClanGiftRequestModel {
    struct Attributes {
        std::string clanId, playerId;
        int contributorCount = 0;
        std::vector<std::string> contributors;  // who has helped already
        std::uint64_t createdAt = 0;            // in milliseconds since 1970

        void Describe(Fields& fields) {
            fields.Hyphenated();
            fields("clanId", clanId);
            fields("playerId", playerId);
            fields("contributorCount", contributorCount);
            fields("contributors", contributors);
            fields("createdAt", createdAt);
        }
    };
    std::string id;
    Attributes attributes;

    void Describe(Fields& fields) {
        fields("id", id).Required();
        fields("attributes", attributes);
    }
};
