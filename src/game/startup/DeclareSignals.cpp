/*
 * Makes the game's signal types known to one SignalBus at start-up. InitializationController
 * creates the bus, passes it here, and later fires AppLaunchedSignal on it, so this has to run in
 * between. The bus is only borrowed for the length of the call.
 */
#include "DeclareSignals.h"

#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/save/models/player/SessionDataModel.h"

// The fold over the comma calls DeclareSignal once for each type, from left to right: Declare<A,
// B>(bus) becomes bus.DeclareSignal<A>(), bus.DeclareSignal<B>(). The types are given explicitly
// and the bus is the sole argument.
template<class... Signals> static void Declare(SignalBus& signalBus) { (signalBus.DeclareSignal<Signals>(), ...); }

// The split into several calls groups the signals by topic and has no other effect; a type may
// move from one list to another. A new signal also needs its header included above, as the lists
// name the types themselves.
void DeclareSignals(SignalBus& signalBus) {
    Declare<AppLaunchedSignal, AppPausedSignal, AppResumedSignal, AppClosedSignal, FirstLaunchSignal,
            SessionCompletedSignal, PlayerWillWriteToDiskSignal, AnalyticsInitializedSignal>(signalBus);
    Declare<D1RetainedSignal, D3RetainedSignal, D7RetainedSignal, Milestone50Signal, Milestone140Signal,
            PotentialSpenderSignal, PredictedSpenderSignal, RepeatedSpenderSignal, CheckInSignal, FTUESignal,
            GenericEventSignal, SignUpSignal, GDPRAcceptedSignal, GdprPopupShownSignal, GDPRAdvertShownSignal,
            AgeGatePopupShownSignal, RateUsSignal>(signalBus);
    Declare<AdRequestedSignal, AdShownSignal, AdSeenSignal, AdClickedSignal, AdWatchedSignal, AdReturnedSignal,
            AdWatcherSignal, XPromoShownSignal, CrossPromoPopupShownSignal>(signalBus);
    Declare<MatchGameEnteredSignal, MatchGameExitingSignal, LevelStartedSignal, LevelWonSignal, LevelAccountSignal,
            MinigameLevelAccountSignal, TimeAttackStartPopupShownSignal>(signalBus);
    Declare<CurrencySpentSignal, StoreInteractionSignal, PurchaseBonusPopupShownSignal, RevenueSignal,
            CoinIAPMadeSignal>(signalBus);
    Declare<GiftClaimedSignal, GiftMissedSignal, WelcomeBackGiftClaimedSignal, WelcomeBackGiftPopupShownSignal,
            GetInboxSignal, BuildRedeemGiftSignal, GiveGiftsWithUniqueIdsSignal, AcceptRedeemGiftsSignal>(signalBus);
    Declare<EventInteractionSignal, EventRewardClaimedSignal, BingoNumbersDrawnSignal, JoinEventPopupSignal,
            GiveAwayEventEnteredSignal, CollectShopEventAsPopupShownSignal, CollectShopEventTokenSpentSignal>(
        signalBus);
    Declare<ClanChatMessageSentSignal, ChatOptionChangedSignal, ClanGiftSentSignal, ClanRequestLivesSignal,
            ClanJoinedSignal, ClanLeftSignal, AntiSocialBehaviourSignal, LeaderboardInteractionSignal>(signalBus);
    Declare<CashSpentSignal, CustomKitchenSetViewedSignal, CustomKitchenSlotViewedSignal,
            CustomKitchenInteractionSignal, TaskListInteractionSignal, RecipeViewedSignal, RecipeSharingSignal>(
        signalBus);
}
