/*
 * Fills the support text with the state of the catalogue and the failed packs, and reveals it
 * after a sequence of hidden presses. Testers' buttons are shown or hidden when the component is
 * created, and one of the operations leads on to the debug menu.
 */
#include "ContentGateDetails.h"

#include "engine/Engine.h"
#include "game/content/downloads/ContentAvailabilityManager.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

void ContentGateDetails::Created() { testersButtons->SetActive(AreTestersToolsAllowed()); }

void ContentGateDetails::SetStatus(const AggregateAvailabilityStatus& status) {
    std::string details =
        fmt::format("Catalog Manifest:\n{}\n\nCatalog State:\n{}\n", status.CatalogManifestKey, status.CatalogState);
    // Packs come grouped by their error, and the text is built afresh on each call, so a pack that
    // has recovered disappears from it.
    for (auto& [error, packs] : status.GetErrorInformation())
        for (const std::string& pack : packs)
            details += fmt::format("\n---\nContent Pack:\n{}\n\nError Type:\n{}", pack, error);
    ErrorDetailMessage->text = details;
}

void ContentGateDetails::OnErrorDetailSecretButtonPressed(int button) {
    static constexpr int secretButtons = 4;
    static constexpr double patienceSeconds = 1;
    const double now = Engine::Current().loop.realTime;
    // The exchange stores the time of every press, right or wrong, so the pause is measured from
    // the last press and not from the first. One second or more starts the count again.
    if (now - std::exchange(lastPress, now) >= patienceSeconds) secretButtonsPressed = 0;
    // The count is also the number of the button expected next: 0, 1, 2, 3 brings it to 4. After
    // 0, 1, 0 it is back at 0, and that last press does not count as a new start.
    secretButtonsPressed = button == secretButtonsPressed ? secretButtonsPressed + 1 : 0;
    if (secretButtonsPressed == secretButtons) SetErrorDetailActive(true);
}

void ContentGateDetails::OnDebugButtonPressed() {
    DebugMenu& menu = ServiceManager::Get<DebugMenuService>()->Menu();
    menu.Show();
    menu.OpenPage("Downloads");
}

void ContentGateDetails::Describe(Fields& fields) {
    fields("ErrorDetailDisplay", ErrorDetailDisplay).Required();
    fields("ErrorDetailMessage", ErrorDetailMessage).Required();
    fields("testersButtons", testersButtons).Required();
    fields.Operation("SetErrorDetailActive", &ContentGateDetails::SetErrorDetailActive).Required();
    fields.Operation("OnErrorDetailSecretButtonPressed", &ContentGateDetails::OnErrorDetailSecretButtonPressed)
        .Required();
    fields.Operation("OnDebugButtonPressed", &ContentGateDetails::OnDebugButtonPressed).Required();
}
