/*
 * Runs the two consent screens on top of ConsentManagementService. The notice passes one answer
 * for all partners; its manage button puts the list in its place. The list builds a row for each
 * partner and hands all the switches over together on saving. ConsentScreens opens either one and
 * waits until it has closed.
 */
#include "ConsentPopups.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

// ---- The notice ----

void ConsentNoticePopup::OnManagePressed() {
    // InitWithSpoofData sets no partners, and the list can't be built without them.
    if (IsClosing() || !partners) return;
    auto preferences = LoadScreen<ConsentPreferencesPopup>(ConsentPreferencesPopup::PopupPath);
    preferences->Setup(partners);
    // Runs however the list was closed. If its answers settled the matter, the notice closes too;
    // if consent is still to be collected, the notice isn't closed and can be answered.
    preferences->OnPopupClosed.Add(this, [this] {
        if (!partners->ShouldConsentBeCollected()) OnCloseButtonPressed();
    });
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(preferences);
}

void ConsentNoticePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    // The answer is a template argument, so both buttons share one handler.
    fields.Operation("OnAgreePressed", &ConsentNoticePopup::Answer<true>).Required();
    fields.Operation("OnDisagreePressed", &ConsentNoticePopup::Answer<false>).Required();
    fields.Operation("OnManagePressed", &ConsentNoticePopup::OnManagePressed).Required();
}

// ---- The preferences ----

void ConsentPreferencesPopup::Setup(Ref<ConsentManagementService> partners) {
    this->partners = partners;
    // To be called once for each popup, as a second call would add another set of rows.
    for (const VendorMapping& vendor : partners->settings.vendorMap) {
        auto row = rowPrefab.Create(*rows);
        row->vendorName->text = vendor.humanReadable;
        row->vendorPurpose->text = vendor.purpose;
        row->vendorSwitch->SetIsOn(partners->IsConsentGiven(vendor.humanReadable));
        // The readable name is the key here, in IsConsentGiven and in Choose, so it must be
        // unique: of two partners with the same name only the later switch would be read.
        switches[vendor.humanReadable] = row->vendorSwitch;
    }
}

void ConsentPreferencesPopup::InitWithSpoofData() { Setup(ServiceManager::Get<ConsentManagementService>()); }

void ConsentPreferencesPopup::OnSavePressed() {
    if (IsClosing()) return;
    std::map<std::string, bool> choices;
    for (auto& [vendor, toggle] : switches) choices[vendor] = toggle->isOn;
    partners->Choose(choices);
    OnCloseButtonPressed();
}

void ConsentPreferencesPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("rows", rows).Required();
    fields("rowPrefab", rowPrefab).Required();
    fields.Operation("OnSavePressed", &ConsentPreferencesPopup::OnSavePressed).Required();
}

// ---- The screens ----

Task<> ConsentScreens::ShowNotice() {
    auto popup = CurrentScene().PopupManager->Open<ConsentNoticePopup>(&partners);
    co_await popup->WhenClosed();
}

Task<> ConsentScreens::ShowPreferences() {
    auto popup = CurrentScene().PopupManager->OpenInPlaceOfCurrent<ConsentPreferencesPopup>(&partners);
    co_await popup->WhenClosed();
}
