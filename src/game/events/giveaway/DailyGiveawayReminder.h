/*
 * Passes the questions about the daily reminder on to the earliest draw that the service finds,
 * looked up afresh at each call. CreateDailyPopup takes for granted that there is one, so
 * CanShowReminderPopup has to be asked first.
 */
#pragma once
#include "GiveawayPopups.h"
#include "game/menu/services/IGiveawayReminder.h"

// Reminds the player once a day of the prize draw in which he takes part.
class DailyGiveawayReminder : public IGiveawayReminder {
public:
    explicit DailyGiveawayReminder(const EventService& service) : service(service) {}
    bool CanShowReminderPopup() const override {
        Ref<GiveawayProgressionEvent> event = Event();
        return event && event->CanShowReminderPopup();
    }
    void SetNextReminderTime() override {
        if (auto event = Event()) event->SetNextReminderTime();
    }
    Ref<AbstractPopupController> CreateDailyPopup() override {
        auto popup = LoadScreen<GiveawayProgressionEventPopup>(GiveawayProgressionEventPopup::PopupPath);
        popup->Setup(Event(), "");
        // Has to come after Setup, since Tell takes its words from the event.
        popup->Tell(GiveawayNotice::Daily);
        return popup;
    }

private:
    Ref<GiveawayProgressionEvent> Event() const { return service.GetEarliestEventByType<GiveawayProgressionEvent>(); }
    const EventService& service;
};
