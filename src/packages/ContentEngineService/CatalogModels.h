#pragma once
#include "packages/gamemanager/ContentEngineResponses.h"

// The player's content catalogue, as the game keeps it: timed events, and over-the-air (OTA) configurations.  Entries
// keep the server's order.

struct AnalyticsModel {
    std::string experimentId, package_id, segmentId, experimentLabel;

    AnalyticsModel() = default;
    explicit AnalyticsModel(const AnalyticsContentModel& model);
    std::string GetBaseAnalyticsId() const { return package_id + ">" + segmentId + ">" + experimentId; }
    void Describe(Fields& fields);
};

struct AnalyticsModelEvent : AnalyticsModel {
    int iteration = 0;
    std::string eventName, packageInstanceUuid;

    static AnalyticsModelEvent CreateAnalyticsModelEvent(const AnalyticsContentModelEvent& model);
    std::string GetAnalyticsId() const;
    void Describe(Fields& fields);
};

struct AnalyticsModelOta : AnalyticsModel {
    std::string iteration, otaName;

    static AnalyticsModelOta CreateAnalyticsModelEvent(const AnalyticsContentModelOta& model);
    std::string GetAnalyticsId() const;
    void Describe(Fields& fields);
};

struct BaseDataModel {
    std::string ContentId;       // the entry's link to itself
    std::string StartAt, EndAt;  // as the server sent them
    std::string ContentDataUrl;
    void Describe(Fields& fields);
};

struct EventPlayerDataModel {
    std::string PlayerDataUrl, CollectableItemId, LeagueUrl, ClansLeaderboardUrl, GiveawayUrl;
    void Describe(Fields& fields);
};

struct EventModel : BaseDataModel {
    EventContentResponse::Components Content;
    std::vector<AssetsModel> Assets;
    std::vector<LocaleTextModel> LocaleText;
    AnalyticsModelEvent ContentAnalyticsId;
    EventPlayerDataModel PlayerData;
    Json CustomPayload = Json::object();
    std::string ContentType;  // a media type, which names the kind of event
    bool RequestFailed = false;
    void Describe(Fields& fields);
};

struct OTAModel : BaseDataModel {
    AnalyticsModelOta ContentAnalyticsId;
    JsonPayloadContentModel JsonData;
    ZipPayloadContentModel ZipData;
    std::string Type;  // "json", "zip", or one that this version doesn't know
    void Describe(Fields& fields);
};

template<class Model> struct CatalogModel {
    JsonObject<std::string, Model, void, void> Catalog;  // by content id

    std::vector<std::string> GetExperimentLabels() const {
        std::vector<std::string> labels;
        for (auto& [id, model] : Catalog)
            if (auto& label = model.ContentAnalyticsId.experimentLabel; !label.empty()) labels.push_back(label);
        return labels;
    }
    std::vector<std::string> GetAnalyticsIds() const {
        std::vector<std::string> ids;
        for (auto& [id, model] : Catalog) ids.push_back(model.ContentAnalyticsId.GetAnalyticsId());
        return ids;
    }
    void Describe(Fields& fields) { fields("Catalog", Catalog); }
};

struct EventCatalogModel : CatalogModel<EventModel> {
    // The ids of all events that the server offers, also of those whose content the game could not get.  Progress may
    // only be forgotten for an event that is not among them.
    std::vector<std::string> ListedIds;
    void Describe(Fields& fields);
};

struct OTACatalogModel : CatalogModel<OTAModel> {
    bool RequestFailed = false;
    void Describe(Fields& fields);
};

ENUM(DataSource, None, Remote);

struct ContentCatalogModel {
    EventCatalogModel EventCatalog;
    OTACatalogModel OtaCatalog;
    std::string UserId;
    ::DataSource DataSource = DataSource::None;
    bool IsFetchedInThisRun = false;  // not stored

    bool IsRemote() const { return DataSource == DataSource::Remote; }  // it came from the server, perhaps long ago
    std::vector<std::string> GetExperimentLabels() const;               // each once
    std::vector<std::string> GetAnalyticsIds() const;
    void Describe(Fields& fields);
};
