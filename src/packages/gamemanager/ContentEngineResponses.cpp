/*
 * Lists, model by model, the fields that are read from or written to JSON, and marks with Required
 * those that must be there. Derived models pass the same Fields object to their base, so that
 * shared fields are described in one place. Two parts do more than list fields: ComponentVersion
 * converts between text and numbers, and OTAContentResponse::ReadData takes a second step, because
 * the shape of its data depends on its type.
 */
#include "ContentEngineResponses.h"

#include "packages/serialisation/Serialisation.h"

// ---- The index ----

void GameEventReferenceModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("contentAnalyticsId", contentAnalyticsId).Required();
    fields("startAt", startAt).Required();
    fields("endAt", endAt).Required();
    fields("links", links).Required();
}

void OTAReferenceModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("startAt", startAt).Required();
    fields("endAt", endAt).Required();
    fields("links", links).Required();
}

void LiveOpsModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("gameEvents", gameEvents).Required();
    fields("ota", ota).Required();
    fields("announcements", announcements).Required();
    // Announcements and shops are required too, although they are kept as raw Json.
    fields("shops", shops).Required();
}

void ContentEngineResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("liveOps", liveOps).Required();
}

// ---- An event ----

void AssetsModel::Describe(Fields& fields) {
    fields("href", href).Required();
    fields("type", type).Required();
    fields("rel", rel).Required();
}

void LocaleTextModel::Describe(Fields& fields) {
    fields("text", text).Required();
    fields("rel", rel).Required();
}

void AnalyticsContentModel::Describe(Fields& fields) {
    fields("experimentId", experimentId).Required();
    fields("packageId", packageId).Required();
    fields("segmentId", segmentId).Required();
    fields("experimentLabel", experimentLabel);  // null for a player outside every experiment
}

void AnalyticsContentModelEvent::Describe(Fields& fields) {
    // The base lists the shared analytics fields first; a field added there reaches events and OTA
    // configurations alike.
    AnalyticsContentModel::Describe(fields);
    fields("iteration", iteration).Required();
    fields("eventName", eventName).Required();
    fields("packageInstanceUuid", packageInstanceUuid).Required();
}

void AnalyticsContentModelOta::Describe(Fields& fields) {
    AnalyticsContentModel::Describe(fields);
    fields("iteration", iteration).Required();
    fields("otaName", otaName).Required();
}

void EventContentResponse::Components::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("componentViews", componentViews).Required();
    fields("components", components).Required();
}

void EventContentResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("content", content).Required();
    fields("assets", assets).Required();
    fields("localeText", localeText).Required();
    fields("contentAnalyticsId", contentAnalyticsId).Required();
    fields("links", links).Required();
    // Not marked Required, unlike the rest: an event need not bring a payload of its own.
    fields("customPayload", customPayload);
}

void EventPlayerDataResponse::Describe(Fields& fields) {
    // Optional, while the links are required: an event may have no item to collect.
    fields("collectableItemId", collectableItemId);
    fields("links", links).Required();
}

void PutEventTerminatedRequest::Describe(Fields& fields) {
    fields("terminatedAt", terminatedAt).Required();
    fields("hasCompletedEvent", hasCompletedEvent).Required();
}

// ---- An OTA configuration ----

std::string ComponentVersion::ToText() const {
    // Components of -1 are left out, while a zero is kept: {1, 2, -1, -1} gives "1.2" and {1, 2,
    // 0, -1} gives "1.2.0". A version with nothing set gives an empty text.
    std::string text;
    for (int component : components)
        if (component >= 0) text += (text.empty() ? "" : ".") + std::to_string(component);
    return text;
}

ComponentVersion ComponentVersion::FromText(const std::string& text) {
    const std::vector<std::string> parts = Split(text, ".");
    // This bound also protects the loop below, which writes one array element per part and has
    // room for four.
    if (parts.size() < 2 || parts.size() > 4) throw DataError("expected a version like 1.2.3, found " + text);
    // Starts with -1 in all four places, so "1.2" ends as {1, 2, -1, -1} and the missing parts
    // stay recognisable.
    ComponentVersion version;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        FromJson(parts[i], version.components[i]);
        // Negative numbers are refused because -1 already means that a component is not given.
        if (version.components[i] < 0) throw DataError("expected a version like 1.2.3, found " + text);
    }
    return version;
}

void VersionCompareCondition::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("comparisonOperator", comparisonOperator).Required();
    // May be missing whatever the operator is, so code that compares has to check for a version
    // first.
    fields("targetVersion", targetVersion);
}

void SegmentationContentModel::Describe(Fields& fields) {
    fields.Hyphenated();
    // None of the three conditions is required; one that is left out keeps its empty default and
    // so restricts nobody.
    fields("clientVersion", clientVersion);
    fields("userIds", userIds);
    fields("vendorIds", vendorIds);
}

void JsonPayloadContentModel::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("payload", payload);
    // The key of the settings block must be there, while the payload and the conditions may be
    // missing.
    fields("type", type).Required();
    fields("segmentationConditions", segmentationConditions);
}

void ZipPayloadContentModel::Describe(Fields& fields) {
    fields("link", link).Required();
    fields("md5", md5).Required();
    fields("name", name).Required();
    fields("size", size).Required();
}

void OTAContentResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("contentAnalyticsId", contentAnalyticsId).Required();
    fields("type", type).Required();
    // Kept as raw Json at this stage, since only the type tells which model fits it.
    fields("data", data).Required();
}

void OTAContentResponse::ReadData() {
    // Needs type and data to be filled already, so it comes after the fields have been read. With
    // "json" only jsonData is filled, with "zip" only zipData; with another type both stay as they
    // were and nothing is thrown here.
    if (type == otaJsonTypeKey) FromJson(data, jsonData, storedStyle);
    if (type == otaZipTypeKey) FromJson(data, zipData, storedStyle);
}

// ---- An event's goals, rewards and tiers ----

void RulesDataModel::Describe(Fields& fields) {
    fields("data", data).Required();
    fields("comparator", comparator).Required();
}

void GoalsModel::Describe(Fields& fields) {
    fields("rules", rules).Required();
    fields("name", name).Required();
    fields("links", links).Required();
}

void RewardsModel::Describe(Fields& fields) {
    // Shares the rules, name and links of a goal, then adds what the reward gives.
    GoalsModel::Describe(fields);
    fields("credit", credit).Required();
    fields("type", type).Required();
}

void TiersModel::Describe(Fields& fields) {
    fields("attributes", attributes).Required();
    fields("links", links).Required();
}

void EventGoalsResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("eventGoals", eventGoals).Required();
    fields("links", links).Required();
}

void EventRewardResponse::Describe(Fields& fields) {
    // Set before the base is called, because the base's fields go through the same Fields object.
    fields.Hyphenated();
    RewardsModel::Describe(fields);
    fields("rewardType", rewardType).Required();
}

void EventRewardsResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("eventRewards", eventRewards).Required();
    fields("links", links).Required();
}

void EventTiersResponse::Describe(Fields& fields) {
    fields.Hyphenated();
    fields("eventTiers", eventTiers).Required();
    fields("links", links).Required();
}
