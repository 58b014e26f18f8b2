#pragma once
#include "base/Base.h"

// The kinds of steps that the home screen can run on entry.  Its file lists those that it runs, in order.
ENUM(HomeFlowTypes, eFTUE, eProgressionGift, eWinStreak, eProcessUnredeemedRewards, eProcessXP, eUpdatePlayButtonLabel,
     eFTUESecondRound, eTutorial, eIntroduceVIPLeague, eProcessVIPLeagueTrophies, eEndVIPLeague, ePresentTutorial,
     eRecipeEvent, eProcessDailyEventCollectibles, eProcessEndOfLevelStars, eNameChanged, eClanStateChange,
     eClanNameChanged, eEventCollectibles, eFacebookLink, eProcessKitchenCustomizationCollectibles,
     eSeasonalCustomizationOptions, eProcessPiggyBankCollection, eCollectShopEvent, eCollectShopDoubleCurrencyWithAd,
     eCollectShopEventCollection, eFirstPurchaseBonus, ePlayInterstitialAd, eSideMapEventFlow,
     eSideMapEventLevelRewardFlow, eSideMapEventDialogueFlow, eSideMapIntroFlow, eSideMapProgressBarFlow,
     eMiniGameStartFlow, eMiniGameRewardFlow, eSalesFlow, eCrossPromoFlow, eGiveawayProgressionEventReminderFlow,
     eNotificationsReminderFlow, eWelcomeBackGift, eProcessMultiplierReward);
inline constexpr int homeFlowTypeCount = int(HomeFlowTypes::eProcessMultiplierReward) + 1;

// What a step tells the later ones: trace->Add(HomeFlowTraceFlags::LevelledUp).
namespace HomeFlowTraceFlags {
inline constexpr auto ProgressionGiftReceived = "ProgressionGiftReceived", LevelledUp = "LevelledUp",
                      DailyEventCollected = "DailyEventCollected", TutorialShown = "TutorialShown";
}
