/*
 * Fills the popups that lead a player through a race and writes their texts from the event they
 * share. The start popup begins the race and hands over to the main one, where a change of the
 * race sends the lanes running. lanesRunning counts those on their way, and medals and result wait
 * until it is back at zero.
 */
#include "RacePopups.h"

#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/social/SocialServices.h"
#include "packages/profanityfilterservice/MuteService.h"

using namespace LocalisationUtils;

// ---- Before a race ----

void CompetitiveRaceStartPopup::OnSetup() {
    // The index counts from 0 and the texts from 1, so index 0 looks up
    // LeaderboardPosition_Abbrv_1 and gets the introduction for a first race.
    const int race = event->Race.Index() + 1;
    const std::string ordinal = fmt::format("Dialogue[LeaderboardPosition_Abbrv_{}]", race);
    description->text = ReplaceNamedParamsFromKeyInText(
        event->Text(race == 1 ? "startDescLabelRel" : "startDescNewRaceLabelRel"),
        {{"NumberRace", GetLocalisedTextFromKey(ordinal)}, {"LevelGoal", event->RaceGoal()}});
    CountTo(event->EndTime, event->Text("endsInLabelRel"), event->Text("endedLabelRel"));
}

static void ReportGift(const std::vector<RewardPayout>& gift) {
    GiftClaimedSignal claimed{.Context = "CompRaceEventEntry"};
    for (const RewardPayout& payout : gift) claimed.AddPayout(payout.name, payout.quantity);
    if (!gift.empty()) Fire(claimed);
}

void CompetitiveRaceStartPopup::Report() {
    // The outcome goes back to PopupClosed as it is read, so a later report can't repeat
    // RaceStarted.
    if (event) Fire(JoinEventPopupSignal{event->AnalyticName(), context, std::exchange(outcome, "PopupClosed")});
    EventPopup::Report();
}

void CompetitiveRaceStartPopup::StartRace() {
    if (event->CanStartRace()) {
        outcome = "RaceStarted";
        const std::vector<RewardPayout> gift = event->StartRace();
        ReportGift(gift);
        // Holds the event by a reference of its own, since it may run when this popup has closed.
        auto showRace = [event = event] {
            if (event) event->OpenMainPopup("RaceStarted");
        };
        Ref<IHomeScreenContext> home = HomeServices::Current().screen;
        // Without a gift, or without a home screen to receive it, the race opens once this popup
        // has closed. Otherwise the payout collection is given the call.
        if (gift.empty() || !home)
            OnPopupClosed.Add(this, showRace);
        else
            RewardServices::Current().payouts->CollectPayouts(gift, {rewardCollectionStartPosition->Bounds().Center()},
                                                              &home->PlayButtonObject(), showRace);
    }
    // Comes last, because the outcome and the handler for the closing must be in place by now.
    OnCloseButtonPressed();
}

void CompetitiveRaceStartPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("description", description).Required();
    fields("rewardCollectionStartPosition", rewardCollectionStartPosition).Required();
    fields.Operation("StartRace", &CompetitiveRaceStartPopup::StartRace).Required();
}

// ---- The race ----

void CompetitiveRaceEventMainPopup::OnSetup() {
    description->text = GetLocalisedTextWithSingleParamFromKey(event->Text("raceDescLabelRel"), event->RaceGoal());
    infoText->text = event->Text("raceInfoLabelRel");
    CountTo(event->EndTime, event->Text("endsInLabelRel"), event->Text("endedLabelRel"));
    const std::vector<RankView::Entry> rows = event->Rows();
    // Lane, racer and row belong together by index, so Rows and Racers must keep the same order.
    // Lanes without a row are switched off.
    for (std::size_t i = 0; i < lanes.size(); ++i) {
        lanes[i]->Object().SetActive(i < rows.size());
        if (i >= rows.size()) continue;
        lanes[i]->Setup(*event, event->Race.Racers()[i], rows[i]);
        lanes[i]->OnFinishAnimationAction.Add(this, &CompetitiveRaceEventMainPopup::ReduceTrackUpdating);
    }
    infoPanel->SetActive(false);
    confetti->SetActive(false);
    // Keeps the claim button hidden for now, even after a race that has ended, because isIntroOver
    // is still false.
    ShowResult();
    event->Race.Changed.Add(this, &CompetitiveRaceEventMainPopup::UpdateDonkeysAndEntries);
    SocialServices::Current().mutes->OnPlayerMutedChanged.Add(this, &CompetitiveRaceEventMainPopup::ShowNames);
    OnIntroFinished.Add(this, [this] {
        // Must be set first, or the update would return at once. Changes that came during the
        // intro are caught up with here.
        isIntroOver = true;
        UpdateDonkeysAndEntries();
    });
}

