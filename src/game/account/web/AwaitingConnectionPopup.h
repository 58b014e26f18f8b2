#pragma once
#include "engine/Widgets.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/AbstractPopupController.h"

// Shown in place of an action that needs the server, while the login of the start-up is still under way:
//     if (connector->IsConnectionInProgress()) return AwaitingConnectionPopup::OpenUntilConnected(*connector, action);
// The action follows when that has ended, whatever its result, unless the player has given it up meanwhile.
class AwaitingConnectionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ServerConnectionPopup";
    static void OpenUntilConnected(IDeferredConnector& connector, std::function<void()> action,
                                   const std::string& titleKey = "Header[Connecting]");

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields("title", title).Required();
    }

private:
    void OnConnected();
    std::function<void()> action;
    Ref<Label> title;
};
