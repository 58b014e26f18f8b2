// What the player has agreed to, and the settings popup.
#include "engine/Screen.h"
#include "game/account/AccountServices.h"
#include "game/account/age/SocialUnlinkerForUnderageUser.h"
#include "game/account/consent/ConsentFlow.h"
#include "game/account/consent/ConsentPopups.h"
#include "game/account/leaving/PlayerDeletion.h"
#include "game/account/settings/FacebookLinkPopup.h"
#include "game/account/settings/MetaSettingsPopupView.h"
#include "game/audio/HapticFeedback.h"
#include "game/content/DataQuantity.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"
#include "game/startup/launcher/LauncherSceneController.h"
#include "game/startup/routine/Startup.h"
#include "packages/AnalyticsManager/AmplitudeAdapter.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/adservice/AdService.h"

STARTUP_STEP(ConsentManagementServiceIntegrator) {
    auto& partners = startup.MakeService<ConsentManagementService>(
        startup.LoadSettings<ConsentManagementSettings>(ConsentManagementSettings::settingsFilePath),
        startup.Get<UnencryptedFileSystem>(), startup.Get<EncryptedFileSystem>());
    // The screens need the service and the service needs the screens, so this link can only be set
    // once both are made.
    partners.screens = &startup.Make<ConsentScreens>(partners);
    startup.Get<GameManagerService>().RegisterUserIdEventConsumer(&partners);
}

STARTUP_STEP(InitialiseConsentManagementService) {
    auto& ads = startup.Get<AdService>();
    // TellAdNetwork asks for the consent under this same name, so a change here must be made there
    // too.
    startup.Get<ConsentManagementService>().RegisterReceiver(
        "ironSource", [&ads](bool hasConsent) { ads.SetGdprConsent(hasConsent); });
}

STARTUP_STEP(CreateAgeGateService) {
    auto& ages = startup.Make<AgeGateService>(*Project().Player);
    // Made without the means to unlink; LinkSocialService supplies that function later, once the
    // social network is set up.
    startup.Make<SocialUnlinkerForUnderageUser>(*Project().Player, ages);
    Project().AgeGateService = &ages;
}

// The switch consists of three functions: one reads the state, one changes it and one tells
// whether the device has a motor at all. They refer to the haptics service, which must outlive the
// switch.
static void AddVibrationSwitch(AccountServices& account, HapticFeedbackService& haptics) {
    account.settingsSwitches["vibration"] = {
        [&haptics] { return haptics.IsEnabled(); },
        [&haptics](bool isOn) { HapticServiceIntegrator::SetWanted(haptics, isOn); },
        &HapticServiceIntegrator::HasMotor};
}

// The network hears of the player's answer about partners by itself.  Here it loses that consent again, unless the
// player has also agreed to ads that suit him.
static void TellAdNetwork(bool mayAdsSuitPlayer) {
    const bool isPartner = ServiceManager::Get<ConsentManagementService>()->IsConsentGiven("ironSource");
    // Both answers must be yes. A player who accepts the partner but not targeted ads yields true
    // && false, so the network is told false.
    ServiceManager::Get<AdService>()->SetGdprConsent(mayAdsSuitPlayer && isPartner);
}

// The age gate, the consent management service and the Amplitude adapter must already exist, since
// all three are handed to the GdprService here.
STARTUP_STEP(CreateGdprService) {
    auto& game = startup.Get<GameManagerService>();
    auto& account = startup.MakeService<AccountServices>(
        startup.LoadSettings<AccountSettings>("Settings/AccountSettings"), game, startup.Get<ConnectivityService>());
    // Must be set before the check for a requested deletion below, which reads this folder.
    account.playerFolder = startup.setup.player;
    // If the last game ended before the answer to a deletion had come, a login tells that the player is gone.
    if (PlayerDeletion::WasRequested(account.playerFolder))
        game.OnConnectResult.Add(&account, [&account](ResponseType result) {
            // The order of the two conditions counts: Mark is not called for other results, and
            // the game restarts only if Mark returns true.
            if (result == ResponseType::OfflinePlayerDeleted && PlayerDeletion::Mark(account.playerFolder))
                Engine::Current().Restart();
        });
    auto& playerConsents = startup.Make<PlayerConsentService>(
        PlayerConsentService::Surroundings{.serviceBase = &game.serviceBase,
                                           .onlineAuthenticator = &game,
                                           .gmAuth = game.gmAuth,
                                           .secret = game.SecretService,
                                           .consentUrl = game.ConsentUrlService,
                                           .gameCode = game.config.GameCode,
                                           .tokenVector = account.settings.tokenVector});
    // The device id is passed as a bound function, so it is read from the adapter when it is
    // needed and not during this step.
    Project().GdprService = &startup.Make<GdprService>(
        GdprService::Surroundings{.consents = game.ConsentService,
                                  .playerConsents = playerConsents,
                                  .ages = *Project().AgeGateService,
                                  .partners = startup.Get<ConsentManagementService>(),
                                  .pages = account.pages,
                                  .deviceId = std::bind_front(&AmplitudeAdapter::Id, &startup.Get<AmplitudeAdapter>()),
                                  .tosUri = account.settings.tosUri});
    // Other categories are ignored. For targeted ads, whatever is not Given counts as a refusal.
    game.ConsentService.OnSaved.Add(Project().GdprService.Get(), [](const std::string& category, ConsentType type) {
        if (category == ConsentCategory::TARGETED_ADS) TellAdNetwork(type == ConsentType::Given);
    });
    AddVibrationSwitch(account, startup.Get<HapticFeedbackService>());
    // Each call loads a new popup and sets it up before handing it over, so the caller gets it
    // ready to show.
    HomeServices::Current().createSettingsPopup = [] {
        auto popup = LoadScreen<MetaSettingsPopupView>(MetaSettingsPopupView::PopupPath);
        popup->Setup();
        return popup;
    };
    HomeServices::Current().steps.Add(HomeFlowTypes::eFacebookLink,
                                      [](IHomeScreenContext&) { return std::make_shared<FacebookLinkFlow>(); });
}

