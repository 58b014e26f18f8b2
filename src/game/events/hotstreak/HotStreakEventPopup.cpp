/*
 * Fills the two popups of a hot streak with the pictures and texts of its event. The start popup
 * explains the rules and leads into a level. The league popup also builds the tower at the tier
 * last seen, then moves it to the present one after a short delay, and leaves the rest to
 * RankedEventPopup.
 */
#include "HotStreakEventPopup.h"

#include "game/events/popups/EventPicture.h"

// ---- Its start ----

void HotStreakEventStartPopup::OnSetup() {
    context = "StartPopup/StartPopup";
    ShowEventPicture(*body, event->Picture("startPopupPanelRel"));
    ShowEventPicture(*ribbon, event->Picture("startPopupTitleRibbonRel"));
    description->text = event->TextForPlayer("startPopupDescriptionLabelRel", "startPopupDescriptionLabelEocRel");
    infoText->text = event->TextForPlayer("tooltipInfoLabelRel", "tooltipInfoLabelEocRel");
    HotStreakTower::PutIn(*towerRoot, event->Name("towerFileNameRel"), "StartPopUpSandwich");
    CountTo(event->EndTime, event->Text("endsInLabelRel"), event->Text("endedLabelRel"));
}

void HotStreakEventStartPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("body", body).Required();
    fields("ribbon", ribbon).Required();
    fields("towerRoot", towerRoot).Required();
    fields("description", description).Required();
    fields("infoText", infoText).Required();
    fields.Operation("OnPlayButtonPressed", &HotStreakEventStartPopup::CloseAndPlay).Required();
}

// ---- The league ----

void HotStreakEventPopup::OnSetup() {
    HotStreakEvent& streak = *event.As<HotStreakEvent>();
    ShowEventPicture(*body, streak.Picture("leaderboardPopupPanelRel"));
    ShowEventPicture(*ribbon, streak.Picture("leaderboardPopupTitleRibbonRel"));
    description->text = streak.TextForPlayer("mainDescLabelRel", "mainDescLabelEocRel");
    infoText->text = streak.TextForPlayer("tooltipInfoLabelRel", "tooltipInfoLabelEocRel");
    CountTo(streak.EndTime, streak.Text("endsInLabelRel"), streak.Text("endedLabelRel"));
    ShowTower(streak);
    RankedEventPopup::OnSetup();
}

void HotStreakEventPopup::Report() {
    // Set before the base reports, so that a result and a running league can be told apart.
    context = ShowsResult() ? "EndPopup" : "MainPopup";
    RankedEventPopup::Report();
}

void HotStreakEventPopup::ShowTower(HotStreakEvent& streak) {
    // The old tier must be read before the sync at the end overwrites it. The routine gets both
    // tiers by value, so the sync doesn't disturb its wait. If tier 3 was seen and the streak is
    // now at 0, the tower stands at 3 and then falls; opened again, it stands at 0 with no
    // movement.
    const int from = streak.TierLastSeen();
    tower.Build(streak, *ovenRoot, *towerRoot, from);
    StartRoutine(MoveTower(from, streak.Tier()));
    streak.SyncSeenAndCurrentTier();
}

Routine HotStreakEventPopup::MoveTower(int from, int to) {
    // With no change there is neither a wait nor a sound.
    if (from == to) co_return;
    co_await Seconds(towerAnimationDelaySeconds);
    PlaySoundEffect(to < from ? towerCollapseAudioEvent : "ui/hotStreak_build");
    tower.MoveTo(to);
}

void HotStreakEventPopup::Describe(Fields& fields) {
    RankedEventPopup::Describe(fields);
    fields("body", body).Required();
    fields("ribbon", ribbon).Required();
    fields("towerRoot", towerRoot).Required();
    fields("ovenRoot", ovenRoot).Required();
    // Not required, as it has a default in the class.
    fields("towerAnimationDelaySeconds", towerAnimationDelaySeconds);
    fields("towerCollapseAudioEvent", towerCollapseAudioEvent).Required();
}
