// Other games that are promoted in this one.
#include "game/account/AccountServices.h"
#include "game/economy/lives/LivesServices.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/platform/promotions/CrossPromoController.h"
#include "game/startup/routine/Startup.h"

// Makes the service and the controller for promoted games and offers them in three places: home,
// the lives popup and the settings. The popups and the settings button are functions that ask the
// controller when called, so they follow what is available at that moment. LivesServices has to
// exist before this step.
STARTUP_STEP(AddCrossPromoController) {
    auto& promotions = startup.Make<CrossPromoService>(CrossPromoService::Surroundings{
        .settings = *Project().GlobalRemoteSettingsProvider,
        .downloads = startup.Get<OTAContentManager>(),
        .stores = startup.Get<DataStoreManager>(),
        .openAddress = [](const std::string& address) { return AccountServices::Current().pages.Open(address); }});
    auto& games =
        startup.Make<CrossPromoController>(promotions, *Project().GlobalRemoteSettingsProvider, *Project().Player);
    LevelServices::Current().crossPromo = &games;

    HomeServices::Current().promotedGames = &games;

    // Returns null when no promotion is available for a popup, so the caller has to allow for
    // that.
    Project().LivesServices->createCrossPromoPopup = [&](const std::string& placement) {
        return games.IsAnyPromoAvailableForPopup() ? games.CreatePopup(placement) : nullptr;
    };
    AccountServices& account = AccountServices::Current();
    // The two entries share the key "otherGames", which joins the button's visibility to its
    // action.
    account.isSettingsButtonShown["otherGames"] = [&] { return games.IsAnyPromoAvailableForPopup(); };
    account.settingsButtons["otherGames"] = [&] {
        // The popup may be null even though the button was shown; then nothing opens and the
        // current popup stays.
        if (auto popup = games.CreatePopup("SettingsPopup")) CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
    };
}
