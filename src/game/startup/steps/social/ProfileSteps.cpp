// The player's name and face, and what levels, rewards and the home screen know of them.
#include "game/account/age/AgeGateService.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/ClanLeaderboardService.h"
#include "game/social/leaderboards/PlayerLeaderboardService.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/social/profile/SocialSideOfLevels.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/firsthour/TutorialGroupManager.h"
#include "packages/ConnectivityService/Retry.h"
#include "packages/gamemanager/GameManagerService.h"

// Nothing waits for the names, so a broken file must not end the start-up.
STARTUP_STEP(SetupRandomisedNamesConfig) {
    // A DataError is logged and the step ends normally. Exceptions of other types still leave it.
    try {
        startup.LoadSettings<RandomisedNamesConfig>("MetaGameConfigs/RandomisedNamesConfig");
    } catch (const DataError& error) { Log(LogLevel::Error, error.what()); }
}

STARTUP_STEP(CreateMetaRegionsConfig) {
    startup.LoadSettings<MetaRegionsConfig>("MetaGameConfigs/MetaRegionsConfig");
    // Starts as a bare object that the leaderboards, the clan controller and the profile share by
    // reference, so it must be made before any of them.
    startup.Make<OwnClan>();
}

static int PlayerLevel() {
    auto experience = RewardServices::Current().experience;
    // Falls back to level 1 while there is no experience manager.
    return experience ? experience->GetUserLevel() : 1;
}

STARTUP_STEP(AddPlayerProfileManager) {
    auto& game = startup.Get<GameManagerService>();
    auto& clan = startup.Get<OwnClan>();
    // Both leaderboard services are fetched here, so their steps must run first. A save counts as
    // on its way while the login is running and the server's copy has not arrived; once the copy
    // is there, the answer is no, even if the login still goes on.
    auto& profile = startup.Make<PlayerProfileManager>(PlayerProfileManager::Surroundings{
        .server = game.PlayerProfileService,
        .login = game,
        .player = *Project().Player,
        .ages = *Project().AgeGateService,
        .clan = clan,
        .catalogue = startup.LoadSettings<AvatarConfig>("MetaGameConfigs/AvatarConfig"),
        .names = startup.Get<RandomisedNamesConfig>(),
        .playerBoards = startup.Get<PlayerLeaderboardService>(),
        .clanBoards = startup.Get<ClanLeaderboardService>(),
        .playerLevel = PlayerLevel,
        .isSaveOnItsWay = [&game] { return IsLoginUnderWay() && !game.PlayerStateService.HasServerCopy(); }});
    startup.Get<MetaGameHandler>().Add(profile);
    // Ties the sending of scores to the connection: the outcome goes to the Retry, whose action is
    // to sync the profile again. It is made as a lasting object because the event keeps its
    // address.
    auto& scores = startup.Make<Retry>(&startup.Get<ConnectivityService>(), [&profile] { profile.SyncValues(); });
    startup.Get<PlayerLeaderboardService>().OnScoresSent.Add(&scores, &Retry::EndedWith);
    // The group is looked up when asked, so its manager may be made after this step. The lambda
    // holds on to startup, which must therefore live as long as the profile.
    profile.Avatars.unlocksByLevel = [&startup] { return startup.Get<TutorialGroupManager>().IsGroupA(); };
    RewardServices::Current().avatars = &profile.Avatars;
    // Levels get this adapter over the profile and clan, so they need not know either directly.
    LevelServices::Current().social = &startup.Make<SocialSideOfLevels>(profile, clan);
    Project().DialogueProvider->Texts.AddName("PlayerName", "Dialogue[NameReplacement_Chef]",
                                              [&profile] { return profile.GetPlayerName(); });
    // The profile owns this handler and the next, and is itself the source of this one.
    profile.OnPlayerIconChosen.Add(
        &profile, [] { MenuServices::Current().dialogueConditions->Set("Player_Portrait_Changed", 1); });
    // Any unlocked recipe sends the medals of all recipes, not just of the new one, so the profile
    // gets the full state each time.
    Project().RecipeController->OnRecipeUnlocked.Add(
        &profile, [&profile] { profile.SetRecipeMasteryLevels(Project().RecipeController->GetAllMedals()); });
}

// Returns the task, so the start-up can wait for the sync. SendProfileToLeaderboards below calls
// SyncValues instead and goes on at once.
STARTUP_TASK(PlayerProfileInitialiser) { return startup.Get<PlayerProfileManager>().SyncValuesTask({}); }

// The device already has the new player's name and face, so nobody has to wait for the server.
STARTUP_STEP(SendProfileToLeaderboards) { startup.Get<PlayerProfileManager>().SyncValues(); }
