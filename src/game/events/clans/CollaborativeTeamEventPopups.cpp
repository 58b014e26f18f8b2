/*
 * Fills the popups of a clan's shared goal: the main one with its chests and ranks, and two
 * smaller ones that share a layout and differ in their words and their button. The main popup
 * draws the bar once at setup, then listens to the board and draws it again when the clan's stars
 * differ from the number the player last saw. That saved number ties popup, bar and chests
 * together, so it is written only after the bar has read it. Sample data for previews is made up
 * here too.
 */
#include "CollaborativeTeamEventPopups.h"

#include "game/events/popups/EventPicture.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"

// ---- The goal ----

static std::string TextWithGoal(const CollaborativeTeamEvent& event, const char* key) {
    // The last chest asks for the most stars, so its number stands for the whole goal. The list
    // must not be empty, as back() has no meaning then.
    return LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(event.Text(key), event.Chests().back().stars);
}

void CollaborativeTeamEventMainPopup::OnSetup() {
    RankedEventPopup::OnSetup();
    Ref<CollaborativeTeamEvent> goal = event.As<CollaborativeTeamEvent>();
    const ClanDataModel clan = goal->IsInClan() ? goal->OwnClan() : SampleClan();
    const bool isOver = goal->Category() == EventStateCategory::Ending;  // perhaps before its time
    // An event that ends early still has its EndTime ahead and would go on counting down.
    // StartTime has passed by then, so the ended label is due at once.
    CountTo(isOver ? goal->StartTime : goal->EndTime, goal->Text("eventEndsInLabelRel"),
            goal->Text("eventEndedLabelRel"));
    description->text = TextWithGoal(*goal, "eventStartPopupDescriptionLabelRel");
    infoText->text = TextWithGoal(*goal, "toolTipDescriptionLabelRel");
    ShowEventPicture(*ribbon, goal->Picture("topRibbonImageRel"));
    clanName->text = ShownName(clan);
    clanBadge->picture = SocialServices::Current().badges->PictureOf(clan.image);
    for (const auto& chest : progressBar->chests)
        chest->OnClaim.Add(this, &CollaborativeTeamEventMainPopup::HandleReward);
    ShowProgress();
    goal->Board.Changed.Add(this, &CollaborativeTeamEventMainPopup::FollowProgress);
}

void CollaborativeTeamEventMainPopup::ShowProgress() {
    // The bar and its chests read LastSeenProgress while they are being shown, so NoteSeen has to
    // come last. The other way round, the old and new numbers would be equal and the bar would
    // jump instead of running.
    Ref<CollaborativeTeamEvent> goal = event.As<CollaborativeTeamEvent>();
    progressBar->Show(goal);
    goal->NoteSeen();
}

void CollaborativeTeamEventMainPopup::FollowProgress() {
    Ref<CollaborativeTeamEvent> goal = event.As<CollaborativeTeamEvent>();
    // A board change that leaves the clan's stars as they were stops here, or the bar would be set
    // up again for nothing. After ShowProgress the two numbers agree again.
    if (!goal || IsClosing() || goal->ClanStars() == goal->LastSeenProgress()) return;
    // This has to precede ShowProgress, because a chest asks only once, in its Setup, whether its
    // reward is claimable.
    goal->Progress.Update();  // which makes the chests ready that the clan has now reached
    ShowProgress();
}

static constexpr int sampleMembers = 12;

static void MakeUpClan(RankedEvent& event) {
    // The number of participants decides how many stars the chests ask for, so a sample needs it
    // before the goal is read.
    auto& league = event.GetSavedDataOfType<SavedDataTeamLeaderboard>();
    league.LeaderboardUrl = "sample";
    league.ParticipantsCount = sampleMembers;
}

void CollaborativeTeamEventMainPopup::MakeUpRanks(RankedEvent& shown) {
    RankedEventPopup::MakeUpRanks(shown);
    MakeUpClan(shown);
    std::vector<ScoreModel>& scores = shown.Leaderboard->LeaderboardRanksData.scores;
    scores.resize(sampleMembers);
    // A row of rank 1 gets 22 stars, one of rank 12 gets none. The list has been resized first, so
    // that its length agrees with the participants in MakeUpClan.
    for (ScoreModel& score : scores) score.rankedScore = 2 * (sampleMembers - score.rank);
    shown.Progress.Update();  // which makes the first chest ready
}

