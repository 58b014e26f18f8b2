/*
 * Builds the identifiers by which analytics know the catalogue's entries, and names the fields
 * under which the models are read and stored. ContentCatalogModel gathers labels and ids from both
 * of its catalogues, events first. Describe is not virtual in these structs, so each derived one
 * that shares fields calls that of its base itself; without that call the base's fields would be
 * left out.
 */
#include "CatalogModels.h"

AnalyticsModel::AnalyticsModel(const AnalyticsContentModel& model)
    : experimentId(model.experimentId),
      package_id(model.packageId),
      segmentId(model.segmentId),
      experimentLabel(model.experimentLabel) {}

void AnalyticsModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("experimentId", experimentId).Required();
    fields("package_id", package_id).Required();
    fields("segmentId", segmentId).Required();
    // The one field here that is not marked as required; CatalogModel::GetExperimentLabels passes
    // over an empty label.
    fields("experimentLabel", experimentLabel);
}

AnalyticsModelEvent AnalyticsModelEvent::CreateAnalyticsModelEvent(const AnalyticsContentModelEvent& model) {
    // Aggregate initialisation: the base comes first, then the members in the order of their
    // declaration. eventName and packageInstanceUuid are both strings, so swapping them would
    // still compile.
    return {AnalyticsModel(model), model.iteration, model.eventName, model.packageInstanceUuid};
}

std::string AnalyticsModelEvent::GetAnalyticsId() const {
    // Package p, segment s, experiment e, iteration 2 and event name sale give "p>s>e>2>sale".
    return fmt::format("{}>{}>{}", GetBaseAnalyticsId(), iteration, eventName);
}

void AnalyticsModelEvent::Describe(Fields& fields) {
    AnalyticsModel::Describe(fields);
    fields("iteration", iteration).Required();
    fields("eventName", eventName).Required();
    fields("packageInstanceUuid", packageInstanceUuid).Required();
}

AnalyticsModelOta AnalyticsModelOta::CreateAnalyticsModelEvent(const AnalyticsContentModelOta& model) {
    // Unlike that of an event, the iteration is text here and goes into the id as it came.
    return {AnalyticsModel(model), model.iteration, model.otaName};
}

std::string AnalyticsModelOta::GetAnalyticsId() const {
    return fmt::format("{}>{}>{}", GetBaseAnalyticsId(), iteration, otaName);
}

void AnalyticsModelOta::Describe(Fields& fields) {
    AnalyticsModel::Describe(fields);
    fields("iteration", iteration).Required();
    fields("otaName", otaName).Required();
}

void BaseDataModel::Describe(Fields& fields) {
    fields("ContentId", ContentId);
    fields("StartAt", StartAt);
    fields("EndAt", EndAt);
    fields("ContentDataUrl", ContentDataUrl);
}

void EventPlayerDataModel::Describe(Fields& fields) {
    fields("PlayerDataUrl", PlayerDataUrl);
    fields("CollectableItemId", CollectableItemId);
    fields("LeagueUrl", LeagueUrl);
    fields("ClansLeaderboardUrl", ClansLeaderboardUrl);
    fields("GiveawayUrl", GiveawayUrl);
}

void EventModel::Describe(Fields& fields) {
    BaseDataModel::Describe(fields);
    fields("Content", Content);
    fields("Assets", Assets);
    fields("LocaleText", LocaleText);
    fields("ContentAnalyticsId", ContentAnalyticsId);
    fields("PlayerData", PlayerData);
    fields("CustomPayload", CustomPayload);
    fields("ContentType", ContentType);
    fields("RequestFailed", RequestFailed);
}

void OTAModel::Describe(Fields& fields) {
    BaseDataModel::Describe(fields);
    fields("ContentAnalyticsId", ContentAnalyticsId);
    fields("JsonData", JsonData);
    fields("ZipData", ZipData);
    fields("Type", Type);
}

void EventCatalogModel::Describe(Fields& fields) {
    CatalogModel::Describe(fields);
    fields("ListedIds", ListedIds);
}

void OTACatalogModel::Describe(Fields& fields) {
    CatalogModel::Describe(fields);
    fields("RequestFailed", RequestFailed);
}

std::vector<std::string> ContentCatalogModel::GetExperimentLabels() const {
    std::vector<std::string> distinct;
    for (const auto& labels : {EventCatalog.GetExperimentLabels(), OtaCatalog.GetExperimentLabels()})
        for (const std::string& label : labels)
            if (std::ranges::find(distinct, label) == distinct.end()) distinct.push_back(label);
    return distinct;
}

std::vector<std::string> ContentCatalogModel::GetAnalyticsIds() const {
    auto ids = EventCatalog.GetAnalyticsIds();
    // The list is a temporary of this loop, so its strings can be moved out. Unlike the labels,
    // ids are not checked for duplicates.
    for (std::string& id : OtaCatalog.GetAnalyticsIds()) ids.push_back(std::move(id));
    return ids;
}

// IsFetchedInThisRun is left out, so a catalogue read back from the device has false there, and
// ContentEngineService::UpdateData doesn't write it again.
void ContentCatalogModel::Describe(Fields& fields) {
    fields("EventCatalog", EventCatalog);
    fields("OtaCatalog", OtaCatalog);
    fields("UserId", UserId);
    fields("DataSource", DataSource);
}
