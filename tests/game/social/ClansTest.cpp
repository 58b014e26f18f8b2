// Clans on the player's side, with those of the local server.
#include "server/features/Clans.h"
#include "game/account/Phone.h"
#include "game/analytics/AnalyticsService.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/HoldDownButton.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/NumberPicker.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/menu/pages/TabBarIconPresenter.h"
#include "game/menu/pages/TabBarIconView.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/OwnClan.h"
#include "game/social/SocialServices.h"
#include "game/social/chat/ClanChatListView.h"
#include "game/social/chat/ClanJoinRequestPopup.h"
#include "game/social/clans/ClanCacheDataModel.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanEditInfoPopup.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "game/social/clans/popups/ClanTeamInfoPopup.h"
#include "game/social/clans/popups/ClansErrorPopup.h"
#include "game/social/clans/popups/PlayerInfoClanActionConfirmationPopup.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/CopyAsKilled.h"
#include "packages/profanityfilterservice/MuteService.h"
#include "server/features/ClanGifts.h"

namespace {
// Sets up a server and a device, on which a phone runs the game. The phone is optional so that a
// test can end the game with reset and start it again with emplace on the same folder, or on
// another one. It is declared last and so goes first, before the folder and server it uses. The
// static helpers look at the game that is running, so they must not be called between reset and
// emplace.
struct Clans : testing::Test {
    TestServer server;
    TemporaryFolder device;
    std::optional<Phone> phone;

    // Brings the player to a level at which clans are open and gives him coins enough to found
    // one. It returns after the first fetch is over, so troubles that a test adds afterwards don't
    // hit that one.
    void Start(int level = 50) {
        phone.emplace(device, server);
        phone->Reach(level);
        RunningGame::HaveGifts();
        const std::string id = Phone::Id();
        server.With([&](World& world) {
            // Written straight into the server's table, so that no test depends on when the phone
            // reports the level.
            world.db.Run("INSERT OR REPLACE INTO player_scores VALUES (?, 'game_level', ?, ?, '')", id, level, level);
        });
        Project().Player->Inventory.Add("Coin", 1000);
        phone->Until("the clans", [] { return Controller().HasUpdatedOnline() && !Controller().IsFetching(); });
    }
    static ClanController& Controller() { return *SocialServices::Current().clans; }
    static ClanFlow& Flow() { return *SocialServices::Current().clanFlow; }
    static ClanCacheDataModel& Cache() { return *Project().Player->Model<ClanCacheDataModel>(); }
    static int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }
    static Ref<AbstractPopupController> CurrentPopup() { return CurrentScene().PopupManager->CurrentPopup(); }
    // Runs the game until the task is over and then unpacks it: an error is thrown on into the
    // test, otherwise the value is returned. The value may be read just because the task has
    // ended.
    template<class T> T Await(Task<T> task) {
        phone->Until("an answer", [&] { return task.IsEnded(); });
        task.state->seen = true;
        if (task.state->error) std::rethrow_exception(task.state->error);
        return *static_cast<TaskResult<T>*>(task.state)->value;
    }
    void OpenPage() {
        MainMenu().TabMenuScreen->AutoScrollToTab(TabIconType::Social, true, 1, false);
        // The scrolling goes on for some frames, and a test that looked for buttons earlier could
        // meet a page still in motion.
        phone->Until("the page", [] { return Page().IsFocused() && !MainMenu().TabMenuScreen->ScrollActive(); });
    }
    void OpenTab(const char* tab) {
        phone->Until(tab, [&] { return Page().Object().Find(tab)->IsInteractable(); });
        Page().Object().Find(tab)->Get<Button>()->Press();
        phone->Wait(0.1f);
    }
    static Tab& Page() { return *MainMenu().TabMenuScreen->GetTabByType(TabIconType::Social); }
    std::string TextOnPage(const char* label) { return Page().Object().Find(label)->Get<Label>()->Words(); }
    // Changes what the client believes of its connection. The server goes on running and keeps its
    // state.
    static void HaveNetwork(bool isThere) {
        ServiceManager::Get<ConnectivityService>()->ConnectivityOverrideState =
            isThere ? ConnectivityOverrideStates::NoOverride : ConnectivityOverrideStates::OverrideToUnconnected;
    }
    // Waits for the end of the fetch, not for its success, so it also serves where the server
    // fails. Tests call it after changing the server's tables, of which the client would otherwise
    // learn later.
    void Refresh() {
        Task<> fetch = Controller().RefreshCurrentClan();
        phone->Until("the clan", [&] { return fetch.IsEnded(); });
    }
    // Picks a clan that can be joined without approval and fetches it as the client would see it.
    // There must be one with this minimum level, or the empty result is dereferenced.
    ClanDataModel OpenClan(int minimumLevel = 1) {
        const std::string id = server.With([&](World& world) {
            return *world.db.Value<std::string>(
                "SELECT id FROM clan_facts WHERE NOT require_approval AND minimum_level = ? LIMIT 1", minimumLevel);
        });
        return Await(Controller().GetClanData(id)).data.clan;
    }
    ClanPostModel NewClan() {
        return {.name = "Pancake Pals",
                .description = "Hi",
                .language = "en",
                .locale = "GB",
                .image = "x",
                .minimumLevel = 1};
    }
    // Founds a clan and lets three of the made-up players without a clan ask to join. A failed
    // ASSERT leaves just this helper, and the test that called it goes on.
    void LeadClanWithRequests() {
        ASSERT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Done);
        // The id is read before the work goes to the server, so the controller isn't touched from
        // within it.
        server.With([clan = Controller().CurrentClanId()](World& world) {
            for (const Json& player : world.db.Rows(
                     "SELECT id FROM players WHERE is_sample AND id NOT IN (SELECT player FROM clan_members) LIMIT 3"))
                AddClanRequest(world, clan, player["id"]);
        });
        ASSERT_EQ(Await(Controller().FetchJoinRequests()), ClanOutcome::Done);
    }
};
}

// Goes the whole way by the buttons a player would press. After joining, the controller, OwnClan
// and the cache must name the same clan; after leaving, all three must be empty.
TEST_F(Clans, AreFoundJoinedAndLeftOnTheirPage) {
    Start();
    OpenPage();
    phone->Until("recommended clans", [&] { return phone->Find("recommendedPage joinButton") != nullptr; });
    phone->Wait(0.5f);
    phone->Find("recommendedPage joinButton")->Get<Button>()->Press();
    phone->Touch("ClanJoinButton");
    phone->Touch("ClanNewsContinue");
    phone->Until("the own clan", [] { return Controller().CurrentClan().has_value() && !CurrentPopup(); });
    EXPECT_EQ(SocialServices::Current().ownClan->Id(), Controller().CurrentClan()->id);
    EXPECT_EQ(Cache().JoinedClanId(), Controller().CurrentClan()->id);
    EXPECT_EQ(Cache().ClanJoinDates.size(), 1u);
    phone->Until("the tabs of a member", [&] {
        return Page().Object().Find("myClanTab")->IsActive() && Page().Object().Find("myClanTab")->IsInteractable();
    });
    Page().Object().Find("myClanTab")->Get<Button>()->Press();
    phone->Wait(0.2f);
    EXPECT_EQ(TextOnPage("ownClanName"), Controller().CurrentClan()->name);

    phone->Touch("MyClanMoreButton");
    phone->Touch("ClanLeaveButton");
    // Turning back at the question must leave him in the clan. The same button is then pressed
    // again and confirmed.
    phone->Touch("ClanStayButton");
    phone->Wait(0.5f);
    EXPECT_TRUE(Controller().CurrentClan());
    phone->Touch("ClanLeaveButton");
    phone->Touch("ClanConfirmLeaveButton");
    phone->Until("no clan", [] { return !Controller().CurrentClan() && !CurrentPopup(); });
    EXPECT_EQ(SocialServices::Current().ownClan->Id(), "");
    EXPECT_EQ(Cache().LastKnownClanId, "");
    // Leaving was his own doing, so it must not be kept as news for him.
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
}

