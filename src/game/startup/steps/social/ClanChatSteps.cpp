// The chat of clans, the lives that their members give each other, and reports about what others have written.
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/account/AccountServices.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/IGiftSenders.h"
#include "game/economy/lives/LivesServices.h"
#include "game/framework/popups/PopupManager.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/MenuServices.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/platform/support/DesktopSupport.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/social/SocialServices.h"
#include "game/social/chat/ChatController.h"
#include "game/social/chat/ClanJoinRequestPopup.h"
#include "game/social/chat/ClanLifeRequests.h"
#include "game/social/chat/GiftSendersInClan.h"
#include "game/social/clans/page/SocialTab.h"
#include "game/social/popups/NameChangedFlow.h"
#include "game/social/popups/ReportPopups.h"
#include "game/social/profile/PlayerAvatars.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"
#include "packages/ChatService/ChatSettingsDataModel.h"
#include "packages/GiftService/GiftService.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/profanityfilterservice/MuteService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Makes the gift and chat services first, then joins them with clans, life requests and reports in
// CreateChatController. That last step needs both services, and the clan controller in
// SocialServices, to exist already. Data mostly flows through small lambdas that ask for the
// player's id, name or profile when it is needed, so a value that changes at login is not kept
// stale. Other features reach the chat through hooks set here: the lives service, the settings
// switches, the tutorial and the steps of the home screen.
STARTUP_STEP(CreateGiftService) {
    auto& game = startup.Get<GameManagerService>();
    startup.Make<GiftService>(&game.GiftService, [&game] { return game.Id(); });
}

STARTUP_STEP(CreateChatService) {
    auto& game = startup.Get<GameManagerService>();
    // The server side is made first, because the chat service below keeps its address. It takes
    // its login and its web socket domain from the game manager.
    auto& server = startup.Make<GMChatService>(&game.gmAuth, game.routeList.WebSocketDomain(),
                                               &startup.Get<DovrinWebSocketProvider>());
    startup.MakeService<ChatService>(ChatService::Surroundings{
        .server = &server,
        .filter = &startup.Get<ProfanityFilterService>(),
        .time = &startup.Get<TimeService>(),
        .playerId = [&game] { return game.Id(); },
        .settings =
            [] { return Project().GlobalRemoteSettingsProvider->GetDataModelCopy<ChatSettingsDataModel>().Data; }});
}

// Handed to the lives service as its way to the chat, and run when that service calls it. It needs
// a home screen to be present, since the screen is dereferenced without a check.
static void GoToClanChat() {
    IMenuPager& pager = HomeServices::Current().screen->Pager();
    pager.AutoScrollToTab(TabIconType::Social, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
    // The cast gives null when the tab is not a SocialTab. The pager has then still been told to
    // scroll, but no chat is opened.
    if (Ref<SocialTab> page = pager.GetTabByType(TabIconType::Social).As<SocialTab>()) page->TryShowChatTab();
}

static void IntroduceClans() {
    // Whether the player may write is asked at the moment of opening, so the popup gets the state
    // of that moment and not of the start-up.
    CurrentScene().PopupManager->Open<ClanIntroTutorialPopup>(SocialServices::Current().clans->MayWrite());
}

STARTUP_STEP(CreateChatController) {
    auto& game = startup.Get<GameManagerService>();
    auto& social = SocialServices::Current();
    Player& player = *Project().Player;
    HomeServices& home = HomeServices::Current();

    // Made before the two report hooks below are set, so the reports exist by the time a popup can
    // be opened through them.
    startup.MakeService<AbuseReports>(AbuseReports::Surroundings{.moderation = &game.ModerationService,
                                                                 .profiles = &game.PlayerProfileService,
                                                                 .provider = &startup.Get<DesktopSupport>(),
                                                                 .time = &startup.Get<TimeService>(),
                                                                 .playerId = [&game] { return game.Id(); }});
    social.reportPlayer = ConfirmReportPopup::OpenForPlayer;
    social.reportClan = ConfirmReportPopup::OpenForClan;

    GiftController& inbox = startup.Get<GiftController>();
    // The inbox was made elsewhere and is completed here with the service from CreateGiftService
    // and with senders drawn from the clan.
    inbox.giftService = &startup.Get<GiftService>();
    inbox.senders = &startup.Make<GiftSendersInClan>(social);
    Project().LivesServices->goToClanChat = GoToClanChat;

    // The clans are dereferenced now, so CreateClanController must have run. The player's name is
    // looked up through the profile at each call, so the profile may be put into SocialServices
    // later, as AddClansPage does.
    auto& lives = startup.MakeService<ClanLifeRequests>(
        ClanLifeRequests::Surroundings{.clans = *social.clans,
                                       .server = game.ClanService,
                                       .login = game,
                                       .gifts = startup.Get<GiftService>(),
                                       .inbox = inbox,
                                       .player = player,
                                       .stores = startup.Get<DataStoreManager>(),
                                       .playerName = [&social] { return social.profile->GetPlayerName(); }});
    // The lives service knows nothing of clans; it asks this hook how long the player must wait
    // before asking again.
    Project().LivesServices->secondsUntilAsking = [&lives] { return lives.SecondsUntilAsking(); };
    // The requests are both the source of the event and the owner of the handler. The handler
    // finds the dialogue conditions when a life is given, so they need not exist yet.
    lives.OnLifeGiven.Add(&lives,
                          [] { MenuServices::Current().dialogueConditions->Set("Player_Sent_Teammate_Life", 1); });
    social.openLifeRequests = [&lives] { return lives.GetNotificationNumber(); };
    home.listeners.push_back(&lives);
    // Comes after the life requests because the chat works with them directly.
    auto& chat = startup.Make<ChatController>(
        ChatController::Surroundings{.chat = startup.Get<ChatService>(),
                                     .clans = *social.clans,
                                     .lives = lives,
                                     .login = game,
                                     .player = player,
                                     .ownProfile = [&social] { return social.profile->Profile(); }});
    Project().ChatController = &chat;

    // Filed under the popup's name, so that the tutorial can open it without knowing of clans.
    startup.Get<TutorialController>().questions.popups["ClanIntroTutorialPopup"] = IntroduceClans;
    // The switch reads and writes the chat's own state, with no copy in the settings. It is shown
    // while the player may write in clans.
    AccountServices::Current().settingsSwitches["chat"] = {.isOn = [&chat] { return chat.IsSwitchedOn(); },
                                                           .set = [&chat](bool isOn) { chat.SwitchOn(isOn); },
                                                           .isShown = [&social] { return social.clans->MayWrite(); }};
    // Adds two steps from the same code: the first pass pairs eNameChanged with Player, the second
    // eClanNameChanged with Clan. The lambdas copy whose, because the loop variable is gone by the
    // time they run. The first lambda makes the flow to be run, while the second makes a
    // short-lived one merely to ask whether it is due.
    for (auto [type, whose] : {std::pair(HomeFlowTypes::eNameChanged, ChangedName::Player),
                               {HomeFlowTypes::eClanNameChanged, ChangedName::Clan}})
        home.steps.Add(
            type, [&player, whose](IHomeScreenContext&) { return std::make_shared<NameChangedFlow>(player, whose); },
            [&player, whose] { return NameChangedFlow(player, whose).IsDue(); });
}
