/*
 * Turns the server's index into a ContentCatalogModel. FetchContentCatalog gets the index, then
 * starts the events and the OTA configurations side by side; each entry has a coroutine of its
 * own, which first takes a slot of the shared semaphore. A failed event stays in the catalogue,
 * marked with RequestFailed, while one failed configuration empties the whole OTA part. Results
 * are gathered in the order of the index, whichever request ends first.
 */
#include "ContentCatalog.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/gamemanager/GameManagerService.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ContentEngineService.Content.ContentCatalog");

// ---- One entry ----

template<class Model, class Reference> static Model ModelOf(const Reference& reference) {
    Model model;
    model.ContentId = FindLink(reference.links, "self");
    model.StartAt = reference.startAt;
    model.EndAt = reference.endAt;
    model.ContentDataUrl = FindLink(reference.links, "content");
    // The entry is returned all the same. AddEntry later drops one without an id; one without a
    // content link is kept, but nothing is requested for it.
    if (model.ContentId.empty() || model.ContentDataUrl.empty())
        debug.Error("[ContentEngineService] An entry of the catalogue lacks its link '{}'",
                    model.ContentId.empty() ? "self" : "content");
    return model;
}

static void TakeContent(EventModel& event, EventContentResponse&& content) {
    event.Content = std::move(content.content);
    event.Assets = std::move(content.assets);
    event.LocaleText = std::move(content.localeText);
    event.ContentAnalyticsId = AnalyticsModelEvent::CreateAnalyticsModelEvent(content.contentAnalyticsId);
    event.ContentType = content.ResponseContentType;
    event.CustomPayload = std::move(content.customPayload);
}

static void TakePlayerData(EventPlayerDataModel& player, const EventPlayerDataResponse& response) {
    player.CollectableItemId = response.collectableItemId;
    player.LeagueUrl = FindLink(response.links, "league");
    player.ClansLeaderboardUrl = FindLink(response.links, "clan-leaderboard");
    player.GiveawayUrl = FindLink(response.links, "giveaway");
}

static Task<EventModel> FetchEvent(Ref<GmContentEngineService> server, GameEventReferenceModel reference,
                                   std::string eventsAcceptHeader, Turns turns) {
    // Held until this coroutine ends, so the content and the player data of an event share one
    // turn. The parameters are taken by value because they must outlive the suspension here.
    const Semaphore::Slot turn = co_await turns->Acquire();
    auto event = ModelOf<EventModel>(reference);
    // Counts as failed until everything has come, so that each early return below leaves the mark
    // set. An event whose player data fails keeps its new content, but is marked all the same.
    event.RequestFailed = true;
    if (event.ContentDataUrl.empty()) co_return event;
    auto content = co_await server->GetEventContent(event.ContentDataUrl, eventsAcceptHeader);
    if (content.WasError) co_return event;
    TakeContent(event, std::move(content));

    event.PlayerData.PlayerDataUrl = FindLink(reference.links, "player-data");
    if (!event.PlayerData.PlayerDataUrl.empty()) {
        auto playerData = co_await server->GetPlayerData(event.PlayerData.PlayerDataUrl);
        if (playerData.WasError) co_return event;
        TakePlayerData(event.PlayerData, playerData);
    }
    event.RequestFailed = false;
    co_return event;
}

static Task<std::optional<OTAModel>> FetchOTA(Ref<GmContentEngineService> server, OTAReferenceModel reference,
                                              Turns turns) {
    const Semaphore::Slot turn = co_await turns->Acquire();
    auto ota = ModelOf<OTAModel>(reference);
    // No request has failed here, so the entry goes on with an empty Type. An empty optional, as
    // below, would cost all the other configurations too.
    if (ota.ContentDataUrl.empty()) co_return ota;
    auto content = co_await server->GetOTAContent(ota.ContentDataUrl);
    if (content.WasError) co_return std::nullopt;
    ota.Type = content.type;
    ota.ContentAnalyticsId = AnalyticsModelOta::CreateAnalyticsModelEvent(content.contentAnalyticsId);
    ota.JsonData = std::move(content.jsonData);
    ota.ZipData = std::move(content.zipData);
    co_return ota;
}

// ---- Whom a configuration is for ----

