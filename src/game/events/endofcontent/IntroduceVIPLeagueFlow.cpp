/*
 * Waits until the player is free, then opens the welcome after the home has been changed for the
 * league. Creating the popup is what reports him as welcomed, so leaving during the waits keeps
 * the news.
 */
#include "IntroduceVIPLeagueFlow.h"

#include "EndOfContentAtHome.h"
#include "EndOfContentPopups.h"
#include "QJEventService.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"

bool IntroduceVIPLeagueFlow::HasNews(const QJEventService& events) {
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    return event && event->NeedsWelcome();
}

Routine IntroduceVIPLeagueFlow::Run() {
    if (!HasNews(events)) co_return;
    // Has a name so that it lives until Run ends, across all the waits.
    const auto beforeNews = HomeServices::Current().attention.Await();
    home.ResetHidden();
    home.PutThemeOnIfDue();
    co_await UntilPlayerIsFree();
    co_await Seconds(1);  // he looks at the new home first
    co_await Announce([this]() -> Ref<AbstractPopupController> {
        if (!HasNews(events)) return {};  // a tap may have opened it
        return EndOfContentStartPopup::Create();
    });
}
