#pragma once
#include "base/Base.h"

// The kinds of icons that a popup can show among the things won or lost.
ENUM(WinLossRewardIconFlag, PiggyBank = 1, KitchenCustomization = 2, EndOfContent = 4, Bingo = 8,
     FirstTryCompletionEvent = 16, DailyEvent = 32, WinStreak = 64, CollectShop = 128, CompetitiveRaceEvent = 256,
     CompetitiveTeamEvent = 512, GiveawayProgressionEvent = 1024, RewardTrackEvent = 2048,
     CollaborativeTeamEvent = 4096, HotStreakEvent = 8192, MultiplierCoinReward = 16384, All = 65535);
