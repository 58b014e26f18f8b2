#pragma once
#include "CatalogModels.h"
#include "base/Semaphore.h"

class GameManagerService;
struct GMConfig;

// On a poor line, requests that are sent all at once are all late.
using Turns = std::shared_ptr<Semaphore>;

// Fetches the player's whole catalogue: the index, then the content of all its entries in turns.  An event that can't
// be fetched costs only itself; OTA configurations are taken all or none.  Without an index the result is not remote.
Task<ContentCatalogModel> FetchContentCatalog(Ref<GameManagerService> gameManagerService,
                                              std::string eventsAcceptHeader, Turns turns);

// Whether an OTA configuration is meant for this player, on this version and store.
bool MatchSegmentationConditions(const SegmentationContentModel& conditions, const GMConfig& config,
                                 const std::string& playerId);
