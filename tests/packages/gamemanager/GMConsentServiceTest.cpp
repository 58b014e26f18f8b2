/*
 * Follows a player's consents between the device's store and the server. Save records a choice on
 * the device, Update exchanges choices with the server, and OnServer asks what the server holds.
 * Which choice wins depends on the time it was made, so tests move the server's clock where one
 * must count as later. The last tests cover the personal address of the terms, the secret behind
 * it and the deletion of a player.
 */
#include "DevicesTest.h"
#include "packages/gamemanager/PlayerConsentService.h"

using namespace ConsentCategory;

namespace {
struct Consents : DevicesTest {
    Device phone;

    Consents() {
        Launch(phone);
        LogIn(phone);
    }
    GMConsentService& Client(Device& device) { return device.game->ConsentService; }
    // Leaves the device offline, so a test that needs the server must log in afterwards. The ten
    // seconds make what follows later than what was saved before.
    void Restart(Device& device) {
        server->AdvanceClock(10s);
        Launch(device);
    }
    // Asks through the phone, which must therefore be online. An item with time 0 has not been
    // answered and counts as Unset, although it is in the list.
    ConsentType OnServer(const char* category) {
        for (const ConsentListItem& item : Await(Client(phone).GetRemoteConsentList()).requiredConsents)
            if (item.service == category && item.Time() > 0)
                return item.consentGiven == "true" ? ConsentType::Given : ConsentType::Denied;
        return ConsentType::Unset;
    }
    // The vector must suit the server: with another one the deletion request below is refused.
    PlayerConsentService PlayerConsents(const char* tokenVector = "sugar-and-spices") {
        GameManagerService& game = *phone.game;
        return PlayerConsentService({.serviceBase = &game.serviceBase,
                                     .onlineAuthenticator = &game,
                                     .gmAuth = game.gmAuth,
                                     .secret = game.SecretService,
                                     .consentUrl = game.ConsentUrlService,
                                     .gameCode = "qj",
                                     .tokenVector = tokenVector});
    }
};
}

TEST_F(Consents, AnAnswerGivenOfflineGoesUpLater) {
    Restart(phone);
    EXPECT_EQ(Await(Client(phone).Load(TERMS_OF_SERVICE)), ConsentType::Unset);
    Client(phone).Save(TERMS_OF_SERVICE, ConsentType::Given);
    Restart(phone);
    EXPECT_EQ(Await(Client(phone).Load(TERMS_OF_SERVICE)), ConsentType::Given);
    server->TakeCalls();
    LogIn(phone);
    Await(Client(phone).Update());
    EXPECT_EQ(OnServer(TERMS_OF_SERVICE), ConsentType::Given);
    std::vector<Call> sent = TakeCalls("PUT /player-summary");
    ASSERT_EQ(sent.size(), 1);  // the other five were not touched
    EXPECT_EQ(sent[0].Member("consent-version"), "v1");
}

TEST_F(Consents, WhoHasAgreedToOlderTermsOfflineHasNotAgreedToTheNewOnes) {
    Await(Client(phone).Update());
    Restart(phone);
    Client(phone).Save(TERMS_OF_SERVICE, ConsentType::Given);
    server->With([me = phone.game->Id()](World& world) {
        // Written straight into the database while the phone is offline. Its agreement was given
        // without knowledge of v2, so both sides must end with Denied.
        world.db.Run("INSERT INTO consents VALUES (?, ?, 0, 'v2', 1)", me, TERMS_OF_SERVICE);
    });
    LogIn(phone);
    Await(Client(phone).Update());
    EXPECT_EQ(Client(phone).LoadLocal(TERMS_OF_SERVICE), ConsentType::Denied);
    EXPECT_EQ(OnServer(TERMS_OF_SERVICE), ConsentType::Denied);
}

TEST_F(Consents, WhatIsWithdrawnStaysWithdrawn) {
    Client(phone).Save(TARGETED_ADS, ConsentType::Given);
    Await(Client(phone).Update());
    server->AdvanceClock(10s);
    // A thousand failures outlast the client's repetitions. What is left of them is cleared before
    // the write that must succeed.
    server->Add({.route = "PUT /player-summary", .times = 1000, .status = 500});
    Client(phone).Save(TARGETED_ADS, ConsentType::Denied);
    Await(Client(phone).Update());
    EXPECT_EQ(Await(Client(phone).Load(TARGETED_ADS)), ConsentType::Denied) << "after a failed write";
    server->With([](World& world) { world.troubles.clear(); });
    Await(Client(phone).Update());
    EXPECT_EQ(OnServer(TARGETED_ADS), ConsentType::Denied);

    // A list that is under way while the player chooses still says what he said before.
    Client(phone).Save(TARGETED_ADS, ConsentType::Given);
    Await(Client(phone).Update());
    server->AdvanceClock(10s);
    server->Add({.route = "GET /player-summary", .seconds = 0.2});
    Task<> late = Client(phone).Update();
    // The update was started but not awaited. These frames let its read go out, so that the choice
    // falls between question and answer.
    for (int i = 0; i < 50; ++i) Frame();
    Client(phone).Save(TARGETED_ADS, ConsentType::Denied);
    Await(late);
    EXPECT_EQ(Await(Client(phone).Load(TARGETED_ADS)), ConsentType::Denied) << "overtaken by a read";

    // So does a list that the server made just before the choice arrived, and that comes after its answer.
    Client(phone).Save(TARGETED_ADS, ConsentType::Given);
    Await(Client(phone).Update());
    server->AdvanceClock(10s);
    // Only the first attempt fails, so the choice arrives with the repetition while the list is
    // still held back.
    server->Add({.route = "PUT /player-summary", .status = 500});
    server->Add({.route = "GET /player-summary", .seconds = 1.5});
    Client(phone).Save(TARGETED_ADS, ConsentType::Denied);
    Await(Client(phone).Update());
    EXPECT_EQ(Client(phone).LoadLocal(TARGETED_ADS), ConsentType::Denied) << "overtaken by a write";
}