// Passes on the task of Update itself. ConsentServiceInitialiser does the same, so the consents
// are updated once for each of the two rows that runs.
STARTUP_TASK(InitConsentService) { return startup.Get<GameManagerService>().ConsentService.Update(); }
STARTUP_TASK(ConsentServiceInitialiser) { return startup.Get<GameManagerService>().ConsentService.Update(); }

STARTUP_TASK(SetTargetedAdsConsent) {
    TellAdNetwork(false);  // what the player before has allowed is not his
    // While this answer is awaited, the refusal from the line above stands. It also stays if the
    // question ends in an exception.
    TellAdNetwork(co_await Project().GdprService->GetTargetedAdsConsentGiven());
}

// ---- The questions before the first game ----

static std::string DownloadSize() {
    auto content = Project().ContentSystem;
    // A missing content system and an unknown size both count as 0 bytes. The text is then empty,
    // just as when nothing is left to download.
    std::int64_t bytes = content ? content->ContentDownloader.TryGetRemainingDownloadSize().value_or(0) : 0;
    if (bytes == 0) return "";
    // The number is written with a point, which is swapped for the sign of the current language:
    // where that is a comma, "12.5" becomes "12,5".
    return Replaced(DataQuantity(bytes, DataQuantityUnit::Bytes, DataQuantityUnit::Yottabytes).AsFloatString(true), ".",
                    ServiceManager::Get<LocalisationManager>()->CurrentLanguage().numbers.decimal);
}

STARTUP_TASK(ShouldShowConsentFlow) {
    // Made whether or not there will be questions. The size is passed as a function, so it is
    // worked out when the flow asks for it.
    auto& flow =
        startup.Make<ConsentFlow>(ConsentFlow::Surroundings{.gdpr = *Project().GdprService,
                                                            .ages = *Project().AgeGateService,
                                                            .partners = startup.Get<ConsentManagementService>(),
                                                            .connectivity = startup.Get<ConnectivityService>(),
                                                            .downloadSize = DownloadSize});
    // For a start that does not greet new players, the flow is not even asked, because && stops at
    // the first false. FadeOutLauncherUI and PerformConsentFlow read the result, so both must come
    // after this task.
    startup.asksForConsent = startup.setup.greetsNewPlayers && co_await flow.IsNeeded();
}

// The splash screen lies over all else, and the logo would show beside the popups.
STARTUP_TASK(FadeOutLauncherUI) {
    auto launcher = LauncherSceneController::Instance();
    // The cheap checks come first, and HasQuestions is awaited only if there is a launcher to fade
    // and consent is to be asked for.
    if (!launcher || !startup.asksForConsent || !co_await startup.Get<ConsentFlow>().HasQuestions()) co_return;
    co_await launcher->WhenSplashIsOver();
    launcher->FadeUI(false);
}

STARTUP_STEP(FadeInLauncherUI) {
    // Does not ask whether the launcher was faded out before; it only needs a launcher to be
    // there.
    if (auto launcher = LauncherSceneController::Instance()) launcher->FadeUI(true);
}

// What fails on the way ends the questions, but not the start.
STARTUP_TASK(PerformConsentFlow) {
    if (!startup.asksForConsent) co_return;
    // The wait for the shade lies inside the try as well, so a failure there is logged in the same
    // way and the task still ends normally.
    try {
        co_await startup.Get<ConsentFlow>().Run();
        // The next scene would cut off the shade that still fades.
        auto shade = CurrentScene().PopupManager->Object().Find("DarkOverlayObject");
        while (shade && shade->IsActiveSelf()) co_await NextFrame();
    } catch (...) { LogError(std::current_exception(), "the questions before the first game"); }
}