std::string CollaborativeTeamEventMainPopup::ClaimText() const {
    constexpr int placesWithName = 5;
    // Only places up to the fifth have a text of their own: place 3 asks for the key ending in
    // "Abbrv_3", place 6 takes the general text. With chest prizes still waiting, the general text
    // is used as well.
    if (event->Place() > placesWithName || !event.As<CollaborativeTeamEvent>()->HasOnlyPrizeOfPlace())
        return RankedEventPopup::ClaimText();
    const std::string place = fmt::format("Dialogue[LeaderboardPosition_Abbrv_{}]", event->Place());
    return LocalisationUtils::GetLocalisedTextFromKey("Prompt[DreamTeamChallenge_ClaimRewardXPrize]",
                                                      {LocalisationUtils::GetLocalisedTextFromKey(place)});
}

// After the end the prizes come one after the other.
void CollaborativeTeamEventMainPopup::HandleReward(const std::string& rewardId) {
    if (IsClosing() || !event) return;
    outcome = "ClaimButtonPressed";
    // While the event runs, the pressed chest is paid by PresentChest, which is not waited for.
    // Once the event is ending, the press merely closes this popup.
    if (event->Category() != EventStateCategory::Ending)
        (void)event.As<CollaborativeTeamEvent>()->PresentChest(rewardId);
    OnCloseButtonPressed();
}

void CollaborativeTeamEventMainPopup::OnTeamInfoPressed() {
    if (event)
        (void)SocialServices::Current().clanFlow->TryShowRemoteClanInfoPopup(
            event.As<CollaborativeTeamEvent>()->OwnClan().id, "MyClanInfoPanel");
}

void CollaborativeTeamEventMainPopup::Describe(Fields& fields) {
    RankedEventPopup::Describe(fields);
    fields("progressBar", progressBar).Required();
    fields("clanName", clanName).Required();
    fields("clanBadge", clanBadge).Required();
    fields("ribbon", ribbon).Required();
    fields.Operation("OnTeamInfoPressed", &CollaborativeTeamEventMainPopup::OnTeamInfoPressed).Required();
}

// ---- Before it ----

void CollaborativeTeamEventJoinStartPopup::InitWithSpoofData() {
    // The size is set before SetupSample, since the start popup writes the stars of the last chest
    // into its text.
    if (Ref<CollaborativeTeamEvent> sample = SampleOf<CollaborativeTeamEvent>())
        MakeUpClan(*sample);  // whose size decides how many stars are asked for
    SetupSample<CollaborativeTeamEvent>();
}

void CollaborativeTeamEventJoinStartPopup::OnSetup() {
    Ref<CollaborativeTeamEvent> goal = event.As<CollaborativeTeamEvent>();
    // Words is the part that the two derived popups supply; the rest of the layout is the same for
    // both.
    Fill({goal->Picture("eventStartPopupBannerImageRel"), goal->Text("eventMainPopupTitleLabelRel"), Words(*goal)});
    ShowEventPicture(*ribbon, goal->Picture("topRibbonImageRel"));
    ShowEventPicture(*body, goal->Picture("startPopupBackgroundPanelImageRel"));
    CountTo(goal->EndTime, goal->Text("eventEndsInLabelRel"), goal->Text("eventEndedLabelRel"));
}

void CollaborativeTeamEventJoinStartPopup::Describe(Fields& fields) {
    BaseEventPopup::Describe(fields);
    fields("ribbon", ribbon).Required();
    fields("body", body).Required();
}

std::string CollaborativeTeamEventStartPopup::Words(const CollaborativeTeamEvent& goal) const {
    return TextWithGoal(goal, "eventStartPopupDescriptionLabelRel");
}

// Children have no chat.
std::string CollaborativeTeamEventJoinPopup::Words(const CollaborativeTeamEvent& goal) const {
    return goal.Text(SocialServices::Current().clans->MayWrite() ? "teamEventJoinClanDescriptionLabelRel"
                                                                 : "teamEventJoinClanDescriptionNoChatLabelRel");
}

void CollaborativeTeamEventJoinPopup::OnContinueButtonPressed() {
    outcome = "ViewTeams";
    OnCloseButtonPressed();
    // The event is used after the closing has been asked for, so closing must not clear it.
    event.As<ClanEvent>()->ShowClans();
}
