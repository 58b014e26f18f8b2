/*
 * Holds the latest link and tries each frame to pass it to its handler. HandleUpdate first waits
 * for a suitable moment, then looks up the handler by way of the settings, and finally takes the
 * path for a level or for home. A link stays current after it is processed; isProcessed alone
 * stops further attempts.
 */
#include "DeepLinkingService.h"

#include "DeeplinkingServiceSettingsModel.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "packages/FileManagement/FileSystem.h"

static constexpr auto deeplinkIdParamName = "deeplinkId";

DeepLinkingService::DeepLinkingService(Surroundings given) : surroundings(std::move(given)) {
    UpdateSettings();
    surroundings.settings.OnRemoteSettingsUpdated.Add(this, &DeepLinkingService::UpdateSettings);
}

void DeepLinkingService::UpdateSettings() {
    // Starting afresh drops ids that the new settings no longer contain.
    namesById.clear();
    // Keeps the part before the first comma: "Sale" with "ShopHandler, Extra" is stored as "sale"
    // with "ShopHandler". Without a comma the whole name stays.
    for (auto& [id, name] : surroundings.settings.GetDataModelCopy<DeeplinkingServiceSettingsModel>().Handlers)
        namesById[ToLower(id)] = name.substr(0, name.find(','));
}

void DeepLinkingService::OnDeepLinkActivated(const std::string& link) {
    if (link.empty()) return;
    current = DeepLinkData::ParseUri(link);
    // A new link starts over, even if the one before it was still waiting.
    isProcessed = waitsForHome = false;
}

// ---- Whether it is time ----

bool DeepLinkingService::IsInLevel() const {
    return surroundings.transitions.CurrentSceneName()
           == FileSystem::GetFileNameWithoutExtension(surroundings.scenes.matchGameScene);
}

bool DeepLinkingService::CanProcessCurrentLink() const {
    // The check for a PopupManager matters because both paths use it without testing again.
    return IsCurrentDeepLinkUnprocessed() && !surroundings.transitions.IsTransitioning() && CurrentScene().PopupManager
           && !surroundings.isTutorialPlaying() && (IsInLevel() || surroundings.isHomeReady());
}

// The order counts: makeWayFor is not called until no popup is in the way. A link without a
// handler is marked processed at once, so its warning is not repeated every frame.
void DeepLinkingService::HandleUpdate(float) {
    if (!CanProcessCurrentLink()) return;
    Ref<IDeeplinkHandler> handler = FindHandler();
    if (!handler)
        MarkDeepLinkProcessed();
    else if (IsInLevel())
        HandleInLevel(*handler);
    else if (ClosePopupAtHome() && surroundings.makeWayFor(*current))
        HandleAtHome(*handler);
}

Ref<IDeeplinkHandler> DeepLinkingService::FindHandler() const {
    const std::string id = current->Get(deeplinkIdParamName);
    if (id.empty()) return nullptr;
    auto name = namesById.find(ToLower(id));
    // Names are resolved at this point, so handlers may be set before or after the settings
    // arrive.
    auto handler = name == namesById.end() ? handlers.end() : handlers.find(name->second);
    if (handler != handlers.end()) return handler->second;
    Log(LogLevel::Warn, fmt::format("Missing deep link handler for the link id {:?}.", id));
    return nullptr;
}

// ---- In a level: one word, and only when nothing else is asked ----

void DeepLinkingService::HandleInLevel(IDeeplinkHandler& handler) {
    if (waitsForHome || CurrentScene().PopupManager->HasPopupQueued()) return;
    // Set before the call, so the handler is asked once per link in a level, even if it throws.
    // The link is not marked processed here and can be followed at home.
    waitsForHome = true;
    Guard("a link", [&] { handler.Handle(*current, /*insideLevel=*/true); });
}

// ---- At home ----

void DeepLinkingService::HandleAtHome(IDeeplinkHandler& handler) {
    if (!MakeRoomAtHome()) return;
    bool isDone = true;  // also when it throws: it must not be tried for ever
    // A handler that returns false is asked again in a later frame.
    Guard("a link", [&] { isDone = handler.Handle(*current, /*insideLevel=*/false); });
    if (isDone) MarkDeepLinkProcessed();
}

// False while there is one: the link is followed in a later frame.
bool DeepLinkingService::ClosePopupAtHome() {
    Ref<AbstractPopupController> popup = CurrentScene().PopupManager->CurrentPopup();
    // A link already announced in a level does not close popups at home.
    if (!popup || popup->IsClosing() || waitsForHome) return true;
    // A popup that forbids automatic closing holds the link back until it goes away by other
    // means.
    if (popup->AllowAutoClose) popup->Close(/*instant=*/true);
    return false;
}

bool DeepLinkingService::MakeRoomAtHome() {
    // Leaving the furnishing mode ends this attempt, and a later frame tries again. The scroll to
    // the home tab, by contrast, does not delay the handler.
    if (surroundings.home.IsFurnishing()) {
        MainMenu().KitchenCustomizationModeController->ForceExitCustomizationMode();
        return false;
    }
    IMenuPager& pager = surroundings.home.screen->Pager();
    if (pager.CurrentTabType() != TabIconType::Home)
        pager.AutoScrollToTab(TabIconType::Home, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
    return true;
}
