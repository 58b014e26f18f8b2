#pragma once

// The kinds of live events.  Their numbers are stored and sent.
ENUM(GMCEventType, CollaborativeTeamEvent, CompetitiveTeamEvent, EndOfContentGMCEvent, CollectShopEvent,
     FirstTryCompletionEvent, BingoEvent, DoubleRewardEvent, SideMapEvent, CompetitiveRaceEvent, ChainOfferEvent,
     GiveawayProgressionEvent, RewardTrackEvent, HotStreakEvent);
