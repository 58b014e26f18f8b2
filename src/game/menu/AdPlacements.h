/*
 * Gives names to the texts that identify ad placements, and lists those that can be tried out in
 * the array All. Other code can use a constant for one placement or loop over All, whose length
 * follows from its entries. Adding a constant does not add it to All; that takes an entry of its
 * own.
 */
#pragma once

// The places in the game at which an ad earns something.
namespace AdPlacements {
// The text is the identifier, and it cannot be derived from the name of the constant:
// EndOfContentEventReward is "AdPlace_GourmetGift", and TestRewardedAd has no "AdPlace_" prefix.
// Each constant is a plain pointer to characters, so == between two of them compares addresses;
// compare as std::string or std::string_view to compare the text. One auto covers the whole list,
// so each value must stay a string literal like the first.
inline constexpr auto TestRewardedAd = "RewardedAd", DailyReward = "AdPlace_DailyReward",
                      ExtraLife = "AdPlace_ExtraLife", LevelReward = "AdPlace_LevelReward", PlayOn = "AdPlace_PlayOn",
                      RecipeEvent = "AdPlace_RecipeEvent", RetryWithBoost = "AdPlace_RetryWithBoost",
                      RewardedLevelUp = "AdPlace_RewardedLevelUp", RewardedTournament = "AdPlace_RewardedTournament",
                      CollaborativeTeamEventReward = "AdPlace_CollabTeamEventReward",
                      CompetitiveTeamEventReward = "AdPlace_CompetTeamEventReward",
                      EndOfContentEventReward = "AdPlace_GourmetGift",
                      TaskGroupCompletionReward = "AdPlace_TaskGroupCompletion",
                      CollectShopEventDoubleUp = "AdPlace_CollectShopDoubleToken",
                      FirstTryCompletionEventReward = "AdPlace_FirstTryCompReward",
                      BingoShopAdReward = "AdPlace_BingoEvent", SideMapShop = "AdPlace_SideMapShop",
                      SideMapEvent = "AdPlace_SideMapEvent", ChainOfferEvent = "AdPlace_ChainOffer",
                      RewardTrackEvent = "AdPlace_RewardTrack", HotStreakEvent = "AdPlace_HotStreakEvent";

// Those that testers can try out.
inline constexpr const char* All[] = {TestRewardedAd,
                                      DailyReward,
                                      ExtraLife,
                                      LevelReward,
                                      PlayOn,
                                      RecipeEvent,
                                      RetryWithBoost,
                                      RewardedLevelUp,
                                      RewardedTournament,
                                      CollaborativeTeamEventReward,
                                      CompetitiveTeamEventReward,
                                      EndOfContentEventReward,
                                      TaskGroupCompletionReward,
                                      CollectShopEventDoubleUp,
                                      BingoShopAdReward,
                                      SideMapShop,
                                      SideMapEvent,
                                      ChainOfferEvent,
                                      RewardTrackEvent,
                                      HotStreakEvent};
}