static bool MatchSegmentationClientVersionConditions(const std::optional<VersionCompareCondition>& condition,
                                                     const std::string& clientVersion) {
    using enum ComparisonOperator;
    // Decided before the client's version is parsed, so an unreadable version does no harm where
    // there is no condition.
    if (!condition || condition->comparisonOperator == Any) return true;
    // A comparison without a version to compare with matches nobody.
    if (!condition->targetVersion) return false;
    std::strong_ordering order = std::strong_ordering::equal;
    try {
        // The client's version stands on the left: a client newer than the target gives greater,
        // which satisfies GreaterThan, GreaterThanOrEqualTo and NotEqualTo. A version that can't
        // be parsed matches nobody.
        order = ComponentVersion::FromText(clientVersion) <=> *condition->targetVersion;
    } catch (const DataError&) { return false; }
    switch (condition->comparisonOperator) {
    case EqualTo: return order == 0;
    case NotEqualTo: return order != 0;
    case GreaterThan: return order > 0;
    case SmallerThan: return order < 0;
    case GreaterThanOrEqualTo: return order >= 0;
    case SmallerThanOrEqualTo: return order <= 0;
    default: return true;
    }
}

template<class T> static bool IsListed(const std::vector<T>& list, const T& item) {
    // An empty list restricts nothing.
    return list.empty() || std::ranges::find(list, item) != list.end();
}

bool MatchSegmentationConditions(const SegmentationContentModel& conditions, const GMConfig& config,
                                 const std::string& playerId) {
    return MatchSegmentationClientVersionConditions(conditions.clientVersion, config.ClientVersion)
           && IsListed(conditions.userIds, playerId) && IsListed(conditions.vendorIds, config.Vendor);
}

// ---- The whole ----

template<class Model> static void AddEntry(CatalogModel<Model>& catalog, Model model) {
    // A copy, because the model is moved into the map while its id is still needed as the key and
    // for the message.
    std::string id = model.ContentId;
    if (id.empty()) return;
    if (!catalog.Catalog.emplace(id, std::move(model)).second)
        debug.Error("[ContentEngineService] The server lists '{}' twice; the first one counts", id);
}

static Task<EventCatalogModel> FetchEvents(Ref<GmContentEngineService> server,
                                           std::vector<GameEventReferenceModel> references,
                                           std::string eventsAcceptHeader, Turns turns) {
    EventCatalogModel catalog;
    std::vector<Task<EventModel>> fetches;
    // All fetches are created before the first is awaited, so they overlap as far as there are
    // free slots. Awaiting them in the order of the references keeps the server's order.
    for (const auto& reference : references)
        fetches.push_back(FetchEvent(server, reference, eventsAcceptHeader, turns));
    for (auto& fetch : fetches) {
        EventModel event = co_await fetch;
        // Noted before the event is moved away, and also for one that has failed, since the server
        // still offers it.
        if (!event.ContentId.empty()) catalog.ListedIds.push_back(event.ContentId);
        AddEntry(catalog, std::move(event));
    }
    co_return catalog;
}

static Task<OTACatalogModel> FetchOTAs(Ref<GameManagerService> game, std::vector<OTAReferenceModel> references,
                                       Turns turns) {
    OTACatalogModel catalog;
    std::vector<Task<std::optional<OTAModel>>> fetches;
    for (const auto& reference : references) fetches.push_back(FetchOTA(&game->ContentEngineService, reference, turns));
    for (auto& fetch : fetches) {
        std::optional<OTAModel> ota = co_await fetch;
        if (!ota)
            catalog.RequestFailed = true;
        else if (MatchSegmentationConditions(ota->JsonData.segmentationConditions, game->config, game->Id()))
            AddEntry(catalog, std::move(*ota));
    }
    // With three configurations of which the second fails, none is left. The flag tells
    // ContentEngineService::Publish to keep the former ones.
    if (catalog.RequestFailed) catalog.Catalog.clear();
    co_return catalog;
}

static Task<ContentEngineResponse> FetchIndex(Ref<GmContentEngineService> server, Turns turns) {
    // In a coroutine of its own, so that the slot is given back before the entries ask for theirs.
    // Held in FetchContentCatalog, it would be missing to them until the end.
    const Semaphore::Slot turn = co_await turns->Acquire();
    co_return co_await server->GetContent();
}

Task<ContentCatalogModel> FetchContentCatalog(Ref<GameManagerService> gameManagerService,
                                              std::string eventsAcceptHeader, Turns turns) {
    ContentCatalogModel catalog{.UserId = gameManagerService->Id()};
    Ref<GmContentEngineService> server = &gameManagerService->ContentEngineService;
    auto index = co_await FetchIndex(server, turns);
    // DataSource is still None here, by which the caller knows that nothing was fetched.
    if (index.WasError) co_return catalog;
    auto events = FetchEvents(server, index.liveOps.gameEvents, eventsAcceptHeader, turns);
    auto otas = FetchOTAs(gameManagerService, index.liveOps.ota, turns);
    catalog.EventCatalog = co_await events;
    catalog.OtaCatalog = co_await otas;
    catalog.DataSource = DataSource::Remote;
    catalog.IsFetchedInThisRun = true;
    co_return catalog;
}
