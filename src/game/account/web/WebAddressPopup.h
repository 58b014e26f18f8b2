#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Shows the address of a page that no browser has opened.
class WebAddressPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/WebAddressPopup";
    static void Open(const std::string& address);  // above the current popup

    void InitWithSpoofData() override { webAddress->text = "https://www.brevlin.test/terms"; }
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields("webAddress", webAddress).Required();
    }

private:
    Ref<Label> webAddress;
};
