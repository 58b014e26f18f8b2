/*
 * Shows how many wins the next ticket still needs and how long the event lasts. Setup draws the
 * starting point, and OnShow then starts the filling, which ends at the progress of the last win.
 * Setup has to come first, since without an event nothing is filled.
 */
#include "GiveawayProgressionEventProgressBarView.h"

#include "GiveawayPopups.h"
#include "engine/Engine.h"

void GiveawayProgressionEventProgressBarView::Setup(Ref<GiveawayProgressionEvent> shown, bool waitForAnimation) {
    event = shown;
    EventSkin::Dress(Object(), *event);
    // To animate, the bar starts one win back. With a goal of 3 and a ticket just made,
    // ProgressOfLastWin is 3, so it starts at 2 and Fill brings it to 3.
    bar->Show(waitForAnimation ? event->ProgressOfLastWin() - 1 : event->TicketProgress(), event->TicketGoal());
    timeLeft->SetupTimerVerbose([event = event] { return event ? event->EndTime - event->Now() : Duration(); },
                                TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void GiveawayProgressionEventProgressBarView::OnShow() { StartRoutine(Fill()); }

Routine GiveawayProgressionEventProgressBarView::Fill() {
    co_await Seconds(pauseBeforeFilling);
    // The event may have gone during the pause.
    if (!event) co_return;
    const int progress = event->ProgressOfLastWin(), goal = event->TicketGoal();
    bar->FillTo(progress, goal, [this, isTicket = progress >= goal] {
        if (!isTicket) return;
        ticket->Play("RWGProgressionTicketUnlockCeremony");
        Engine::Current().sounds.Play("ui/dailyReward_open");
    });
}

void GiveawayProgressionEventProgressBarView::OnInfoButtonPressed() {
    if (event) GiveawayProgressionEventInfoPopup::Open(*event);
}

void GiveawayProgressionEventProgressBarView::Describe(Fields& fields) {
    fields("bar", bar).Required();
    fields("timeLeft", timeLeft).Required();
    fields("ticket", ticket).Required();
    fields("pauseBeforeFilling", pauseBeforeFilling);
    fields.Operation("OnInfoButtonPressed", &GiveawayProgressionEventProgressBarView::OnInfoButtonPressed).Required();
}