void CompetitiveRaceEventMainPopup::ShowNames() {
    if (!event) return;
    const std::vector<RankView::Entry> rows = event->Rows();
    for (std::size_t i = 0; i < std::min(lanes.size(), rows.size()); ++i) lanes[i]->ShowName(rows[i].name);
}

void CompetitiveRaceEventMainPopup::UpdateDonkeysAndEntries() {
    if (!isIntroOver) return;
    const std::vector<Racer>& racers = event->Race.Racers();
    for (std::size_t i = 0; i < std::min(lanes.size(), racers.size()); ++i)
        if (lanes[i]->Object().IsActiveSelf() && lanes[i]->GoTo(racers[i])) ++lanesRunning;
    event->Race.NoteShown();
    // If nobody moves, no arrival will come, so medals and result are brought up to date directly.
    if (lanesRunning == 0) ReduceTrackUpdating();
}

// The medals change hands when all have arrived.
void CompetitiveRaceEventMainPopup::ReduceTrackUpdating() {
    // With two running, the first arrival makes 1 and stops here, and the second makes 0 and goes
    // on. The direct call from UpdateDonkeysAndEntries makes -1, which the next line sets back to
    // 0.
    if (--lanesRunning > 0) return;
    lanesRunning = 0;
    for (const auto& lane : lanes)
        if (lane->Object().IsActiveSelf()) lane->UpdateMedal();
    ShowResult();
    confetti->SetActive(event->Race.IsWon());
}

void CompetitiveRaceEventMainPopup::ShowResult() {
    // An ended race isn't enough: the result would give away the end while racers are still on
    // their way.
    const bool isDone = event->IsInState(RaceStates::RewardToClaim) && lanesRunning == 0 && isIntroOver;
    claimButton->SetActive(isDone);
    if (!isDone) return;
    description->text = event->Text(event->Race.IsWon() ? "raceWonLabelRel" : "raceLostLabelRel");
    ShowEventPicture(*herald, event->Picture("RaceOverHeraldImageRel"));
}

void CompetitiveRaceEventMainPopup::OnCloseButtonPressed() {
    // The claim button passes here too, so an ended race leads to its prize either way. IsClosing
    // keeps a press during the closing from presenting it again.
    if (!IsClosing() && event && event->IsInState(RaceStates::RewardToClaim)) (void)event->PresentPrize();
    PopupOf::OnCloseButtonPressed();
}

void CompetitiveRaceEventMainPopup::InitWithSpoofData() {
    if (Ref<CompetitiveRaceEvent> sample = SampleOf<CompetitiveRaceEvent>()) sample->Race.MakeUp();
    PopupOf::InitWithSpoofData();
}

void CompetitiveRaceEventMainPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("lanes", lanes).Required();
    fields("description", description).Required();
    fields("infoText", infoText).Required();
    fields("herald", herald).Required();
    fields("infoPanel", infoPanel).Required();
    fields("claimButton", claimButton).Required();
    fields("confetti", confetti).Required();
    fields.Operation("ShowInfoPanel", &CompetitiveRaceEventMainPopup::ShowInfoPanel).Required();
    fields.Operation("OnClaimButtonPressed", &CompetitiveRaceEventMainPopup::OnClaimButtonPressed).Required();
}

// ---- Before and after all races ----

void CompetitiveRaceEventEndPopup::OnSetup() {
    Fill({.banner = event->Picture("EventEndedImageRel"),
          .title = event->Text("eventTitleLabelRel"),
          .description = event->Text("raceEndedLabelRel"),
          .ended = event->Text("endedLabelRel")});
}

void CompetitiveRaceEventErrorPopup::OnSetup() {
    Fill({.banner = event->Picture("ErrorPopupIconImageRel"),
          .title = event->Text("raceErrorTitleLabelRel"),
          .description = event->Text("raceErrorDescLabelRel")});
}

bool CompetitiveRaceEventErrorPopup::IsWaiting() const {
    // An active event also counts as waiting while its next race can't begin. Only the race event
    // knows that, hence the cast.
    return event->IsInState(RaceStates::Connecting) || event->IsInState(RaceStates::Registering)
           || (event->IsInState(EventStates::Active) && !event.As<CompetitiveRaceEvent>()->CanStartRace());
}