TEST_F(Consents, OfTwoDevicesTheLaterChoiceCountsForEachConsentAlone) {
    Device tablet;
    Launch(tablet);
    SwitchTo(tablet, phone.game->Id());
    Client(tablet).Save(TARGETED_SALES, ConsentType::Given);
    Client(tablet).Save(TARGETED_ADS, ConsentType::Given);
    Await(Client(tablet).Update());
    Await(Client(phone).Update());
    EXPECT_EQ(Client(phone).LoadLocal(TARGETED_SALES), ConsentType::Given);

    Restart(phone);  // offline
    // Each category is merged alone. This denial is newer than the tablet's Given, but the phone's
    // Given for ads is older than the denial that the tablet is about to make. Sending the phone's
    // whole set as the newer one would undo that denial.
    Client(phone).Save(TARGETED_SALES, ConsentType::Denied);
    server->AdvanceClock(10s);
    Client(tablet).Save(TARGETED_ADS, ConsentType::Denied);
    Await(Client(tablet).Update());
    LogIn(phone);
    Await(Client(phone).Update());
    EXPECT_EQ(OnServer(TARGETED_SALES), ConsentType::Denied);
    EXPECT_EQ(OnServer(TARGETED_ADS), ConsentType::Denied);
    EXPECT_EQ(Client(phone).LoadLocal(TARGETED_ADS), ConsentType::Denied);
}

TEST_F(Consents, ABrokenStoreIsSetAsideAndThePlayerIsAskedAgain) {
    Client(phone).Save(TERMS_OF_SERVICE, ConsentType::Given);
    // Must come before the file is overwritten, or the store could still write the saved answer
    // over the damage.
    phone.game->persistentDataStore.Finish();
    UnencryptedFileSystem files(phone.folder.path);
    ASSERT_TRUE(files.SaveFile(DataStoreManager::FileOf(ConsentDataStore::fullName), "no record"));
    Restart(phone);
    EXPECT_EQ(Client(phone).LoadLocal(TERMS_OF_SERVICE), ConsentType::Unset);
}

TEST_F(Consents, ThePersonalAddressLeadsToTheTermsAndIsForThisPlayerOnly) {
    std::string address = PlayerConsents().GetTosUrl("device");
    EXPECT_TRUE(address.starts_with("https://www.brevlin.test/terms?player-id=" + phone.game->Id() + "&data="))
        << address;
    EXPECT_EQ(address, PlayerConsents().GetTosUrl("device"));
    phone.game->Reset();
    // The address belongs to a player, so after Reset it is empty until there is a player again.
    EXPECT_EQ(PlayerConsents().GetTosUrl("device"), "");
    for (const std::string& line : warnings) EXPECT_FALSE(line.contains("data=")) << line;
}

TEST_F(Consents, ASecretThatArrivesAfterASwitchIsNotKept) {
    phone.game->SecretService.Invalidate();
    server->Add({.route = "GET /player-summary", .seconds = 0.1});
    // Not awaited, so that Reset comes while the answer is held back. The secret that then arrives
    // belongs to the former player.
    Task<> late = phone.game->SecretService.Refresh();
    phone.game->Reset();
    Await(late);
    EXPECT_EQ(phone.game->SecretService.Data(), "");
}

TEST_F(Consents, ThePlayerIsForgottenOnlyWithAValidToken) {
    PlayerConsentService stranger = PlayerConsents("another vector"), player = PlayerConsents();
    EXPECT_FALSE(Await(stranger.StartGDPRDeletionRequest("device")));
    // Three failures use up the client's attempts. The request must then be reported as failed,
    // and the player can still connect.
    server->Add({.route = "POST /gdpr-service", .times = 3, .status = 500});
    EXPECT_FALSE(Await(player.StartGDPRDeletionRequest("device")));
    EXPECT_EQ(Await(phone.game->Connect()), ResponseType::Success);

    server->Add({.route = "POST /gdpr-service", .loseAnswer = true});  // the server does it, and the game asks again
    // The repetition meets a player who is already deleted and must still count as a success.
    EXPECT_TRUE(Await(player.StartGDPRDeletionRequest("device")));
    EXPECT_EQ(Await(phone.game->Connect()), ResponseType::OfflinePlayerDeleted);
}