// The game is started anew and the page isn't opened, so the mark has to come from the login
// alone.
TEST_F(Clans, MarkTheirTabForAPlayerWithoutOneAsSoonAsTheLoginIsOver) {
    Start();
    phone.reset();
    phone.emplace(device, server);
    phone->Until("the mark", [] { return Page().TabBarButton->View->Object().Find("ValueObj")->IsActive(); });
}

TEST_F(Clans, AreKnownLongBeforeAllContentHasCome) {
    Start();
    phone.reset();
    // Holds back the content for three seconds, which leaves time to see that the clans are there
    // earlier.
    server.Add({.route = "GET /contentengine", .seconds = 3});
    OnlineSession next(device.path, server.settings);
    EXPECT_TRUE(next.ComesTo("MainMenuScene"));
    next.StepUntil([] { return Controller().HasUpdatedOnline(); });
    // If the connection were already complete, the test would have shown nothing about the order.
    EXPECT_TRUE(Project().DeferredConnector->IsConnectionInProgress());
}

// Reaching level 20 means that it is still to be won, so the page stays locked. At 21 it has to
// open by itself, without a restart.
TEST_F(Clans, OpenAfterTheirLevel) {
    Start(20);
    OpenPage();
    EXPECT_EQ(TextOnPage("lockedText"), "Win level 20, and a team of cooks awaits you!");
    EXPECT_FALSE(Page().Object().Find("tabs")->IsActive());
    phone->Reach(21);
    phone->Until("the page's tabs", [] { return Page().Object().Find("tabs")->IsActive(); });
}

// A refusal costs nothing. When the answer is lost, the clan exists all the same, so the client
// has to find that out, report success and take the price once.
TEST_F(Clans, AreFoundedAndPaidOnceThoughTheAnswerIsLost) {
    Start();
    const int coins = Coins(), price = Controller().Settings().clanCreationCost;
    server.Add({.route = "POST /clans", .status = 403});
    EXPECT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Refused);
    EXPECT_EQ(Coins(), coins);
    server.Add({.route = "POST /clans", .loseAnswer = true});
    EXPECT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Done);
    EXPECT_EQ(Coins(), coins - price);
    EXPECT_TRUE(Controller().IsLocalPlayerOwnerOfCurrentClan());
    // Changing the clan is free, and the new name has to reach the analytics as well.
    Await(Controller().UpdateClan({.name = "Soup Troop", .image = "x"}));
    ASSERT_TRUE(Controller().CurrentClan());
    EXPECT_EQ(Controller().CurrentClan()->name, "Soup Troop");
    const Json player = ServiceManager::Get<AnalyticsService>()->UserProperties();
    EXPECT_EQ(player["clan_name"], "Soup Troop");
    EXPECT_EQ(player["clan_leader"], true);
    EXPECT_EQ(Coins(), coins - price);
    phone->logged.Take();
}

