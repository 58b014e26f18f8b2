/*
 * Reminds the player to allow notifications when a reminder is due. Run either shows the info
 * popup, if the player doesn't want notifications at present, or goes straight to the device's own
 * request. The popup's presenter listens to its events: accepting leads to the request and then to
 * closing, and closing marks the reminder as seen and reports the outcome.
 */
#include "NotificationsReminderFlow.h"

#include "NotificationPreference.h"
#include "NotificationsInfoPopup.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/menu/steps/StepWaits.h"

NotificationsInfoPopupPresenter::NotificationsInfoPopupPresenter(const NotificationServices& services,
                                                                 NotificationsInfoPopup& view, std::string context)
    : services(services),
      view(view),
      context(std::move(context)) {
    view.OnPopupClosed.Add(this, &NotificationsInfoPopupPresenter::OnPopupClosed);
    // The event can't wait for a task, so the task is started and left to run.
    view.AcceptPressed.Add(this, [this] { (void)OnAcceptPressed(); });
}

Task<> NotificationsInfoPopupPresenter::OnAcceptPressed() {
    Ref<NotificationsInfoPopup> popup = &view;  // it owns this, and may close while the device asks
    // The player's wish is stored before the device is asked, so it stands whatever the answer is.
    LocalSaveData::SetNotificationsOff(false);
    if (services.remote.CanRequestNotificationPermission())
        co_await services.remote.RequestPermissionForNotifications();
    // The reference is empty if the popup has gone in the meantime. Closing comes after the
    // request, so that OnPopupClosed reads the new permission.
    if (popup) popup->OnCloseButtonPressed();
}

// Runs after accepting as well as after a plain close, so either way the reminder counts as seen.
void NotificationsInfoPopupPresenter::OnPopupClosed() {
    services.reminders.SetReminderSeen();
    // The outcome is the permission at this moment, not the button: a player who accepts here but
    // refuses the device counts as "Disagree".
    const char* outcome = services.remote.HasNotificationPermission() ? "Agree" : "Disagree";
    Fire(GenericEventSignal{"notif_popup_shown", {{"context", context}, {"outcome", outcome}}});
}

Routine NotificationsReminderFlow::Run() {
    const bool isWanted = services.local.isWanted();
    if (!services.local.Enable || !services.reminders.IsReminderDue()) co_return;
    if (!isWanted) {
        co_await Announce([this] {
            auto popup = LoadScreen<NotificationsInfoPopup>(NotificationsInfoPopup::PopupPath);
            // The presenter is attached before the popup is handed over, so no press or close is
            // missed.
            popup->presenter =
                std::make_shared<NotificationsInfoPopupPresenter>(services, *popup, "notif_reminder_flow");
            return popup;
        });
    } else if (services.remote.CanRequestNotificationPermission() && services.reminders.IsRepeatedReminderDue()) {
        // No popup of the game closes on this path, so the reminder is marked here. It happens
        // before the wait and thus counts even if the routine doesn't get past it.
        services.reminders.SetReminderSeen();
        co_await services.remote.RequestPermissionForNotifications();
    }
}
