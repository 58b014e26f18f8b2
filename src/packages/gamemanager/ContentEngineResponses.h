/*
 * Models what is offered to a player, from an index down to the single pieces.
 * ContentEngineResponse lists events and OTA configurations only as references, with their times
 * and links, and separate answers hold the content itself. An OTA answer is read in two steps:
 * first its fields, then ReadData for the part that depends on its type. Goals, rewards and tiers
 * each have a plain model, which the list answers hold as elements and the single answers inherit.
 */
#pragma once
// What the game server answers about the content that it offers a player: timed events, and over-the-air (OTA)
// configurations of the game.
#include "GmTypes.h"
#include "Responses.h"

// ---- The index ----

struct GameEventReferenceModel {
    // The times stay text as the server sent them; nothing here parses or compares them.
    std::string contentAnalyticsId, startAt, endAt;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct OTAReferenceModel {
    std::string startAt, endAt;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct LiveOpsModel {
    std::vector<GameEventReferenceModel> gameEvents;
    std::vector<OTAReferenceModel> ota;
    Json announcements, shops;  // not read further
    void Describe(Fields& fields);
};

struct ContentEngineResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.content.v3+json";
    LiveOpsModel liveOps;
    void Describe(Fields& fields);
};

// ---- An event ----

struct AssetsModel {  // a file to download
    std::string href, type, rel;
    // Compares all three texts, so the same address with another rel counts as a different asset.
    bool operator==(const AssetsModel&) const = default;
    void Describe(Fields& fields);
};

struct LocaleTextModel {
    std::string text, rel;
    bool operator==(const LocaleTextModel&) const = default;
    void Describe(Fields& fields);
};

// Which version of the content this player has, for analytics and experiments.
struct AnalyticsContentModel {
    std::string experimentId, packageId, segmentId, experimentLabel;
    void Describe(Fields& fields);
};

struct AnalyticsContentModelEvent : AnalyticsContentModel {
    // A number for events, but text in the OTA variant below; the two cannot be handled alike.
    int iteration = 0;
    std::string eventName, packageInstanceUuid;
    void Describe(Fields& fields);
};

struct AnalyticsContentModelOta : AnalyticsContentModel {
    std::string iteration, otaName;
    void Describe(Fields& fields);
};

struct EventContentResponse : BaseResponse {
    static constexpr auto AcceptHeaderEventAnalyticsContent =
        "application/vnd.vantrel.events.content-analytics-id.v2+json";
    struct Components {
        std::vector<Json> componentViews;
        // Lists of components by key. The elements stay raw Json, so their shape is not checked
        // when the answer is read.
        std::map<std::string, std::vector<Json>> components;
        void Describe(Fields& fields);
    };
    Components content;
    std::vector<AssetsModel> assets;
    std::vector<LocaleTextModel> localeText;
    AnalyticsContentModelEvent contentAnalyticsId;
    std::vector<GenericLink> links;
    Json customPayload;  // an object, or null
    void Describe(Fields& fields);
};

struct EventPlayerDataResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.instances.player-data.v2+json";
    std::string collectableItemId;
    std::vector<GenericLink> links;  // "league", "clan-leaderboard", "giveaway"
    void Describe(Fields& fields);
};

struct PutEventTerminatedRequest {
    static constexpr auto ContentType = "application/vnd.vantrel.event.completion.results.v1+json";
    std::string terminatedAt;
    // False unless set, so a request that is not filled in reports an event that ended without
    // being completed.
    bool hasCompletedEvent = false;
    void Describe(Fields& fields);
};

// ---- An OTA configuration ----

ENUM(ComparisonOperator, Any, EqualTo, NotEqualTo, GreaterThan, SmallerThan, GreaterThanOrEqualTo,
     SmallerThanOrEqualTo);

// Two to four numbers.  One that is not given ranks below every other: 1.2 is smaller than 1.2.0.
struct ComponentVersion {
    // -1 marks a component that is not given. It lies below 0, the smallest number that FromText
    // accepts, and this gives the ranking described above.
    std::array<int, 4> components{-1, -1, -1, -1};

