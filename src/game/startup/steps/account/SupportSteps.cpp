// Help pages, the conversation with support, and the game's page in the store.
#include "engine/Screen.h"
#include "game/account/AccountServices.h"
#include "game/framework/popups/PopupManager.h"
#include "game/home/rateus/RateUsSettingsModel.h"
#include "game/menu/StorePage.h"
#include "game/platform/support/CustomerSupportServiceController.h"
#include "game/platform/support/DesktopSupport.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/startup/routine/Startup.h"
#include "packages/BuildManager/Settings.h"
#include "packages/RateUs/RateUsService.h"
#include "packages/gamemanager/GameManagerService.h"

// The store manager made here is shared: CreateRateUsProvider takes the same one later, so this
// step has to come first. Both file systems must already exist.
STARTUP_STEP(CreateCustomerSupportService) {
    auto& stores =
        startup.Make<DataStoreManager>(startup.Get<UnencryptedFileSystem>(), startup.Get<EncryptedFileSystem>());
    auto& provider = startup.Make<DesktopSupport>(ReadSettings<FaqContent>(Engine::Current().resources, "Support/Faq"),
                                                  stores, startup.Get<UnencryptedFileSystem>().GetBasePath());
    startup.MakeService<CustomerSupportService>(provider);
}

STARTUP_STEP(CreateCustomerSupportController) {
    auto& controller = startup.Make<CustomerSupportServiceController>();
    // The controller gets its services only in InitCustomerSupportService; until then this is just
    // a pointer to keep.
    Project().CustomerSupport = &controller;
}

// Runs at each press of the help button, so the level and the spender flag are those of that
// moment. The metadata goes in before the pages open; the other way round they would open with old
// values or none.
static void ShowHelp(CustomerSupportServiceController& support) {
    const Player& player = *Project().Player;
    const bool isSpender = player.Model<PlayerBehaviour>()->Spender;
    support.SetMetaData({{"furthest_level_reached", std::to_string(player.ReachedLevel())},
                         {"isSpender", isSpender ? "true" : "false"}});
    support.ShowFAQs();
}

STARTUP_STEP(InitCustomerSupportService) {
    auto& support = startup.Get<CustomerSupportServiceController>();
    // Init needs what the two steps above made, and comes before the buttons that use the
    // controller.
    support.Init(startup.Get<CustomerSupportService>(), startup.Get<GameManagerService>());
    auto& buttons = AccountServices::Current().settingsButtons;
    buttons["support"] = [&support] { ShowHelp(support); };
    // Sends no metadata of its own, and finds the controller through Project() when pressed.
    buttons["contact"] = [] { Project().CustomerSupport->ShowConversation(); };
}

// ---- Ratings ----

// The settings close first: where no browser opens, a popup that says so comes up at once, and it must stay.
static void RateFromSettings() {
    CurrentScene().PopupManager->ClosePopup();
    Project().ReviewService->OpenStorePage();
}

STARTUP_STEP(CreateRateUsProvider) {
    auto showPrompt = [] { Log(LogLevel::Info, "Here the store would ask the player to rate the game."); };
    auto& service = startup.MakeService<RateUsService>(startup.Get<DataStoreManager>(),
                                                       RateUsProvider{showPrompt, OpenStorePage}, DateTime::UtcNow);
    // RateFromSettings reaches the service through this pointer, so it is set before the button
    // exists.
    Project().ReviewService = &service;
    AccountServices& account = AccountServices::Current();
    account.settingsButtons["rateUs"] = RateFromSettings;
    // Reads a new copy of the remote settings at each call, so a changed flag counts from the next
    // call on.
    account.isSettingsButtonShown["rateUs"] = [] {
        return Project().GlobalRemoteSettingsProvider->GetDataModelCopy<RateUsSettingsModel>().IsSettingsOptionActive;
    };
}
