#pragma once
#include "CatalogModels.h"

class GameManagerService;
struct GMConfig;

// How many requests are under way.
using RequestCount = std::shared_ptr<int>;

// Fetches the player's whole catalogue: the index, then the content of all its entries at once.  An event that can't be
// fetched costs only itself; OTA configurations are taken all or none.  Without an index the result is not remote.
Task<ContentCatalogModel> FetchContentCatalog(Ref<GameManagerService> gameManagerService,
                                              std::string eventsAcceptHeader, RequestCount active);

// Whether an OTA configuration is meant for this player, on this version and store.
bool MatchSegmentationConditions(const SegmentationContentModel& conditions, const GMConfig& config,
                                 const std::string& playerId);
