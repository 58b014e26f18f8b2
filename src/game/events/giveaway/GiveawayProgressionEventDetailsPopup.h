#pragma once
#include "GiveawayProgressionEvent.h"
#include "VerifiableInputField.h"
#include "game/events/popups/EventPopup.h"

// The form by which a player enters a prize draw.  While he types, its fields stand once more in the upper half of the
// screen, which no keyboard covers.  It closes when the server has answered.
class GiveawayProgressionEventDetailsPopup : public PopupOf<GiveawayProgressionEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/GiveawayProgressionEventDetailsPopup";
    void Update(float seconds) override;
    void LateUpdate(float seconds) override;
    void OnCloseButtonPressed() override;
    void Escape() override;
    void Describe(Fields& fields) override;

private:
    void Report() override {}
    void OnSetup() override;
    void Listen(InputFieldType type);
    VerifiableInputField& FormField(InputFieldType type) const { return *formFields.at(std::size_t(type)); }
    VerifiableInputField& OverlayField(InputFieldType type) const { return *overlayFields.at(std::size_t(type)); }
    bool IsTyping() const { return inputOverlay->IsActiveSelf(); }

    void OnFieldSelected(InputFieldType type);
    void OnFieldChanged(InputFieldType type, const std::string& text);
    void OnFieldSubmitted(InputFieldType type);
    Routine FocusNext(InputFieldType type);
    void OnCloseInputOverlayPressed();
    void EndTyping();
    void OnTocToggleValueChanged(bool isOn);
    void OnMarketingToggleValueChanged(bool isOn) { entry.marketingConsent = isOn; }
    void OnSubmitButtonPressed() { (void)Submit(); }
    Task<> Submit();
    bool ShowWhatIsMissing();

    GiveawayEntry entry;
    bool isSubmitting = false;
    std::vector<Ref<VerifiableInputField>> formFields, overlayFields;
    Ref<SceneObject> inputOverlay, registrationOverlay, termsError;
    Ref<Toggle> terms, marketing;
};
