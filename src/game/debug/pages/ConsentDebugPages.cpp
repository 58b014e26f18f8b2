// What the player has agreed to, for testers.
#include "game/account/age/AgeGateService.h"
#include "game/account/consent/GdprService.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/ConsentManagement/ConsentManagementService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"

static void AddConsentToggles(DebugRows& rows) {
    static constexpr std::pair<const char*, const char*> toggles[] = {
        {"TARGETED ADS", ConsentCategory::TARGETED_ADS},
        {"TARGETED SALES", ConsentCategory::TARGETED_SALES},
        {"PUSH NOTIFICATIONS", ConsentCategory::PUSH_NOTIFICATIONS},
    };
    GMConsentService& consents = ServiceManager::Get<GameManagerService>()->ConsentService;
    for (const auto& [label, category] : toggles)
        rows.AddToggle(label, consents.LoadLocal(category) == ConsentType::Given,
                       [=](bool isOn) { Project().GdprService->SetConsent(category, isOn); });
}

DEBUG_SECTION(Consents) { AddConsentToggles(popup); }

class ConsentManagementPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto partners = ServiceManager::Get<ConsentManagementService>();
        AddLiveLabel([=] {
            return fmt::format("Partners: {}", partners->ShouldConsentBeCollected() ? "to be asked" : "asked");
        });
        if (CurrentScene().PopupManager) {
            AddButton("Show the notice", [=] {
                CloseDebugMenu();
                (void)partners->ShowNoticeIfNeededAsync();
            });
            AddButton("Show the preferences", [=] {
                CloseDebugMenu();
                (void)partners->ShowPreferences();
            });
        }
        AddButton("Forget the choices", [=] { partners->Reset(); });
        AddConsentToggles(*this);
        AddLiveLabel([] { return "Age: " + Project().AgeGateService->GetAnalyticsSegment(); });
        AddIntValueEditor("User Age", Project().AgeGateService->GetAnalyticsAge().value_or(18), 1, 65,
                          [](int age) { Project().AgeGateService->SetAge(std::max(age, 1)); });
        AddButton("Forget the age", [] { Project().AgeGateService->DebugReset(); });
        auto game = ServiceManager::Get<GameManagerService>();
        AddLiveLabel([=] {
            return fmt::format("Terms: {}\nSecret: {}", game->ConsentUrlService.Data(),
                               game->SecretService.Data().empty() ? "none" : "known");
        });
    }
};
DEBUG_PAGE(ConsentManagementPage);
