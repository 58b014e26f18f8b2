// Clans, and what other features know of them and of other players.
#include "game/account/AccountServices.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/mascot/dialogue/ClanMemories.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/social/OwnClan.h"
#include "game/social/clans/ClanBadgesData.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/page/SocialTab.h"
#include "game/social/clans/page/SocialTabPresenter.h"
#include "game/social/clans/popups/ClanNotices.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/profanityfilterservice/MuteService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Fills SocialServices, the shared record through which social features find each other, then
// makes the clan controller and connects the rest of the game to it. The steps build on one
// another: this one creates the record, CreateClanController adds the controller and its flow, and
// AddClansPage uses both. Other features get hooks rather than the controller itself, so the
// leaderboards ask about mutes and badges, and text fields about rude words, without depending on
// clans. Most hooks look up their answer when called.
STARTUP_STEP(CreateClanBadgesData) {
    auto& social = startup.MakeService<SocialServices>();
    social.badges = &startup.LoadSettings<ClanBadgesData>("MetaGameConfigs/ClanBadges");
    social.mutes = &startup.Make<MuteService>(startup.Get<DataStoreManager>());
    social.player = Project().Player;
    social.ownClan = &startup.Get<OwnClan>();
    social.regions = &startup.Get<MetaRegionsConfig>();
    social.names = &startup.Get<RandomisedNamesConfig>();
    social.isConnecting = IsLoginUnderWay;
    // Wrapped in a lambda so that the home screen's own hook is looked up at the time of the call.
    // It may therefore be set after this step.
    social.reconnect = [] { HomeServices::Current().reconnect(); };
}

// Passed to the controller as a function, so the level is read afresh whenever it is wanted.
static int ExperienceLevel() {
    auto experience = RewardServices::Current().experience;
    // Where there is no experience manager, the player counts as level 1.
    return experience ? experience->GetUserLevel() : 1;
}

STARTUP_STEP(CreateClanController) {
    auto& game = startup.Get<GameManagerService>();
    auto& social = SocialServices::Current();
    // The regions and names come from the pointers set in CreateClanBadgesData, which must have
    // run before they are dereferenced here.
    auto& clans = startup.MakeService<ClanController>(
        ClanController::Surroundings{.server = game.ClanService,
                                     .profiles = game.PlayerProfileService,
                                     .login = game,
                                     .connectivity = startup.Get<ConnectivityService>(),
                                     .player = *Project().Player,
                                     .settings = *Project().GlobalRemoteSettingsProvider,
                                     .ages = *Project().AgeGateService,
                                     .regions = *social.regions,
                                     .names = *social.names,
                                     .ownClan = startup.Get<OwnClan>(),
                                     .stores = startup.Get<DataStoreManager>(),
                                     .playerLevel = ExperienceLevel});
    // Later steps, CreateChatController among them, take the controller from here and dereference
    // it, so it must be set before they run.
    social.clans = &clans;
    social.clanFlow = &startup.Make<ClanFlow>(ClanFlow::Surroundings{
        clans, startup.Get<ConnectivityService>(), [&game] { return game.AuthenticatedAndReachable(); }});
}

// Hands the controller's own task to the start-up routine, which can then decide when to wait for
// it.
STARTUP_TASK(ClanInitialiser) { return startup.Get<ClanController>().Initialise(); }

// ---- What others know of clans ----

static void ConnectWordFilter(TypedText& texts, const ProfanityFilterService& words) {
    // Text is rude if it holds a phone number or a listed word. The phone check applies to any
    // kind of text and comes first, so a chat message with a number is refused without a look at
    // the words.
    texts.isRude = [&words](const std::string& text, TypedText::Kind kind) {
        // Messages get the chat filter, and any other kind the regular one. A clan or player name,
        // for example, is not a Message and so falls under Regular.
        const FilterMode mode = kind == TypedText::Kind::Message ? FilterMode::Chat : FilterMode::Regular;
        return words.ContainsPhoneNumbers(text) || words.Contains(mode, text);
    };
}

static void ConnectBoards(BoardPeople& people, SocialServices& social) {
    // The mutes are reached through the shared record at each call, so a player muted during the
    // session counts at once.
    people.isMuted = [&social](const std::string& player) { return social.mutes->IsPlayerMuted(player); };
    people.pictureOfBadge = [&social](const std::string& badge) { return social.badges->PictureOf(badge); };
    people.showPlayer = [](const ServerPlayerProfile& player) { PlayerProfilePopup::OpenFor(player); };
    people.showClan = [&social](const std::string& clan) {
        (void)social.clanFlow->TryShowRemoteClanInfoPopup(clan, "leaderboards");
    };
    // Passes the change on to the boards, so that rows already on show can follow it. The people
    // object owns the handler and also raises the event.
    social.mutes->OnPlayerMutedChanged.Add(&people,
                                           [&people] { people.OnMutedChanged.RaiseGuarded("a muted player"); });
}

STARTUP_STEP(AddClansPage) {
    auto& social = SocialServices::Current();
    auto& game = startup.Get<GameManagerService>();
    HomeServices& home = HomeServices::Current();
    social.profile = &startup.Get<PlayerProfileManager>();
    // BoardPeople is made in AddLeaderboardsPage, so that step has to come before this one. Until
    // this line has run, its hooks are not filled in by this code.
    ConnectBoards(startup.Get<BoardPeople>(), social);
    ConnectWordFilter(social.texts, startup.Get<ProfanityFilterService>());

    // The home screen tells its listeners of its events in turn, and the clan controller and the
    // mascot's clan memories are two of them.
    home.listeners.push_back(&startup.Get<ClanController>());
    home.listeners.push_back(
        &startup.Make<ClanMemories>(startup.Get<DialogueConditionsController>(), *Project().SignalBus));
    home.clanNotices = &startup.Make<ClanNotices>(*social.clans);
    home.createProfilePopup = PlayerProfilePopup::CreateOwn;
    startup.Get<FTUEController>().CreateNamePopup = PlayerProfileMiniPopup::Create;
    // The page is described here and built later: the button presenter is made on request, and the
    // tab is set up once it exists.
    home.pages.Set(TabIconType::Social,
                   {.screen = "Prefabs/UI/Pages/TeamPage",
                    .makeButton = [] { return std::make_unique<SocialTabPresenter>(); },
                    .initialise =
                        [&game](Tab& tab) {
                            // Casting to a reference throws if the prefab's tab is of another
                            // type, so a wrong prefab shows itself here and not later in the page.
                            dynamic_cast<SocialTab&>(tab).Setup([&game] { return game.AuthenticatedAndReachable(); });
                        }});
    // The profile takes the place of the settings popup instead of being stacked on top of it.
    AccountServices::Current().settingsButtons["playerInfo"] = [] {
        CurrentScene().PopupManager->OpenInPlaceOfCurrent(PlayerProfilePopup::CreateOwn());
    };
}