// The player joins and is then made owner in the database, which turns the former owner into a
// member he could remove. The buttons for it belong to the profile opened from the clan, not to
// the same profile opened from elsewhere.
TEST_F(Clans, TheirLeaderCanRemoveAMemberWhereTheClanIsShown) {
    Start();
    const ClanDataModel clan = OpenClan();
    ASSERT_EQ(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    server.With(
        [&, me = Phone::Id()](World& world) { world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", me, clan.id); });
    Refresh();
    const ClanMember* other = FindClanMember(Controller().CurrentClanMembers(), clan.owner);
    ASSERT_TRUE(other);
    // A copy, since the pointer leads into the controller's list, which a later fetch may change.
    const ServerPlayerProfile profile = other->Profile;
    auto hasLeadersButtons = [] { return CurrentPopup()->Object().Find("leaderButtons")->IsActiveSelf(); };
    PlayerProfilePopup::OpenForMember(profile);
    phone->Until("the profile", [] { return bool(CurrentPopup().As<PlayerProfilePopup>()); });
    EXPECT_TRUE(hasLeadersButtons());
    CurrentPopup()->Close(true);
    phone->Wait(0.1f);
    PlayerProfilePopup::OpenFor(profile);
    phone->Until("the profile", [] { return bool(CurrentPopup().As<PlayerProfilePopup>()); });
    EXPECT_FALSE(hasLeadersButtons());
}

// Not built on the fixture, because the settings file must lie in the content folder before the
// server starts with it. The file names two rules; the cooldown isn't among them and has to keep
// its 30. A cost of 0 is a value like others and must not be taken for a missing one.
TEST(ClanRules, StayAsTheyAreWhenTheServerChangesOnlyOne) {
    TemporaryFolder device, content;
    ASSERT_TRUE(
        UnencryptedFileSystem(content.path + "/settings")
            .SaveFile("qj.clan-settings-model.v2.json", R"({"Priority": 1, "unlockLevel": 3, "clanCreationCost": 0})"));
    TestServer server("", content.path);
    Phone phone(device, server);
    // Held as a reference while the content arrives, so the rules must be changed in place.
    const ClanSettingsModel& rules = SocialServices::Current().clans->Settings();
    phone.Until("the server's rule", [&] { return rules.unlockLevel == 3; });
    EXPECT_EQ(rules.clanCreationCost, 0) << "founding is free";
    EXPECT_EQ(rules.clanRequestCheckCooldown, 30);
}

// Else every other clan would refuse him, and he would be told that he was removed.
TEST_F(Clans, AreJoinedHandedOverAndLeftThoughTheAnswerIsLost) {
    // Joins, hands over and leaves, and each time the server acts but its answer is lost. The
    // client has to find out by itself that the change was made.
    Start();
    const ClanDataModel clan = OpenClan();
    server.Add({.route = "POST /clans/", .loseAnswer = true});
    EXPECT_EQ(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    EXPECT_EQ(Controller().CurrentClanId(), clan.id);

    server.With(
        [&, me = Phone::Id()](World& world) { world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", me, clan.id); });
    Refresh();
    // Being made owner in the database counts as news. It is put aside here, so that the check at
    // the end concerns just what the player did himself.
    Controller().MarkLatestClanStateChangeAsShown();
    server.Add({.route = "PATCH /clans/", .loseAnswer = true});
    EXPECT_EQ(Await(Controller().PromotePlayer(*FindClanMember(Controller().CurrentClanMembers(), clan.owner))),
              ClanOutcome::Done);
    server.Add({.route = "DELETE /clans/", .loseAnswer = true});
    EXPECT_EQ(Await(Controller().LeaveClan()), ClanOutcome::Done);
    EXPECT_FALSE(Controller().CurrentClan());
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
    phone->logged.Take();
}

TEST_F(Clans, TellOfAJoinWhoseAnswersAreLostWithTheNextFetch) {
    Start();
    OpenPage();  // at home he would read it at once
    const ClanDataModel clan = OpenClan();
    // With the answers to the join lost and the assignments failing too, the client has no way to
    // learn that he is in. It must not claim success.
    server.Add({.route = "POST /clans/", .times = 1000, .loseAnswer = true});
    server.Add({.route = "GET /clans/assignments", .times = 1000, .status = 500});
    EXPECT_NE(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    server.With([](World& world) { world.troubles.clear(); });
    // A later fetch finds the clan. As the join was not reported as done, he is told now, and the
    // date of joining is noted once.
    phone->Until("the clan", [&] { return Controller().CurrentClanId() == clan.id; });
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::JoinRequestAccepted);
    EXPECT_EQ(Cache().ClanJoinDates.size(), 1u);
    phone->logged.Take();
}

// Doesn't use Start, which waits for a successful fetch and would not come to an end here.
TEST_F(Clans, CanBeAskedForAgainWhereTheServerHasNeverAnswered) {
    server.Add({.route = "GET /clans/assignments", .times = 1000, .status = 500});
    phone.emplace(device, server);
    phone->Reach(50);
    OpenPage();
    auto offline = Page().Object().Find("offlineView");
    phone->Until("the failure", [&] { return offline->IsActive(); });
    server.With([](World& world) { world.troubles.clear(); });
    (void)Controller().RefreshCurrentClan();
    // One fetch asked for by hand must be enough to take the notice away.
    phone->Until("the answer", [&] { return !offline->IsActive(); });
    phone->logged.Take();
}

// The popup stays open between the two checks, so muting has to change the name in the row already
// shown. For a player who is both reported and muted, the mute decides the text.
TEST_F(Clans, HideTheNamesOfMutedAndReportedMembersAtOnce) {
    Start();
    EXPECT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    ClanMembers members = Controller().CurrentClanMembers();
    const std::string mate = std::ranges::find(members, false, &ClanMember::IsLocalPlayer)->PlayerId;
    // Leaves the mate alone in the list, so that the first name found in the popup is his.
    std::erase_if(members, [&](const ClanMember& member) { return member.PlayerId != mate; });
    members[0].Profile.flagged = true;
    CurrentScene().PopupManager->OpenAbove<ClanTeamInfoPopup>(*Controller().CurrentClan(), members, "");
    auto name = [&] {
        phone->Wait(0.1f);
        return phone->TextOf("ClanTeamInfoPopup rankName");
    };
    EXPECT_EQ(name(), "Reported name");
    SocialServices::Current().mutes->SetMutePlayer(mate, true);
    EXPECT_EQ(name(), "Muted player");
}

TEST_F(Clans, StayKnownWhileTheServerFails) {
    Start();
    EXPECT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    OpenPage();
    phone->Until("the chat", [] { return Page().Object().Find("myClanTab")->IsActive(); });
    // Enough failures to make the fetch in the next line fail with its repeated tries.
    server.Add({.route = "GET /clans/assignments", .times = 3, .status = 500});
    Refresh();
    // The state now counts as out of date, but clan and members stay, and the page doesn't fall
    // back to its offline notice. The game then has to ask again by itself.
    EXPECT_FALSE(Controller().HasUpdatedOnline());
    EXPECT_TRUE(Controller().CurrentClan());
    EXPECT_FALSE(Controller().CurrentClanMembers().empty());
    phone->Wait(0.2f);
    EXPECT_FALSE(Page().Object().Find("offlineView")->IsActive());
    phone->Until("the server", [] { return Controller().HasUpdatedOnline(); });
    phone->logged.Take();
}

TEST_F(Clans, AreAskedForAsSoonAsTheNetworkIsBack) {
    Start();
    // A fetch makes three calls before it gives up, so these twelve last for the four failures
    // awaited below.
    server.Add({.route = "GET /clans/assignments", .times = 12, .status = 500});
    Refresh();
    phone->Until("four failures", [&] {
        return server.With([](World& world) { return world.troubles.empty(); }) && !Controller().IsFetching();
    });
    // After so many failures the pause before the next try is longer than five seconds. This check
    // is needed, as otherwise the success below could come from an ordinary retry.
    EXPECT_FALSE(phone->WaitFor([] { return Controller().HasUpdatedOnline(); }, 5));
    HaveNetwork(false);
    // One step in between lets the game notice the loss; its return is what triggers the fetch.
    phone->Step();
    HaveNetwork(true);
    EXPECT_TRUE(phone->WaitFor([] { return Controller().HasUpdatedOnline(); }, 1));
    phone->logged.Take();
}

// The server is slower than the time the game lets the player wait. Pressing twice gives him the
// same notice twice, but a single founding may go out and be paid.
TEST_F(Clans, LetThePlayerGoOnWhileOneIsFoundedSlowlyAndFoundItOnce) {
    Start();
    const int coins = Coins();
    // Empties the list of calls, so that the count at the end covers what follows from here.
    server.TakeCalls();
    server.Add({.route = "POST /clans", .seconds = 2});
    // Two seconds of game time for each step, so the game's patience ends before the server's
    // answer comes.
    phone->frame = 2;
    for (int press = 0; press < 2; ++press) {
        EXPECT_EQ(Await(Flow().TryCreateClan(NewClan())), ClanOutcome::Unseen);
        phone->Touch("ClansErrorOkay");
    }
    phone->Until("the clan", [] { return Controller().CurrentClan().has_value(); });
    phone->Wait(5);
    EXPECT_FALSE(CurrentPopup() && CurrentPopup()->Object().name.starts_with("Clan")) << "he has gone on";
    EXPECT_EQ(Coins(), coins - Controller().Settings().clanCreationCost);
    // The address has to end with "/clans", so calls about an existing clan, which go on after
    // that, aren't counted.
    auto founds = [](const Call& call) { return call.Method == "POST" && call.Url.ends_with("/clans"); };
    EXPECT_EQ(std::ranges::count_if(server.TakeCalls(), founds), 1);
}

// Puts four changes through the same trouble. They build on each other and can't be reordered: the
// founding must leave him without a clan, the join gives him one, and editing and removing need
// him as its leader.
TEST_F(Clans, SayOnceThatAChangeHasNoAnswerAndKeepItsForm) {
    Start();
    OpenPage();
    OpenTab("createTab");
    phone->Type("createPage clanName", "Soup Heroes");
    const ClanDataModel clan = OpenClan();
    auto lead = [&] {
        // The join of the row before may still be on its way, and he can't be made owner before he
        // is in.
        phone->Until("the clan", [] { return Controller().CurrentClan().has_value(); });
        server.With([&, me = Phone::Id()](World& world) {
            world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", me, clan.id);
        });
        Refresh();
    };
    auto edit = [&] {
        lead();
        CurrentScene().PopupManager->Open<ClanEditInfoPopup>(*Controller().CurrentClan());
        phone->Type("ClanEditInfoPopup clanDescription", "We bake at dawn");
        phone->Touch("SaveClanButton");
    };
    auto remove = [&] {
        PlayerInfoClanActionConfirmationPopup::Open(ClanAction::eKick, clan.owner, nullptr);
        phone->Touch("ClanKickForADay");
    };
    auto join = [&] {
        CurrentScene().PopupManager->Open<ClanTeamInfoPopup>(clan, ClanMembers(), "");
        phone->Touch("ClanJoinButton");
    };
    auto textOf = [&](const char* entry) { return phone->Find(entry)->Get<TextEntry>()->text; };
    const struct {
        Trouble trouble;
        std::function<void()> press;
        std::function<bool()> isThere;  // what he has pressed it in
        // The button to press once more, which sends the change again; where it is empty, the
        // popup is closed by the test instead.
        const char* again = "";         // closes it, also when the first press has done all
    } changes[] = {
        {{.route = "POST /clans", .times = 3, .gone = true},
         [&] { phone->Touch("CreateClanButton"); },
         [&] { return textOf("createPage clanName") == "Soup Heroes"; }},
        {{.route = "POST /clans", .seconds = 1}, join, [] { return bool(CurrentPopup().As<ClanTeamInfoPopup>()); }},
        {{.route = "PATCH /clans", .seconds = 1},
         edit,
         [&] { return textOf("ClanEditInfoPopup clanDescription") == "We bake at dawn"; },
         "SaveClanButton"},
        {{.route = "DELETE /clans", .seconds = 1},
         remove,
         [] { return bool(CurrentPopup().As<PlayerInfoClanActionConfirmationPopup>()); },
         "ClanKickForADay"},
    };
    for (const auto& change : changes) {
        SCOPED_TRACE(change.trouble.route);
        server.Add(change.trouble);
        change.press();
        // Ten seconds for each step, so the notice comes while the server is still holding its
        // answer. Afterwards the usual pace returns, because touching and closing need ordinary
        // frames.
        phone->frame = 10;
        phone->Until("the popup", [] { return bool(CurrentPopup().As<ClansErrorPopup>()); });
        phone->frame = 1 / 60.0f;
        EXPECT_EQ(phone->TextOf("ClansErrorPopup description"),
                  "There is no answer yet. Your team's page will show how it ends.");
        phone->Touch("ClansErrorOkay");
        phone->Until("its end", [] { return !CurrentPopup().As<ClansErrorPopup>(); });
        // The notice must not take the form with it, nor what was typed there.
        EXPECT_TRUE(change.isThere());
        if (*change.again)
            phone->Touch(change.again);
        else if (CurrentPopup())
            CurrentPopup()->Close(true);
        // The next row starts from a settled state, with no fetch running and no popup open.
        phone->Until("the answer", [&] { return !Controller().IsFetching() && !CurrentPopup(); });
    }
    phone->logged.Take();
}

// The change itself is answered quickly, but the look at the clan that follows is slow. The result
// has to come from the first, and the new description may arrive afterwards.
TEST_F(Clans, TakeAChangeForDoneThoughTheLookAtItIsLate) {
    Start();
    ASSERT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Done);
    ClanPostModel changed = NewClan();
    changed.description = "We bake at dawn";
    server.Add({.route = "GET /clans", .times = 3, .seconds = 2});
    phone->frame = 1;
    EXPECT_EQ(Await(Flow().TryUpdateCurrentClanInfo(changed)), ClanOutcome::Done);
    EXPECT_TRUE(Controller().IsFetching());
    phone->Until("the look", [&] { return Controller().CurrentClan()->description == changed.description; });
}

// The description goes from "Hi" to another text without an answer, and then back to "Hi". The
// client may still hold "Hi" as the last known state, but it must not conclude that there is
// nothing to send, since the server already has the other text.
TEST_F(Clans, SendWhatALeaderTakesBackAfterAChangeWithoutAnswer) {
    Start();
    OpenPage();
    ASSERT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Done);
    CurrentScene().PopupManager->Open<ClanEditInfoPopup>(*Controller().CurrentClan());
    server.Add({.route = "PATCH /clans", .seconds = 1});
    // Keeps the client from learning of the first change before the second is saved.
    server.Add({.route = "GET /clans", .times = 3, .seconds = 6});
    phone->Type("ClanEditInfoPopup clanDescription", "We bake at dawn");
    phone->Touch("SaveClanButton");
    phone->frame = 10;
    phone->Until("the popup", [] { return bool(CurrentPopup().As<ClansErrorPopup>()); });
    phone->frame = 1 / 60.0f;
    phone->Touch("ClansErrorOkay");
    phone->Type("ClanEditInfoPopup clanDescription", NewClan().description);
    phone->Until("its end", [] { return bool(CurrentPopup().As<ClanEditInfoPopup>()); });
    phone->Touch("SaveClanButton");
    phone->Until("the answer", [] { return !CurrentPopup(); });
    // Asks the server itself, as the client's own state could show "Hi" without it having been
    // sent.
    Refresh();
    EXPECT_EQ(Controller().CurrentClan()->description, NewClan().description);
}

// The list of requests comes six seconds late and still names players who were already answered.
// The game has to remember its answers, so three popups must show three different names.
TEST_F(Clans, AskTheirLeaderOnceAboutEachPlayerThoughTheListIsLate) {
    Start();
    OpenPage();
    LeadClanWithRequests();
    server.Add({.route = "GET /clans", .times = 1000, .seconds = 6});
    (void)ClanJoinRequestPopup::OpenForFirst();
    std::set<std::string> asked;
    for (int i = 0; i < 3; ++i) {
        phone->Until("a request", [] { return bool(CurrentPopup().As<ClanJoinRequestPopup>()); });
        // Turns empty when this very popup is gone. Waiting for it keeps the test from pressing
        // the button of the old popup again instead of the next one.
        const auto popup = CurrentPopup();
        asked.insert(phone->TextOf("ClanJoinRequestPopup playerNameLabel"));
        phone->Touch("AcceptJoinRequest");
        phone->Until("its end", [&] { return !popup; });
    }
    EXPECT_EQ(asked.size(), 3u);
}

// Of three requests the first is accepted and the second declined. The profile of the third can't
// be fetched, so the row of popups has to end there quietly.
TEST_F(Clans, ShowTheNextRequestToJoinAndNoErrorIfItsPlayerIsNotFound) {
    Start();
    OpenPage();
    LeadClanWithRequests();
    (void)ClanJoinRequestPopup::OpenForFirst();
    phone->Touch("AcceptJoinRequest");
    const auto first = CurrentPopup();
    phone->Until("the next", [&] { return !first && CurrentPopup().As<ClanJoinRequestPopup>(); });
    // The leader and the one player just accepted.
    EXPECT_EQ(Controller().CurrentClanMembers().size(), 2u);
    server.Add({.route = "GET /player-profiles", .times = 1000, .status = 500});
    phone->Touch("DeclineJoinRequest");
    phone->Until("the end", [] { return !CurrentPopup(); });
    // Gives a late popup or error the time to appear before the check.
    phone->Wait(1);
    EXPECT_FALSE(CurrentPopup());
    phone->logged.Take();
}

TEST_F(Clans, CostTheirCoinsAlsoWhenTheyAreFoundedAfterATunnel) {
    Start();
    const int coins = Coins();
    server.Add({.route = "POST /clans", .times = 3, .gone = true});
    // The calls are lost, so the founding isn't reported as done and nothing is paid yet.
    EXPECT_NE(Await(Flow().TryCreateClan(NewClan())), ClanOutcome::Done);
    EXPECT_EQ(Coins(), coins);
    // Calls the service directly, past the controller, which therefore learns nothing of it. The
    // clan is then found by a later fetch, and the price has to be taken at that moment.
    auto& service = ServiceManager::Get<GameManagerService>()->ClanService;
    EXPECT_FALSE(Await(service.CreateClan(NewClan())).WasError);  // the call that was on its way
    EXPECT_TRUE(phone->WaitFor([] { return Controller().CurrentClan().has_value(); }, 30));
    EXPECT_EQ(Coins(), coins - Controller().Settings().clanCreationCost);
    phone->logged.Take();
}

// The counterpart of the test before: the clan that exists differs from the one asked for here, in
// its image. So it wasn't founded by this device, and this device must not pay for it.
TEST_F(Clans, CostNothingIfThePlayerHasOneFromAnotherDevice) {
    Start();
    const int coins = Coins();
    ClanPostModel other = NewClan();
    other.image = "y";
    const std::string id = Await(Phone::Client().ClanService.CreateClan(other)).Data.id;
    (void)Await(Flow().TryCreateClan(NewClan()));
    EXPECT_EQ(Controller().CurrentClanId(), id);
    EXPECT_EQ(Coins(), coins);
    phone->logged.Take();
}

TEST_F(Clans, AreFoundWithoutFalseNewsAfterAChangeOnAnotherDevice) {
    Start();
    OpenPage();  // at home he would read it at once
    auto foundElsewhere = [&] {
        // Takes him out of his clan on the server and founds another past the controller, as a
        // second device would do it.
        server.With([me = Phone::Id()](World& world) { LeaveAnyClan(world, me); });
        return Await(Phone::Client().ClanService.CreateClan(NewClan())).Data.id;
    };
    auto expectClan = [&](const std::string& id) {
        phone->Until("the clan", [&] { return Controller().CurrentClan() && Controller().CurrentClan()->id == id; });
        EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
    };
    // Lets the game behave as if a newer save had just been loaded.
    auto takeUpSave = [] { Project().Player->Models.OnNewDataModelsSet.Raise(); };

    // A change of clan is first saved on its own device, so the save may not name the new one yet.
    std::string id = foundElsewhere();
    takeUpSave();
    expectClan(id);

    id = foundElsewhere();
    // Here the save already names the new clan, other than in the case before.
    Cache().LastKnownClanId = id;
    takeUpSave();
    expectClan(id);

    // There he has also handed over to another member.
    server.With([&](World& world) {
        const std::string other = *world.db.Value<std::string>(
            "SELECT id FROM players WHERE is_sample AND id NOT IN (SELECT player FROM clan_members) LIMIT 1");
        AddClanMember(world, id, other);
        world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", other, id);
    });
    // The save knows of the handover before the clan is fetched, so the loss of the lead is no
    // news either.
    Cache().LastKnownAsLeaderOfClan = false;
    takeUpSave();
    expectClan(id);
    // Checks a second time after the fetch has brought the new leader, as the news would arise at
    // that point.
    phone->Until("the new leader", [] { return !Controller().IsLocalPlayerOwnerOfCurrentClan(); });
    expectClan(id);

    // Starts the last case without a clan and without open news. He joins here and founds
    // elsewhere, and this time no save comes, just a fetch.
    server.With([me = Phone::Id()](World& world) { LeaveAnyClan(world, me); });
    Refresh();
    Controller().MarkLatestClanStateChangeAsShown();
    ASSERT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    id = foundElsewhere();
    Refresh();
    expectClan(id);
    phone->logged.Take();  // he may have asked for something that only leaders get
}

// He may have come further on the other device, and an event's board would count what this one knows.
TEST_F(Clans, GetNoScoresFromADeviceThatStillWaitsForTheNewerSave) {
    TemporaryFolder tablet;
    Start();
    phone.reset();
    // The tablet gets the state from before the join, so its save is the older one when it is
    // started below.
    CopyAsKilled(device.path, tablet.path);
    phone.emplace(device, server);
    phone->Until("the clans", [] { return Controller().HasUpdatedOnline(); });
    ASSERT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    phone.reset();
    // Drops the calls of the first device, so the list read below belongs to the tablet.
    server.TakeCalls();
    server.Add({.route = "GET /contentengine", .seconds = 2});
    phone.emplace(tablet, server);
    const std::vector<Call> calls = server.TakeCalls();
    auto first = [&](const char* method, const char* route) {
        return std::ranges::find_if(
            calls, [&](const Call& call) { return call.Method == method && call.Url.contains(route); });
    };
    // Has to be checked first: if no scores were sent, the search would give the end of the list,
    // and the comparison after it would succeed for nothing.
    ASSERT_NE(first("PUT", "/player-scores"), calls.end());
    // Both are positions in the list of calls, so the smaller one was made earlier.
    EXPECT_LT(first("GET", "/player-state"), first("PUT", "/player-scores"));
}

// The second device starts as a player of its own at level 3, then signs in to the same account
// and takes over its save. What it sends on the way must not undo the clan under which the server
// keeps the member's scores.
TEST_F(Clans, KeepTheScoresOfAMemberWhoSignsInOnAnotherDevice) {
    TemporaryFolder other;
    Start();
    const ClanDataModel clan = OpenClan();
    EXPECT_EQ(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    phone->SignIn();
    phone->Touch("SignInSuccessButton");
    phone->Finish();
    // Kept now, because the id asked for later would be that of the phone then running.
    const std::string member = Phone::Id();
    phone.emplace(other, server);
    phone->Reach(3);
    phone->SignIn();
    phone->Confirm("TakeSaveButton");
    phone->Finish();
    phone->Until("the clan",
                 [&] { return Controller().HasUpdatedOnline() && Controller().CurrentClanId() == clan.id; });
    // Leaves time for scores that would arrive late, after the clan is already known.
    phone->Wait(1);
    EXPECT_EQ(server.With([&](World& world) {
        return world.db.Value<std::string>("SELECT clan FROM score_clans WHERE player = ?", member).value_or("");
    }),
              clan.id);
}

TEST_F(Clans, AreSearchedOnceByEnterAndTheButtonAndTheListTellsTheFailure) {
    Start();
    OpenPage();
    OpenTab("searchTab");
    phone->Wait(0.5f);
    server.TakeCalls();
    // Stands ready for two searches, so a second one would fail like the first and be seen in the
    // count, not in the list.
    server.Add({.route = "GET /clans", .times = 2, .seconds = 0.3, .status = 403});
    // Enter is raised directly on the field, and the button follows while that search is still
    // waiting for its answer.
    phone->Find("searchPage")->GetInChildren<TextEntry>()->submitted.Raise("");
    phone->Touch("ClanSearchButton");
    auto list = phone->Find("searchPage clans")->Get<ListView>();
    phone->Until("the failure", [&] { return list->CurrentState() == ListView::State::Failed; });
    phone->Wait(1);
    // The failure is told in the list, and a popup would tell it a second time.
    EXPECT_FALSE(CurrentPopup());
    auto searches = [](const Call& call) { return call.Url.contains("requires_approval"); };
    EXPECT_EQ(std::ranges::count_if(server.TakeCalls(), searches), 1);
    phone->logged.Take();
}

// A search whose page is left before the answer must be made again on return, or the list would
// stay at loading. The second half does the same with filters set.
TEST_F(Clans, RepeatASearchThatWasLeftForAnotherTab) {
    Start();
    OpenPage();
    OpenTab("searchTab");
    phone->Wait(0.5f);
    server.Add({.route = "GET /clans", .seconds = 1});
    phone->Touch("ClanSearchButton");
    OpenTab("recommendedTab");
    OpenTab("searchTab");
    auto list = phone->Find("searchPage clans")->Get<ListView>();
    phone->Until("the clans", [&] { return list->CurrentState() == ListView::State::Rows; });

    phone->Touch("ClanFilterButton");
    const int most = Controller().Settings().fallbackServerValueMaxSizeOfClan;
    // Asks for clans with at least as many members as a clan can have, which finds none. An empty
    // list therefore shows that the filter was sent.
    phone->Find("searchPage minMembers")->Get<NumberPicker>()->Setup(most, 1, most);
    phone->Touch("ClanSearchButton");
    phone->Until("nothing", [&] { return list->CurrentState() == ListView::State::Empty; });
    OpenTab("recommendedTab");
    OpenTab("searchTab");
    // On return the list may load again. If the filters were forgotten, this would end with rows
    // instead of an empty list.
    phone->Until("an answer", [&] { return list->CurrentState() != ListView::State::Loading; });
    EXPECT_EQ(list->CurrentState(), ListView::State::Empty) << "the filters count again";
}

// The clan is founded on the server, but the game ends without knowing it. That a payment is open
// must therefore be in the save, for the next start to take the coins when it finds the clan.
TEST_F(Clans, ArePaidAtTheNextStartIfTheGameEndsBeforeTheAnswer) {
    Start();
    const int coins = Coins(), price = Controller().Settings().clanCreationCost;
    server.Add({.route = "POST /clans", .seconds = 1000});
    (void)Controller().CreateClan(NewClan());
    // Ending the game earlier could mean that nothing was founded at all.
    phone->Until("the clan on the server", [&] {
        return server.With(
            [me = Phone::Id()](World& world) { return world.db.Has("SELECT 1 FROM clans WHERE owner = ?", me); });
    });
    phone->logged.Take();
    phone.reset();
    phone.emplace(device, server);
    phone->Until("the clan", [] { return Controller().IsLocalPlayerOwnerOfCurrentClan(); });
    EXPECT_EQ(Coins(), coins - price);
}

// The server may have heard of it already when it answers a fetch, and the player must not be told that he was removed.
TEST_F(Clans, TellNothingOfWhatThePlayerIsDoing) {
    Start();
    EXPECT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    server.Add({.route = "DELETE /clans", .seconds = 1});
    Task<ClanOutcome> leaving = Controller().LeaveClan();
    // From here until the answer comes, the server has let him go and the client still waits. The
    // fetch below falls into this gap and returns no clan.
    phone->Until("the server's agreement", [&] {
        return server.With([me = Phone::Id()](World& world) {
            return !world.db.Has("SELECT 1 FROM clan_members WHERE player = ?", me);
        });
    });
    Task<> fetch = Controller().RefreshCurrentClan();
    phone->Until("the fetch", [&] { return fetch.IsEnded(); });
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
    // The result of the leaving must not be disturbed by the fetch that overtook it, and no news
    // may follow afterwards.
    EXPECT_EQ(Await(leaving), ClanOutcome::Done);
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
    EXPECT_EQ(Controller().CurrentClanId(), "");
}

// The same gap as in the test before, but the game ends within it. What he was about to do has to
// survive the restart, or the missing clan would look like a removal.
TEST_F(Clans, WhoLeavesIsNotToldAfterARestartThatHeWasRemoved) {
    Start();
    EXPECT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    server.Add({.route = "DELETE /clans", .seconds = 1000});
    (void)Controller().LeaveClan();
    phone->Until("the server's agreement", [&] {
        return server.With([me = Phone::Id()](World& world) {
            return !world.db.Has("SELECT 1 FROM clan_members WHERE player = ?", me);
        });
    });
    phone->logged.Take();
    phone.reset();
    phone.emplace(device, server);
    phone->Until("the clans", [] { return Controller().HasUpdatedOnline(); });
    EXPECT_EQ(Controller().CurrentClanId(), "");
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
}

// The fetch starts before the join and is slow, so what it brings may not know of the clan. It
// must not overwrite what the join has set.
TEST_F(Clans, KeepWhatThePlayerHasDoneDuringAFetch) {
    Start();
    const ClanDataModel clan = OpenClan();
    server.Add({.route = "GET /clans/assignments", .seconds = 1});
    Task<> before = Controller().RefreshCurrentClan();
    EXPECT_EQ(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    EXPECT_TRUE(before.IsEnded());
    ASSERT_TRUE(Controller().CurrentClan());
    EXPECT_EQ(Controller().CurrentClan()->id, clan.id);
}

TEST_F(Clans, TellWhatOthersHaveDecided) {
    Start();
    OpenPage();  // at home he would read it at once
    // Puts older news aside before it fetches, so the result comes from this fetch alone.
    auto refresh = [&] {
        Controller().MarkLatestClanStateChangeAsShown();
        Task<> task = Controller().RefreshCurrentClan();
        phone->Until("the clan", [&] { return task.IsEnded(); });
        return Controller().LatestClanStateChangeToShowPlayer();
    };
    // Does something on the server in another's name and returns what the player is told of it.
    auto change = [&](auto work) {
        server.With([&, me = Phone::Id()](World& world) { work(world, me); });
        return refresh();
    };
    const ClanDataModel clan = OpenClan();
    server.With([&](World& world) { world.db.Run("UPDATE clans SET require_approval = TRUE WHERE id = ?", clan.id); });
    // The copy held here is older than the change on the server, and the client goes by the copy
    // when it joins.
    ClanDataModel closed = clan;
    closed.requireApproval = true;
    EXPECT_EQ(Await(Controller().JoinClan(closed, "Search")), ClanOutcome::Done) << phone->logged.Take();
    // A request is noted apart from a membership: the clan asked is known, but he doesn't count as
    // joined.
    EXPECT_EQ(Controller().CurrentRequestSentClanId(), clan.id);
    EXPECT_EQ(Cache().JoinedClanId(), "");
    // After a minute on the server's clock the request is accepted, without waiting for it in the
    // test.
    server.With([](World& world) { world.AdvanceClock(1min); });
    EXPECT_EQ(refresh(), ClanStateChange::JoinRequestAccepted);

    auto lead = [&](World& world, const std::string& leader) {
        world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", leader, clan.id);
    };
    EXPECT_EQ(change(lead), ClanStateChange::Promoted);
    EXPECT_EQ(change([&](World& world, auto&) { lead(world, clan.owner); }), ClanStateChange::Demoted);

    // Whoever hands over himself is told nothing.
    change(lead);
    EXPECT_EQ(Await(Controller().PromotePlayer(*FindClanMember(Controller().CurrentClanMembers(), clan.owner))),
              ClanOutcome::Done);
    EXPECT_FALSE(Controller().IsLocalPlayerOwnerOfCurrentClan());
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);

    auto remove = [](World& world, const std::string& me) {
        world.db.Run("DELETE FROM clan_members WHERE player = ?", me);
    };
    EXPECT_EQ(change(remove), ClanStateChange::Kicked);
    EXPECT_EQ(Controller().CurrentClanId(), "");

    // But he is told when he loses the next clan that he leads.
    EXPECT_EQ(Await(Controller().CreateClan(NewClan())), ClanOutcome::Done);
    // Having founded a clan makes him its leader, which is no promotion to tell him of.
    EXPECT_EQ(refresh(), ClanStateChange::None);
    const std::string own = Controller().CurrentClanId();
    // Handing over earlier was passed over in silence because he did it himself. This silence must
    // not last for the next clan.
    EXPECT_EQ(
        change([&](World& world, auto&) { world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", clan.owner, own); }),
        ClanStateChange::Demoted);
    phone->logged.Take();  // he may have asked for something that only leaders get
}

TEST_F(Clans, TellOfAPromotionAtTheNextStartIfTheGameEndsBefore) {
    Start();
    OpenPage();
    const ClanDataModel clan = OpenClan();
    EXPECT_EQ(Await(Controller().JoinClan(clan, "")), ClanOutcome::Done);
    server.With(
        [&, me = Phone::Id()](World& world) { world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", me, clan.id); });
    Task<> fetch = Controller().RefreshCurrentClan();
    phone->Until("the clan", [&] { return fetch.IsEnded(); });
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::Promoted);
    // Writes the save now, so the news that he hasn't seen is part of what the next start finds.
    Project().Player->RequestWriteProgressSaveDataToExternal("Test", {.immediate = true});
    phone.reset();
    phone.emplace(device, server);
    // At home the news may already have been turned into its popup when the test looks, so either
    // form counts.
    phone->Until("the news", [] {  // on a day with an event, home tells of that first
        return Controller().LatestClanStateChangeToShowPlayer() == ClanStateChange::Promoted
               || CurrentPopup().As<ClanStateChangedInfoPopup>();
    });
}

// A device that was long asleep asks for the clan before it has the save of the others.
TEST_F(Clans, TellNoNewsThatThePlayerHasReadOnAnotherDevice) {
    Start();
    TemporaryFolder tablet;
    const ClanDataModel clan = OpenClan();
    // Wins one more level and waits until the server's save holds it, for example 51 after 50.
    // What was done before is then in that save too, which the tests below rely on when they
    // change devices.
    auto savedOnServer = [&] {
        const int level = Phone::Level() + 1;
        phone->Reach(level);
        phone->Until("the save", [&] {
            return server.With([&, me = Phone::Id()](World& world) {
                return world.db.Value<std::string>("SELECT data FROM player_states WHERE player = ?", me)
                    .value_or("")
                    .contains(fmt::format("\"CurrentLevelIndex\":{}", level));
            });
        });
    };
    // Takes the player to another device, once the server has what he did on this one.
    auto goOnWith = [&](const TemporaryFolder& next) {
        savedOnServer();
        phone.reset();
        phone.emplace(next, server);
        phone->Until("the clans", [] { return Controller().HasUpdatedOnline() && !Controller().IsFetching(); });
    };
    // Copies the device's present state to the tablet, which from then on sleeps, and goes on
    // playing on the first device.
    auto sleepMeanwhile = [&] {
        savedOnServer();
        phone.reset();
        CopyAsKilled(device.path, tablet.path);
        phone.emplace(device, server);
        phone->Until("the clans", [] { return Controller().HasUpdatedOnline() && !Controller().IsFetching(); });
        phone->Wait(2);  // the newer save wins, and the times are in seconds
    };

    // First round: the tablet sleeps through a request to join. Once awake it has to know of the
    // request from the save.
    sleepMeanwhile();
    server.With([&](World& world) { world.db.Run("UPDATE clans SET require_approval = TRUE WHERE id = ?", clan.id); });
    ClanDataModel closed = clan;
    closed.requireApproval = true;
    ASSERT_EQ(Await(Controller().JoinClan(closed, "")), ClanOutcome::Done);
    goOnWith(tablet);
    EXPECT_EQ(Cache().LastKnownClanId, clan.id) << "the request is known";

    // Back on the first device, the request is accepted and he becomes the leader. This news is
    // marked as shown before the tablet is copied again.
    goOnWith(device);
    server.With([](World& world) { world.AdvanceClock(1min); });
    Refresh();
    ASSERT_EQ(Controller().CurrentClanId(), clan.id);
    server.With(
        [&, me = Phone::Id()](World& world) { world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", me, clan.id); });
    Refresh();
    Controller().MarkLatestClanStateChangeAsShown();
    // Second round: the tablet falls asleep while he leads the clan, and he hands it over on the
    // other device. To the tablet this looks like a demotion, but he did it himself and must not
    // be told.
    sleepMeanwhile();
    ASSERT_EQ(Await(Controller().PromotePlayer(*FindClanMember(Controller().CurrentClanMembers(), clan.owner))),
              ClanOutcome::Done);
    goOnWith(tablet);
    EXPECT_FALSE(Controller().IsLocalPlayerOwnerOfCurrentClan());
    EXPECT_EQ(Controller().LatestClanStateChangeToShowPlayer(), ClanStateChange::None);
}

TEST_F(Clans, AnswerOnceWhateverHappens) {
    Start();
    const ClanDataModel clan = OpenClan();
    server.Add({.route = "POST /clans", .status = 403});
    // Not awaited yet, because the call ends after the player has closed the popup, which is done
    // in the next line.
    Task<ClanOutcome> joining = Flow().TryJoinClan(clan, "");
    phone->Touch("ClansErrorOkay");
    EXPECT_EQ(Await(joining), ClanOutcome::Refused);
    phone->Until("the end of its popup", [] { return !CurrentPopup().As<ClansErrorPopup>(); });

    // Without a connection the attempt must end before anything is sent, so the calls are emptied
    // here and then searched for one about a clan.
    Phone::Client().dataStore.OfflineMode = true;
    server.TakeCalls();
    EXPECT_EQ(Await(Flow().TryJoinClan(clan, "")), ClanOutcome::NotSent);
    for (const Call& call : server.TakeCalls()) EXPECT_FALSE(call.Url.contains("/clans/")) << call.Url;
    EXPECT_EQ(phone->TextOf("ClansErrorPopup title"), "No connection");
    phone->Touch("ClansErrorOkay");
    phone->logged.Take();
}

// Runs joining and signing in through the same two cases. Without a network, the failure has to be
// there after a single step. With a network, but after a call that got no answer, the game must
// try and succeed.
TEST_F(Clans, AndAccountsAreTriedAfterACallWithoutAnswerAndFailAtOnceWithoutANetwork) {
    Start();
    const ClanDataModel clan = OpenClan();
    auto join = [&] { (void)Flow().TryJoinClan(clan, ""); };
    auto signIn = [] { SocialFlow::Current()->LinkToFacebook("a test"); };
    auto answerSignIn = [&] {
        phone->Type("nameEntry", "anna");
        phone->Touch("TestSignInButton");
    };
    // How to begin, what else to enter, and the buttons by which success and failure are
    // recognised.
    const struct {
        std::function<void()> press, goOn;
        const char *success, *failure;
    } actions[] = {{join, [] {}, "ClanNewsContinue", "ClansErrorOkay"},
                   {signIn, answerSignIn, "SignInSuccessButton", "SignInErrorButton"}};
    for (auto& action : actions) {
        HaveNetwork(false);
        action.press();
        phone->Step();
        EXPECT_TRUE(ObjectIdentifier::Find(action.failure)) << action.failure;
        phone->Touch(action.failure);
        // The old popup has to be gone, or the second half would take it for a new failure.
        phone->Until("the end of its popup", [&] { return !ObjectIdentifier::Find(action.failure); });
        HaveNetwork(true);
        // Passes in a response with status 0, as if a call had got no answer. The next line makes
        // sure that the client now counts as offline although the network is there.
        ServiceManager::Get<ConnectivityService>()->ProcessResponse({}, nullptr, 0);
        EXPECT_FALSE(Phone::Client().AuthenticatedAndOnline());
        action.press();
        action.goOn();
        phone->Until("an end",
                     [&] { return ObjectIdentifier::Find(action.success) || ObjectIdentifier::Find(action.failure); });
        EXPECT_FALSE(ObjectIdentifier::Find(action.failure)) << action.failure;
        phone->Touch(action.success);
    }
    phone->logged.Take();
}

// The notice lies over the page while the connection is gone. Below it the chosen tab and the
// typed name must stay, in both ways of losing the connection tried here.
TEST_F(Clans, KeepTheirTabAndWhatWasTypedBehindTheNoticeOfNoConnection) {
    Start();
    OpenPage();
    OpenTab("createTab");
    phone->Type("createPage clanName", "Soup Heroes");
    const Ref<SceneObject> notice = Page().Object().Find("offlineView");
    auto expectForm = [&] {
        phone->Until("the page", [&] { return !notice->IsActive(); });
        EXPECT_TRUE(Page().Object().Find("createPage")->IsActive());
        EXPECT_EQ(phone->Find("createPage clanName")->Get<TextEntry>()->text, "Soup Heroes");
    };
    HaveNetwork(false);
    phone->Until("the notice", [&] { return notice->IsActive(); });
    HaveNetwork(true);
    expectForm();

    // A login in the background is no connection yet.
    Phone::Client().dataStore.OfflineMode = true;
    phone->Until("the notice", [&] { return notice->IsActive(); });
    server.Add({.route = "PUT /session", .times = 1000, .status = 503});
    // This login is bound to fail because of the trouble just added.
    Task<> login = Made<DeferredConnector>().ConnectAsync();
    phone->Until("its end", [&] {
        // Checked at each look, not just at the end, so that a notice vanishing for a moment
        // during the login is noticed too.
        EXPECT_TRUE(notice->IsActive());
        return login.IsEnded();
    });
    server.With([](World& world) { world.troubles.clear(); });
    Made<DeferredConnector>().ConnectAndReport();
    expectForm();
    phone->logged.Take();
}

TEST_F(Clans, AreSearchedByTheirSize) {
    Start();
    OpenPage();
    OpenTab("searchTab");
    phone->Touch("ClanFilterButton");
    // Presses the button and reads the sizes from the address of the call it causes. The upper one
    // starts at 0, so a value above that shows that the search has been seen.
    auto search = [&] {
        server.TakeCalls();
        phone->Touch("ClanSearchButton");
        std::pair<int, int> size;
        phone->Until("the search", [&] {
            for (const Call& call : server.TakeCalls())
                if (call.Url.contains("max_members"))
                    size = {call.Query<int>("min_members"), call.Query<int>("max_members")};
            return size.second > 0;
        });
        return size;
    };
    // A touch that ends at once counts as one step, whereas holding the button would go on
    // counting.
    auto press = [&](const char* button) {
        auto held = phone->Find(button)->Get<HoldDownButton>();
        held->TouchBegan({});
        held->TouchEnded({});
    };
    // The picker stands at 50, but 49 is sent, as a full clan can't be joined. Two presses down
    // lead from 50 to 48, which is sent as it is, and two up lead from 1 to 3.
    EXPECT_EQ(search(), std::pair(1, 49)) << "without full ones";
    press("maxMembers pickLess");
    press("maxMembers pickLess");
    press("minMembers pickMore");
    press("minMembers pickMore");
    EXPECT_EQ(search(), std::pair(3, 48));
}

// Removes the profile of one member but leaves him in the clan's table. The client has to drop him
// from its list rather than show a member without a name, and the others stay.
TEST_F(Clans, ListOnlyMembersWhomOneCanKnow) {
    Start();
    EXPECT_EQ(Await(Controller().JoinClan(OpenClan(), "")), ClanOutcome::Done);
    // A copy from before the fetch, needed to compare the sizes afterwards.
    const ClanMembers before = Controller().CurrentClanMembers();
    const auto stranger = std::ranges::find(before, false, &ClanMember::IsLocalPlayer)->PlayerId;
    server.With([&](World& world) { world.db.Run("DELETE FROM profiles WHERE player = ?", stranger); });
    Refresh();
    EXPECT_EQ(Controller().CurrentClanMembers().size(), before.size() - 1);
    EXPECT_FALSE(FindClanMember(Controller().CurrentClanMembers(), stranger));
}
