/*
 * Shows a ranked event in one popup with two faces: the board while the event runs, and the podium
 * with claim or continue after its end. Update notices the change and calls ShowFace, which sets
 * the buttons and scenes; ShowRows fills the table whenever the board or the muted players change.
 * Closing the ended face starts the event's presentation of prizes, which the popup doesn't wait
 * for.
 */
#include "RankedEventPopup.h"

#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/RandomisedNamesConfig.h"
#include "packages/profanityfilterservice/MuteService.h"

void RankedEventPopup::InitWithSpoofData() { SetupSample<RankedEvent>(); }

// Makes a hundred players for a sample, best first, with the player himself at rank 7. The score
// falls with the square of the distance from the last rank: 4 * 93 * 93 / 10 = 3459 for him, and 0
// for rank 100.
void RankedEventPopup::MakeUpRanks(RankedEvent& event) {
    static constexpr const char* faces[] = {"fox", "panda", "frog", "rabbit", "koala", "bear", "tiger", "mouse"};
    constexpr int count = 100, own = 7;
    LeaderboardRanks& ranks = event.Leaderboard->LeaderboardRanksData;
    for (int rank = 1; rank <= count; ++rank) {
        const Json profile = {{"display-name", SocialServices::Current().names->GetNameWithSeed(rank)},
                              {"icon", faces[rank % std::size(faces)]},
                              {"level", 3 + rank * 7 % 40}};
        ranks.scores.push_back({.playerProfile = profile,
                                .rank = rank,
                                .rankedScore = 4 * (count - rank) * (count - rank) / 10,
                                .currentPlayer = rank == own});
    }
    // HasRows() looks at this result, not at the scores, so without it the table would stay empty.
    ranks.Result = TaskWrapperResult::Succeeded;
}

void RankedEventPopup::OnSetup() {
    event->Board.Changed.Add(this, &RankedEventPopup::ShowRows);
    SocialServices::Current().mutes->OnPlayerMutedChanged.Add(this, &RankedEventPopup::ShowRows);
    ranks->retry.Add(this, [this] { (void)event->Board.Refresh(); });
    // Picks the face at once, so that the popup doesn't appear without one until its first frame.
    Update(0);
}

void RankedEventPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    if (!event || IsClosing()) return;
    const bool isNowEnded = showsEnd || event->Category() == EventStateCategory::Ending;
    // Only a change of face gets through, because ShowFace also closes the info panel and fills
    // the table again.
    if (isEnded != isNowEnded) ShowFace(isNowEnded);
    // Asked with every update, so the table turns from loading to failed, and back after a retry,
    // without an event of its own.
    if (!event->HasRows()) event->Board.IsRefreshing() ? ranks->ShowLoading() : ranks->ShowFailed();
}

void RankedEventPopup::ShowFace(bool isNowEnded) {
    // Has to be set before ShowRows is called below, which reads it to decide about the podium.
    isEnded = isNowEnded;
    const bool hasWon = isNowEnded && !event->ClaimablePrizes().empty();
    runningScene->SetActive(!isNowEnded);
    runningFace->SetActive(!isNowEnded);
    endedFace->SetActive(isNowEnded);
    closeButton->SetActive(!isNowEnded);
    // After the end exactly one of claim and continue is there; while the event runs there is
    // neither, but the close button.
    claimButton->SetActive(hasWon);
    if (hasWon) prizeLabel->text = ClaimText();
    continueButton->SetActive(isNowEnded && !hasWon);
    fireworks->SetActive(hasWon);
    infoButton->SetActive(!isNowEnded);
    infoPanel->SetActive(false);
    ShowRows();
}

void RankedEventPopup::ShowRows() {
    if (!event || !event->HasRows()) return;
    const std::vector<RankedRow> rows = Rows();
    if (*isEnded) ShowOnPodium(*podium, rows);
    ranks->Show(rows);
}

// Serves the close and the claim button alike. The outcome is chosen before PresentPrizes, as
// paying changes what is claimable. Without a prize the call is still needed, since it is what
// finishes the event. IsClosing() keeps a second press from starting this again.
void RankedEventPopup::OnCloseButtonPressed() {
    if (!IsClosing() && event && event->Category() == EventStateCategory::Ending) {
        if (!event->ClaimablePrizes().empty()) outcome = ClaimOutcome();
        (void)event->PresentPrizes();
    }
    PopupOf::OnCloseButtonPressed();
}

// Leaving a result this way must do the same as its button; otherwise the prizes would not be
// presented.
void RankedEventPopup::Escape() {
    if (ShowsResult())
        OnCloseButtonPressed();
    else
        PopupOf::Escape();
}

void RankedEventPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("showsEnd", showsEnd);
    fields("runningScene", runningScene).Required();
    fields("runningFace", runningFace).Required();
    fields("endedFace", endedFace).Required();
    fields("closeButton", closeButton).Required();
    fields("claimButton", claimButton).Required();
    fields("prizeLabel", prizeLabel).Required();
    fields("continueButton", continueButton).Required();
    fields("infoButton", infoButton).Required();
    fields("infoPanel", infoPanel).Required();
    fields("infoText", infoText).Required();
    fields("description", description).Required();
    fields("fireworks", fireworks).Required();
    fields("ranks", ranks).Required();
    fields("podium", podium).Required();
    // The claim button has no method of its own: its operation leads to OnCloseButtonPressed,
    // which tells from the event's state what to do.
    fields.Operation("OnClaimButtonPressed", &RankedEventPopup::OnCloseButtonPressed).Required();
    fields.Operation("ShowInfoPanel", &RankedEventPopup::ShowInfoPanel).Required();
}
