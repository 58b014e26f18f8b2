/*
 * Names what events can count or collect, from stars and wins to tickets.
 */
#pragma once
#include "base/Base.h"

ENUM(GmcEventCollectibleType, Stars, LevelWon, EocTrophies, FirstTryCompletionPoints, BingoEventCurrency,
     SideMapCompletedLevels, CompetitiveRacePoints, ChainOfferProgress, RwgTickets, RewardTrackCollectibles,
     SeasonPassCollectibles, HotStreakCollectibles);
