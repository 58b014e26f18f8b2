#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "packages/ConsentManagement/ConsentManagementService.h"

// Asks for all partners at once.  Whoever wants to know more opens the list; its answers end the question, too.
class ConsentNoticePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ConsentNoticePopup";

    void Setup(Ref<ConsentManagementService> partners) { this->partners = partners; }
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    template<bool hasConsent> void Answer() {
        if (IsClosing()) return;
        if (partners) partners->ChooseForAll(hasConsent);
        OnCloseButtonPressed();
    }
    void OnManagePressed();
    Ref<ConsentManagementService> partners;
};

class ConsentVendorRow : public Component {
public:
    Ref<Label> vendorName, vendorPurpose;
    Ref<Toggle> vendorSwitch;
    void Describe(Fields& fields) override {
        fields("vendorName", vendorName).Required();
        fields("vendorPurpose", vendorPurpose).Required();
        fields("vendorSwitch", vendorSwitch).Required();
    }
};

// The list of partners, each with a switch.  Only saving changes anything.
class ConsentPreferencesPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ConsentPreferencesPopup";

    void Setup(Ref<ConsentManagementService> partners);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnSavePressed();
    Ref<ConsentManagementService> partners;
    Ref<SceneObject> rows;
    Template<ConsentVendorRow> rowPrefab;
    std::map<std::string, Ref<Toggle>> switches;
};

// The service's two screens, as popups of the current scene.
class ConsentScreens : public IConsentScreens {
public:
    explicit ConsentScreens(ConsentManagementService& partners) : partners(partners) {}
    Task<> ShowNotice() override;
    Task<> ShowPreferences() override;

private:
    ConsentManagementService& partners;
};
