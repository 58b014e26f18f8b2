// The leaderboards of players and clans, and their page in the main menu.
#include "game/events/SharedEvent.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/ClanLeaderboardService.h"
#include "game/social/leaderboards/LeaderboardTab.h"
#include "game/social/leaderboards/PlayerLeaderboardService.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GameManagerService.h"

// Makes the services behind the player and clan boards, then the page that shows them, and lets
// the mascot talk about the results. The two services need the game manager, the regions and the
// player's own clan to exist already, and the page needs both services. AddLeaderboardsPage
// gathers its dependencies in one bundle, which serves the tab, the event boards and the mascot
// alike. The mascot's conditions and texts are functions over the boards, so they follow new
// results without being told.
STARTUP_STEP(CreatePlayerLeaderboardService) {
    auto& game = startup.Get<GameManagerService>();
    startup.Make<PlayerLeaderboardService>(
        PlayerLeaderboardService::Surroundings{.server = game.LeaderboardService,
                                               .login = game,
                                               .regions = startup.Get<MetaRegionsConfig>(),
                                               .settings = *Project().GlobalRemoteSettingsProvider,
                                               .clan = startup.Get<OwnClan>(),
                                               .player = *Project().Player});
}

STARTUP_STEP(CreateClanLeaderboardService) {
    auto& game = startup.Get<GameManagerService>();
    startup.Make<ClanLeaderboardService>(
        ClanLeaderboardService::Surroundings{.server = game.ClansLeaderboardsService,
                                             .login = game,
                                             .regions = startup.Get<MetaRegionsConfig>(),
                                             .settings = *Project().GlobalRemoteSettingsProvider,
                                             .clan = startup.Get<OwnClan>()});
}

// ---- What the mascot knows of them ----

static int OwnRank(const PlayerLeaderboardService& players) {
    // Searches the global board for the row marked as the current player. If the third row is
    // marked and has rank 3, the result is 3; if no row is marked, it is 0, which callers read as
    // not ranked.
    const auto& ranks = players.GlobalBoard().ranks;
    auto own = std::ranges::find(ranks, true, &ScoreModel::currentPlayer);
    return own == ranks.end() ? 0 : own->rank;
}

static int OwnRank(const ClanLeaderboardService& clans, const OwnClan& clan) {
    const auto& ranks = clans.GlobalBoard().ranks;
    auto own = std::ranges::find(ranks, clan.Id(), &ClanRankScoreModel::clan);
    // A rank counts only while the player is in a clan. Without one the result is 0, whatever the
    // search by id has found.
    return clan.Current() && own != ranks.end() ? own->rank : 0;
}

// Empty where there is none, or none that may be shown.
static std::string TopPlayer(const PlayerLeaderboardService& players, const BoardPeople& people) {
    const auto& ranks = players.GlobalBoard().ranks;
    // The test for an empty board comes first, because there is no front row to ask about. The
    // mute hook is filled in by ConnectBoards in AddClansPage, which must have run before the
    // mascot asks with rows on the board.
    if (ranks.empty() || people.isMuted(ranks.front().PlayerId())) return "";
    const ServerPlayerProfile profile = BoardRows::ProfileOf(ranks.front());
    // A flagged profile gives an empty name as well, so that the mascot does not speak it. The
    // second place is not tried instead.
    return profile.flagged ? "" : profile.displayName;
}

static void TellMascot(const LeaderboardTab::Surroundings& boards) {
    // These references name the services themselves, so the lambdas below may keep them after this
    // function returns. Capturing boards instead would leave them with the bundle in
    // AddLeaderboardsPage, which is gone once that step ends.
    const PlayerLeaderboardService& players = boards.players;
    const ClanLeaderboardService& clans = boards.clans;
    const OwnClan& clan = boards.clan;
    const BoardPeople& people = boards.people;
    // The concrete class is needed for AddNumber. The conditions must already be set in
    // MenuServices, as the result is dereferenced at once.
    DialogueConditionsController& conditions =
        *MenuServices::Current().dialogueConditions.As<DialogueConditionsController>();
    // The yes or no becomes a number: 1 in a clan, 0 outside.
    conditions.AddNumber("Player_In_Team", [&] { return clan.Current().has_value(); });
    conditions.AddNumber("Player_NonTeam_Leaderboard_Position", [&] { return OwnRank(players); });
    conditions.AddNumber("Player_Team_Leaderboard_Position", [&] { return OwnRank(clans, clan); });
    // Uses the same test as the name given further down, so the condition holds exactly when
    // TopPlayer has a name to offer.
    conditions.AddNumber("Valid_Top_Player", [&] { return !TopPlayer(players, people).empty(); });
    DialogueTexts& texts = Project().DialogueProvider->Texts;
    // A rank of 7 becomes the text 7, while 0, meaning not ranked, becomes an empty text.
    texts.Add("GlobalLeaderboardPlayerPosition",
              [&] { return OwnRank(players) < 1 ? "" : std::to_string(OwnRank(players)); });
    texts.AddName("GlobalLeaderboard#1", "Dialogue[NameReplacement_Chef]", [&] { return TopPlayer(players, people); });
    // Outside a clan the name is empty.
    texts.AddName("TeamName", "Dialogue[TeamReplacement_YourNewTeam]",
                  [&] { return clan.Current() ? clan.Current()->name : ""; });
}

STARTUP_STEP(AddLeaderboardsPage) {
    // BoardPeople is made here with its hooks still to be filled, which AddClansPage does later
    // through ConnectBoards.
    LeaderboardTab::Surroundings surroundings = {.players = startup.Get<PlayerLeaderboardService>(),
                                                 .clans = startup.Get<ClanLeaderboardService>(),
                                                 .profile = startup.Get<PlayerProfileManager>(),
                                                 .clan = startup.Get<OwnClan>(),
                                                 .regions = startup.Get<MetaRegionsConfig>(),
                                                 .people = startup.Make<BoardPeople>(),
                                                 .player = *Project().Player,
                                                 .connectivity = startup.Get<ConnectivityService>(),
                                                 .isConnecting = IsLoginUnderWay,
                                                 .reconnect = HomeServices::Current().reconnect};
    // The lambda takes its own copy of the bundle, because the tab is set up after this step has
    // returned.
    HomeServices::Current().pages.Set(TabIconType::Leaderboards,
                                      {.screen = "Prefabs/UI/Pages/RanksPage", .initialise = [surroundings](Tab& tab) {
                                           // As a cast to a reference, this throws if the tab is
                                           // of another type.
                                           dynamic_cast<LeaderboardTab&>(tab).Setup(surroundings);
                                       }});
    // The boards of events build their rows from the same profile, clan and people as the page, so
    // a muted player is treated alike in both.
    startup.Get<EventSurroundings>().boardRows =
        &startup.Make<BoardRows>(surroundings.profile, surroundings.clan, surroundings.people);
    TellMascot(surroundings);
}
