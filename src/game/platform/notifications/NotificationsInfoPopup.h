/*
 * Shows why notifications are useful and turns a press of its accept button into the event
 * AcceptPressed. What follows from it is up to the presenter, which the popup keeps alive.
 */
#pragma once
#include "game/framework/popups/AbstractPopupController.h"

class NotificationsInfoPopupPresenter;

// Tells the player what notifications are for, and offers to switch them on.
class NotificationsInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/NotificationsInfoPopup";
    Event<> AcceptPressed;
    // The popup owns its presenter, which in turn holds a plain reference to the popup. A
    // shared_ptr can be destroyed here although the class is only declared.
    std::shared_ptr<NotificationsInfoPopupPresenter> presenter;

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("OnAcceptPressed", &NotificationsInfoPopup::OnAcceptPressed).Required();
    }

private:
    void OnAcceptPressed() { AcceptPressed.Raise(); }
};
