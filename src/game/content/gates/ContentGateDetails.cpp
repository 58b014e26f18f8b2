#include "ContentGateDetails.h"

#include "game/content/downloads/ContentAvailabilityManager.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

void ContentGateDetails::SetStatus(const AggregateAvailabilityStatus& status) {
    std::string details =
        fmt::format("Catalog Manifest:\n{}\n\nCatalog State:\n{}\n", status.CatalogManifestKey, status.CatalogState);
    for (auto& [error, packs] : status.GetErrorInformation())
        for (const std::string& pack : packs)
            details += fmt::format("\n---\nContent Pack:\n{}\n\nError Type:\n{}", pack, error);
    ErrorDetailMessage->text = details;
}

void ContentGateDetails::OnDebugButtonPressed() {
    DebugMenu& menu = ServiceManager::Get<DebugMenuService>()->Menu();
    menu.Show();
    menu.OpenPage("Downloads");
}

void ContentGateDetails::Describe(Fields& fields) {
    fields("ErrorDetailDisplay", ErrorDetailDisplay).Required();
    fields("ErrorDetailMessage", ErrorDetailMessage).Required();
    fields.Operation("SetErrorDetailActive", &ContentGateDetails::SetErrorDetailActive).Required();
    fields.Operation("OnDebugButtonPressed", &ContentGateDetails::OnDebugButtonPressed).Required();
}
