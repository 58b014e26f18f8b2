/*
 * A popup with a single label, whose text is set on opening, so that one prefab serves different
 * reasons.
 */
#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Says why something needs the internet.
class NoConnectionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AdNoConnectionPopup_DynamicTextVariant";
    static void Open(const std::string& textKey);  // above the current popup

    void Setup(const std::string& text) { description->text = text; }
    void InitWithSpoofData() override { Setup("Info[Generic_ConnectToContinue]"); }
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        // Setup writes to the label without testing it, so the prefab has to provide one.
        fields("description", description).Required();
    }

private:
    Ref<Label> description;
};
