// What a new player is asked, and when.
#include "NewPlayer.h"
#include "game/account/age/AgeGateService.h"
#include "game/account/age/PlayerAgeGateModel.h"
#include "game/account/consent/ConsentPreferences.h"
#include "game/account/consent/GdprService.h"
#include "packages/ConsentManagement/ConsentManagementService.h"

// The second run presses nothing, so reaching the main menu shows that no question came again, and
// the age of 34 must have come from the device's files. The first game ends with its block, before
// the next one opens the same folder.
TEST(FirstStart, AsksForTermsAndAgeOnceAlsoOffline) {
    TemporaryFolder device;
    {
        NewPlayer first(device);
        first.Press("ConfirmButton");
        first.ChooseAge(34);
        EXPECT_TRUE(first.ComesTo("MainMenuScene"));
        EXPECT_EQ(first.logged.Take(), "");
    }
    NewPlayer second(device);
    EXPECT_TRUE(second.ComesTo("MainMenuScene"));
    EXPECT_EQ(Project().AgeGateService->GetAnalyticsAge(), 34);
    EXPECT_EQ(second.logged.Take(), "");
}

// At 16 a player is already old enough for the partners' question, which appears only in a run
// with a server.
TEST(FirstStart, OnlineAnAdultIsAskedForThePartnersToo) {
    TemporaryFolder device;
    TestServer server;
    NewPlayer run(device, server.settings);
    run.Press("ConfirmButton");
    run.ChooseAge(16);
    run.Press("ConsentManageButton");
    // The agree button must still be in reach after this, or the next press throws.
    run.Press("CloseButton");  // decides nothing
    run.Press("ConsentAgreeButton");
    EXPECT_TRUE(run.ComesTo("MainMenuScene"));
    auto partners = ServiceManager::Get<ConsentManagementService>();
    EXPECT_TRUE(partners->IsConsentGiven("ironSource"));
    EXPECT_TRUE(Project().GdprService->MayAskAboutTargetedAds()) << "his first ad asks that";

    auto mergeAge = [](int age) {  // from another device
        PlayerAgeGateModel model;
        model.SetPlayerAge(age);
        Project().Player->Models.SetDataModel(model);
        Project().Player->Models.FinishSettingNewDataModels();
    };
    // An age can fall in two ways: set directly, or arriving in a model merged from elsewhere.
    // Either must withdraw both consents.
    for (auto setAge :
         std::vector<std::function<void(int)>>{[](int age) { Project().AgeGateService->SetAge(age); }, mergeAge}) {
        // Grants everything afresh in each round. Otherwise the second way would find the consents
        // already withdrawn by the first and pass without doing anything.
        Project().AgeGateService->SetAge(30);
        partners->ChooseForAll(true);
        Project().GdprService->SetTargetedAdsConsent(true);
        setAge(15);
        EXPECT_FALSE(partners->IsConsentGiven("ironSource"));
        EXPECT_FALSE(LocalSaveData::HasPlayerGivenVantrelAdTrackingConsent.Get());
    }
    EXPECT_EQ(run.logged.Take(), "");
}

TEST(FirstStart, AChildIsNotAskedForThePartners) {
    TemporaryFolder device;
    TestServer server;
    NewPlayer run(device, server.settings);
    run.Press("ConfirmButton");
    run.ChooseAge(12);
    EXPECT_TRUE(run.ComesTo("MainMenuScene"));
    AgeGateService& ages = *Project().AgeGateService;
    // Twelve lies below all three limits, 13, 16 and 18.
    for (GateType gate : {GateType::COPPA_Over13, GateType::GDPR_Over16, GateType::Chat_Over18})
        EXPECT_FALSE(ages.HasReachedAgeOfConsent(gate));
    EXPECT_EQ(ages.GetAnalyticsSegment(), "0-12");
    // Analytics gets the segment of a child but no exact age, unlike the 34 of the adult above.
    EXPECT_EQ(ages.GetAnalyticsAge(), std::nullopt);
    // Skipping the question does not count as an answer to it, so consent is still open.
    EXPECT_TRUE(ServiceManager::Get<ConsentManagementService>()->ShouldConsentBeCollected());
    EXPECT_EQ(run.logged.Take(), "");
}
