/*
 * Shows the player's standing in the end-of-content league and decides what a tap on it opens.
 * Setup picks the event or hides the medallion; Update then keeps the rank and the open button
 * current. A tap first waits for a login under way and then goes to ShowConnectionStatePopup,
 * where a reward to claim comes before any table or message. Once that reward is revealed, Setup
 * runs again.
 */
#include "VIPLeagueHUD.h"

#include "EndOfContentPopups.h"
#include "QJEventService.h"
#include "SimulatedLeaguePopup.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

void VIPLeagueHUD::Setup() {
    auto events = LevelServices::Current().metaGame->TryGetFeature<QJEventService>();
    event = events && events->IsInEndOfContent() ? events->ActiveEndOfContent() : nullptr;
    // Before the intro the medallion is hidden, yet the event is kept, and the ring and timer are
    // set up below.
    Object().SetActive(event && !event->NeedsIntro());
    if (!event) return;
    ring->ToggleParticleEmission(false, false);
    // Starts without the new trophies, so that ShowWonTrophies has a distance to move the ring
    // over.
    ring->SetFillAmount(event->GetNormalisedProgress(/*withoutNewTrophies=*/true));
    timeLabel->SetupTimer([event = event] { return event ? event->TimeToFinish() : Duration(); },
                          TimeFormatType::LongVariable, "Info[Event_Ended]");
}

void VIPLeagueHUD::Update(float) {
    if (!event || !event->IsVisible()) return;
    const std::string rank = event->RankText();
    positionLabel->text = rank;
    // An empty rank hides the label's parent, and with it whatever frames the text.
    positionLabel->Object().Parent()->SetActive(!rank.empty());
    // The button waits for the ring to stop; until then the countdown stays in its place.
    const bool isClaimable = event->CanClaimProgressReward() && !ring->Animating();
    openButton->SetActive(isClaimable);
    countdownRoot->SetActive(!isClaimable);
}

// ---- After a won stage ----

std::optional<int> VIPLeagueHUD::TryGetWonTrophies() { return event ? event->TryGetWonTrophies() : std::nullopt; }

void VIPLeagueHUD::ShowWonTrophies() {
    if (!event) return;
    event->OnWonTrophiesShown();
    ring->MoveTo(event->GetNormalisedProgress(/*withoutNewTrophies=*/false), 1);
}

// ---- A tap ----

void VIPLeagueHUD::OnPressed() {
    if (!event || !event->IsVisible() || !HomeServices::Current().TakesPresses()) return;
    Ref<IDeferredConnector> connector = Project().DeferredConnector;
    if (!connector || !connector->IsConnectionInProgress()) return ShowConnectionStatePopup();
    // The login can outlast this medallion, so the callback checks that it still exists.
    auto goOn = [self = Ref(this)] {
        if (self) self->ShowConnectionStatePopup();
    };
    AwaitingConnectionPopup::OpenUntilConnected(*connector, goOn, "Heading[EOCEvent_Title]");
}

static void ReportTapOfNewcomer(const std::string& context) {
    Fire(EventInteractionSignal{"eoc_league", context, 1, 0, "PopupClosed"});
}

void VIPLeagueHUD::ShowConnectionStatePopup() {
    // Asked again, as the event may have gone or become hidden while the login was awaited.
    if (!event || !event->IsVisible()) return;
    // A league ranked on the device counts as online, whatever the state of the event service.
    const bool isOnline = event->IsSimulated() || !Project().EventService->IsOffline();
    Ref<EndOfContentGMCEvent> league = event->League();
    // Comes first, so this branch asks neither for a connection nor for progress. If the claim
    // gives no reward, the tap opens nothing.
    if (event->CanClaimProgressReward()) {
        if (auto reward = event->ClaimReward()) OpenHamper(*reward);
    } else if (event->GetProgress() == 0 && isOnline) {
        EndOfContentStartPopup::Open()->OnPopupClosed.Add(this,
                                                          [] { ReportTapOfNewcomer("MedallionTappedWhileUnranked"); });
    } else if (event->GetProgress() == 0) {
        auto popup = CurrentScene().PopupManager->OpenAbove<NoConnectionPopup>("Info[EOCEvent_NoInternetJoin]");
        popup->OnPopupClosed.Add(this, [] { ReportTapOfNewcomer("MedallionTappedWhileNoConnection"); });
    } else if (event->IsSimulated()) {
        auto popup = LoadScreen<SimulatedLeaguePopup>(SimulatedLeaguePopup::PopupPath);
        popup->SetupRunning(event);
        CurrentScene().PopupManager->Open(popup);
    } else if (league && isOnline) {
        league->OpenFor("MedallionTappedWhileRanked");
    } else {
        NoConnectionPopup::Open("Info[EOCEvent_NoInternetAlreadyParticipating]");
    }
}

void VIPLeagueHUD::OpenHamper(int rewardId) {
    auto popup = LoadScreen<EndOfContentRewardHamperPopup>(EndOfContentRewardHamperPopup::PopupPath);
    popup->SetupReward(rewardId);
    // Reads the progress afresh after the reveal, so that ring and button no longer show the state
    // before the claim.
    popup->OnRevealRewards.Add(this, &VIPLeagueHUD::Setup);
    CurrentScene().PopupManager->Open(popup);
}

void VIPLeagueHUD::Describe(Fields& fields) {
    fields("timeLabel", timeLabel).Required();
    fields("positionLabel", positionLabel).Required();
    fields("countdownRoot", countdownRoot).Required();
    fields("openButton", openButton).Required();
    fields("ring", ring).Required();
    fields.Operation("OnPressed", &VIPLeagueHUD::OnPressed).Required();
}
