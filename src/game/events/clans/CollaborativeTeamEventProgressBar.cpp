/*
 * Draws a clan's way to its chests and lets each chest open at the moment the bar passes it. Show
 * sets up the chests, puts the bar at the last seen stars and starts a routine that counts up to
 * the present number. Every step goes through SetFill, which also tells the chests how far the bar
 * has come.
 */
#include "CollaborativeTeamEventProgressBar.h"

#include "game/events/popups/EventPicture.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"

// ---- A chest ----

void CollaborativeTeamEventRewardChestView::Setup(const CollaborativeTeamEvent& event, int index) {
    // A copy, so that chest stays valid even if a later call on the event changes its mutable
    // list.
    const std::vector<CollaborativeTeamEvent::Chest> all = event.Chests();
    const auto& chest = all.at(std::size_t(index));
    const int last = int(all.size()) - 1;
    rewardId = chest.rewardId;
    goal = chest.stars;
    isReached = event.Progress.IsClaimable(rewardId);
    ShowEventPicture(*chestImage, event.Picture(index == last ? "rewardChestBigImageRel" : "rewardChestImageRel"));
    goalText->text = LocalisationUtils::GetLocalisedDouble(goal);
    // Three chests give the positions 0, 0.5 and 1; a single one would divide by zero.
    rewardTooltip->Setup(PayoutsOf(event.Progress.TryGetReward(rewardId)->credits), float(index) / float(last));
    claimedTick->SetActive(event.Progress.IsClaimed(rewardId));
    // A chest for 40 stars, last seen at 30 with the clan now at 45, stays closed here and opens
    // when the bar counts past 40.
    SetClaimable(isReached && event.LastSeenProgress() >= goal);
}

void CollaborativeTeamEventRewardChestView::OnProgressBarUpdated(int stars) {
    // Without the check of isClaimable the animation would start anew at each step of the bar.
    if (isReached && !isClaimable && stars >= goal) SetClaimable(true);
}

void CollaborativeTeamEventRewardChestView::SetClaimable(bool isNowClaimable) {
    isClaimable = isNowClaimable;
    goalLabel->SetActive(!isClaimable);
    claimLabel->SetActive(isClaimable);
    animator->Play(isClaimable ? "Claimable" : "Closed");
}

void CollaborativeTeamEventRewardChestView::OnPressed() {
    if (isClaimable)
        OnClaim.Raise(rewardId);
    else
        rewardTooltip->ShowRewards();
}

void CollaborativeTeamEventRewardChestView::Describe(Fields& fields) {
    fields("animator", animator).Required();
    fields("chestImage", chestImage).Required();
    fields("goalText", goalText).Required();
    fields("goalLabel", goalLabel).Required();
    fields("claimLabel", claimLabel).Required();
    fields("claimedTick", claimedTick).Required();
    fields("rewardTooltip", rewardTooltip).Required();
    fields.Operation("OnPressed", &CollaborativeTeamEventRewardChestView::OnPressed).Required();
}

// ---- The bar ----

void CollaborativeTeamEventProgressBar::Show(Ref<CollaborativeTeamEvent> shown) {
    event = shown;
    // The chests come first, because SetFill below already compares their goals.
    for (int index = 0; index < int(chests.size()); ++index) chests[std::size_t(index)]->Setup(*event, index);
    const int before = event->LastSeenProgress(), now = event->ClanStars();
    StopAllRoutines();
    // A routine stopped halfway never reaches its own last line, which hides the particles.
    fillParticles->SetActive(false);
    // If the clan now has fewer stars than were last seen, the bar shows the lower number and does
    // not run.
    SetFill(std::min(before, now));
    if (before < now) StartRoutine(AnimateProgress(before, now));
}

void CollaborativeTeamEventProgressBar::SetFill(int stars) {
    if (!event) return;
    // One and a half chests of three fill half of the bar.
    fillImage->fill = event->ChestsFilledBy(stars) / float(chests.size());
    // Measured from the middle: at a width of 600, a fill of 0.75 puts the particles at 150.
    fillParticles->x = (fillImage->fill - 0.5f) * fillImage->Object().Size().x;
    clanStars->text = LocalisationUtils::GetLocalisedDouble(stars);
    for (const auto& chest : chests) chest->OnProgressBarUpdated(stars);
}

Routine CollaborativeTeamEventProgressBar::AnimateProgress(int from, int to) {
    co_await Seconds(0.5);  // until the popup has come
    fillParticles->SetActive(true);
    co_await CoroutineUtils::NormalisedTimeFunction(
        1.2f, [=, this](float part) { SetFill(int(std::lerp(float(from), float(to), part))); });
    // Ends on the exact number, whatever the last step was rounded down to.
    SetFill(to);
    fillParticles->SetActive(false);
}

void CollaborativeTeamEventProgressBar::Describe(Fields& fields) {
    fields("chests", chests).Required();
    fields("fillImage", fillImage).Required();
    fields("fillParticles", fillParticles).Required();
    fields("clanStars", clanStars).Required();
}
