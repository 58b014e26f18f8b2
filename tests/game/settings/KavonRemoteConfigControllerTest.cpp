/*
 * Checks which switches the game goes by when it asks a server for its remote configuration, and
 * when that document demands an update. The fixture describes an Amazon build of version
 * 1.2.9-rc1, whose requests go to the test server. Each case adds the answer it wants to that
 * server and then fetches with a new controller, so that nothing is left over from the case
 * before.
 */
#include "game/settings/KavonRemoteConfigController.h"

#include "server/NetworkTest.h"

namespace {
struct RemoteConfig : NetworkTest {
    // The shipped document switches on the welcome gift and nothing else. The other switches can
    // therefore show whether the server's answer was taken.
    KavonRemoteConfigController::Surroundings surroundings = {.currentAppVersion = AppVersion("1.2.9-rc1"),
                                                              .storeVendor = StoreVendor::Amazon,
                                                              .url = "https://api." + server->domain
                                                                     + "/remote-config/production",
                                                              .requestProvider = &*provider,
                                                              .localConfig = R"({"WelcomeBackGift_enabled": true})"};
};
}

TEST_F(RemoteConfig, TakesTheServersSwitchesOrElseTheShippedOnes) {
    struct Case {
        std::optional<Trouble> trouble;
        bool fromServer;
    };
    // The first case adds no trouble and gets the server's ordinary answer. The last one is valid
    // JSON with one member of the wrong type, and it is refused as a whole: its
    // PlayOnOffers_enabled must not count either.
    for (auto& [trouble, fromServer] :
         {Case{{}, true},
          {Trouble{.gone = true}, false},
          {Trouble{.status = 500, .body = "{}"}, false},
          {Trouble{.status = 200, .body = "[]"}, false},
          {Trouble{.status = 200, .body = R"({"PlayOnOffers_enabled": true, "force_wait_for_ota": []})"}, false}}) {
        if (trouble) server->Add(*trouble);
        KavonRemoteConfigController controller(surroundings);
        EXPECT_EQ(Await(controller.FetchRemoteConfig()).CommandServiceEnabled, fromServer) << ToJson(trouble);
        EXPECT_EQ(controller.PlayOnOffersEnabled(), fromServer) << ToJson(trouble);
        EXPECT_TRUE(controller.WelcomeBackGiftEnabled());
    }
    // The first call, from the case without trouble. The suffix "-rc1" stays in the full version
    // and is absent from the three numbers.
    EXPECT_EQ(
        ParseJson(server->TakeCalls().at(0).Body)["appAttributes"],
        ParseJson(
            R"({"appVersion": "1.2.9-rc1", "appVersionMajor": 1, "appVersionMinor": 2, "appVersionMicro": 9, "vendor": "Amazon"})"));
}

TEST_F(RemoteConfig, RequiresAnUpdateOnlyForAReadableMinimumOfItsOwnStore) {
    for (auto [document, requiresUpdate] : {std::pair(R"({"Amazon_MinimumRequiredVersion": "1.3"})", true),
                                            {R"({"Amazon_MinimumRequiredVersion": "1.2.10.0"})", true},
                                            {R"({"Amazon_MinimumRequiredVersion": "1.2.9"})", false},
                                            {R"({"Amazon_MinimumRequiredVersion": "2"})", false},
                                            {R"({"Amazon_MinimumRequiredVersion": "2.x"})", false},
                                            {R"({"Amazon_MinimumRequiredVersion": 2.5})", false},
                                            {R"({"GooglePlay_MinimumRequiredVersion": "9.0"})", false}}) {
        server->Add({.status = 200, .body = document});
        KavonRemoteConfigController controller(surroundings);
        EXPECT_EQ(Await(controller.FetchRemoteConfig()).RequiresUpdate, requiresUpdate) << document;
    }
}
