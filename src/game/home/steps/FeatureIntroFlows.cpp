/*
 * Starts the tutorials and opens popups for clan news, collect shops, cross promotion and giveaway
 * reminders. Apart from the tutorial and collect shop steps, a Run checks its service and then
 * hands Announce a function that does the bookkeeping and creates the popup. The two collect shop
 * steps share one routine and differ only in the member functions they pass to it; there the event
 * opens its own popup, and the routine waits until it has closed.
 */
#include "FeatureIntroFlows.h"

#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/level/LevelServices.h"
#include "game/level/services/PromotionAfterLevel.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"

Routine PresentTutorialFlow::Run() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    if (!tutorials) co_return;
    tutorials->EnableTutorials();
    co_await NextFrame();  // in which the first one begins
    // Tested again, because the Ref may have become empty during the frame that was waited.
    if (tutorials && tutorials->IsPlaying()) trace->Add(HomeFlowTraceFlags::TutorialShown);
}

static ClanStateChange LatestChange(const HomeServices& home) {
    return home.clanNotices ? home.clanNotices->LatestClanStateChangeToShowPlayer() : ClanStateChange::None;
}

// Until the server's save has come, it may be old news that he has read on another device.
bool ClanStateChangeFlow::HasNews(const HomeServices& home) {
    // While the login is under way this answers no, so Run ends before anything is marked as shown
    // and the news is kept for a later run.
    const ClanStateChange change = IsLoginUnderWay() ? ClanStateChange::None : LatestChange(home);
    return change != ClanStateChange::None && change != ClanStateChange::Kicked;  // the latter stays untold
}

Routine ClanStateChangeFlow::Run() {
    if (!HasNews(home)) co_return;
    Ref<IClanNotices> clans = home.clanNotices;
    ClanStateChange change = LatestChange(home);
    co_await Announce([&] {
        if (change == ClanStateChange::JoinRequestAccepted) clans->ClearPendingRequest();
        // HasNews holds back only a plain Kicked, so this double change gets here and is told as a
        // demotion alone.
        if (change == ClanStateChange::DemotedAndKicked) change = ClanStateChange::Demoted;
        // The change was read into a local before, so marking it here does not take it from the
        // popup below.
        clans->MarkLatestClanStateChangeAsShown();
        return clans->CreatePopup(change);
    });
}

// ---- The events with a shop ----

static Routine ShowPopupsOfCollectShops(HomeServices& home, bool (ICollectShopEvent::*isDue)() const,
                                        void (ICollectShopEvent::*show)()) {
    if (home.IsFurnishing()) co_return;
    // A list of its own keeps the loop valid if the available events change during a wait; a Ref
    // in it may still become empty, hence the repeated tests.
    const std::vector<Ref<ICollectShopEvent>> events = home.availableCollectShopEvents();
    for (const Ref<ICollectShopEvent>& event : events) {
        if (!event || !((*event).*isDue)()) continue;
        co_await UntilLoginHasEnded();  // it may bring other words
        co_await UntilPlayerIsFree();
        if (event) ((*event).*show)();
        while (event && event->IsShowingPopup()) co_await NextFrame();
    }
}

Routine CollectShopIntroFlow::Run() {
    return ShowPopupsOfCollectShops(home, &ICollectShopEvent::HasIntroToShow,
                                    &ICollectShopEvent::CheckIfShouldShowIntroPopup);
}

Routine CollectShopDoubleCurrencyWithAdFlow::Run() {
    return ShowPopupsOfCollectShops(home, &ICollectShopEvent::CanDoubleCurrency,
                                    &ICollectShopEvent::TryShowDoubleCurrencyPopup);
}

// ---- Others ----

Routine CrossPromoFlow::Run() {
    Ref<PromotionAfterLevel> promo = LevelServices::Current().crossPromo;
    Ref<IPromotedGames> games = home.promotedGames;
    if (!promo || !promo->ShouldTryAutoOpenCrossPromo || !games) co_return;
    const std::vector<IPromotedGames::Game> available = games->GetCrossPromoSequence();
    if (available.empty()) co_return;
    co_await Announce([&] {
        promo->ShouldTryAutoOpenCrossPromo = false;
        // Without a peeked game the first of the sequence is taken, which exists because an empty
        // one has ended the step above.
        return games->CreatePopup(games->PeekCrossPromo().value_or(available.front()), "CrossPromoFlow");
    });
}

Routine GiveawayProgressionEventReminderFlow::Run() {
    Ref<IGiveawayReminder> giveaway = home.giveaway;
    if (!giveaway || !giveaway->CanShowReminderPopup()) co_return;
    co_await Announce([&] {
        giveaway->SetNextReminderTime();
        return giveaway->CreateDailyPopup();
    });
}