    // Compares number by number from the left: 1.10 is greater than 1.9, because 10 is greater
    // than 9. Versions are equal only if all four places match, so 1.2 and 1.2.0, which are {1, 2,
    // -1, -1} and {1, 2, 0, -1}, differ in the third.
    auto operator<=>(const ComponentVersion&) const = default;
    std::string ToText() const;
    // Takes two to four parts separated by dots and refuses negative ones; a lone "1" is an error.
    static ComponentVersion FromText(const std::string& text);  // throws DataError
};

struct VersionCompareCondition {
    // Any is the default, together with no target version, so a fresh condition names no limit.
    ComparisonOperator comparisonOperator = ComparisonOperator::Any;
    std::optional<ComponentVersion> targetVersion;
    void Describe(Fields& fields);
};

struct SegmentationContentModel {  // whom a configuration is for; what is empty fits everybody
    // An optional, so that no condition at all can be told from a condition whose operator is Any.
    std::optional<VersionCompareCondition> clientVersion;
    std::vector<std::string> userIds;
    std::vector<VendorType> vendorIds;
    void Describe(Fields& fields);
};

struct JsonPayloadContentModel {  // a settings block
    Json payload;
    // Not to be confused with OTAContentResponse::type, which says whether the data is a settings
    // block or an archive.
    std::string type;  // its key
    SegmentationContentModel segmentationConditions;
    void Describe(Fields& fields);
};

struct ZipPayloadContentModel {  // an archive to download
    std::string link, md5, name;
    std::int64_t size = 0;
    void Describe(Fields& fields);
};

// The answer about one OTA configuration. Both jsonData and zipData exist whatever the type is, so
// check type before using either: the one that does not match holds only its defaults.
struct OTAContentResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.ota.ota.v2+json";
    static constexpr auto otaJsonTypeKey = "json", otaZipTypeKey = "zip";
    AnalyticsContentModelOta contentAnalyticsId;
    std::string type;
    Json data;
    JsonPayloadContentModel jsonData;  // the data, if it is of that type
    ZipPayloadContentModel zipData;

    // Call it once the fields have been read; until then jsonData and zipData are empty even if
    // data is not.
    void ReadData();  // throws DataError
    void Describe(Fields& fields);
};

// ---- An event's goals, rewards and tiers ----

struct RulesDataModel {
    std::map<std::string, std::string> data;
    // Kept as the server's own word; it is not turned into a ComparisonOperator.
    std::string comparator;
    void Describe(Fields& fields);
};

struct GoalsModel {
    std::vector<RulesDataModel> rules;
    std::string name;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct RewardsModel : GoalsModel {
    // A list of maps, so one reward can credit several things, each with its own attributes. The
    // values are text, amounts included.
    std::vector<std::map<std::string, std::string>> credit;
    std::string type;
    void Describe(Fields& fields);
};

struct TiersModel {
    std::map<std::string, std::string> attributes;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct EventGoalResponse : BaseResponse, GoalsModel {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.goal.v1+json";
    // Names the base explicitly, since the fields of the answer are exactly those of a goal.
    void Describe(Fields& fields) { GoalsModel::Describe(fields); }
};

struct EventGoalsResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.goals.full.v1+json";
    // Holds plain GoalsModel elements, not EventGoalResponse, so the parts of a BaseResponse exist
    // once for the whole list.
    std::vector<GoalsModel> eventGoals;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct EventRewardResponse : BaseResponse, RewardsModel {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.reward.v1+json";
    // Separate from the inherited type, and present only when a single reward is asked for: the
    // elements of EventRewardsResponse do not have it.
    std::string rewardType;
    void Describe(Fields& fields);
};

struct EventRewardsResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.rewards.full.v1+json";
    std::vector<RewardsModel> eventRewards;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};

struct EventTierResponse : BaseResponse, TiersModel {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.tier.v1+json";
    // Forwards to the plain model as the single goal does, so a field added to TiersModel appears
    // in the list and in the single answer.
    void Describe(Fields& fields) { TiersModel::Describe(fields); }
};

struct EventTiersResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.events.tier-list.v1+json";
    std::vector<TiersModel> eventTiers;
    std::vector<GenericLink> links;
    void Describe(Fields& fields);
};
