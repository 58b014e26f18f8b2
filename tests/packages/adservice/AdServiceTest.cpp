/*
 * Takes ads from the game's request to the report of how they ended. A placement name such as
 * "Life" is mapped by the served settings to the store's id "l", the provider asks the network's
 * library for that id, and the library's events wait until HandleUpdate reports them under the
 * game's name. The fixture notes what the library was asked and what the game heard, and reading
 * the latter with Heard empties it. Later tests put the test network behind the same provider, or
 * use the editor's provider without a service.
 */
#include "packages/adservice/AdService.h"

#include "packages/RemoteSettingsService/ServedSettings.h"
#include "packages/adservice/EditorAdProvider.h"
#include "packages/adservice/IronSourceProvider.h"
#include "packages/adservice/TestAdNetwork.h"

#include <gtest/gtest.h>
#include <thread>

namespace {
// The network's library, whose events the test raises itself.
struct ScriptedLibrary : IIronSource {
    // Keeps the provider's callback, through which After later speaks as the library.
    void Init(const std::string& key, OnEvent newOnEvent) override { asked += "init " + key, raise = newOnEvent; }
    void SetUserId(const std::string&) override {}
    void SetConsent(bool) override {}
    void LaunchTestSuite() override {}
    bool IsRewardedVideoAvailable() const override { return hasAd; }
    void ShowRewardedVideo(const std::string& id) override { asked += "show " + id + "; "; }
    void LoadInterstitial() override { asked += "load; "; }
    void ShowInterstitial(const std::string& id) override { asked += "show " + id + "; "; }
    // Read when the provider asks for a rewarded ad. Interstitials go by their load events
    // instead.
    bool hasAd = true;
    std::string asked;
    OnEvent raise;
};

// The members are declared in the order of their use: settings need the served blocks and the
// models, placements need the settings, and the service needs provider, placements and
// connectivity. They are destroyed the other way round.
struct Ads : testing::Test {
    MainLoop loop;
    Build build{{.StoreVendor = StoreVendor::GooglePlay}};
    ServedSettings served;
    const std::vector<SettingsModelType> models = {SettingsModelType::Of<AdServiceSettingsDataModel>("Ads")};
    RemoteSettingsService settings{&served, models, EmbeddedSettings::Read("nothing", {}, models)};
    ConnectivityService connectivity{[this] { return network; }};
    NetworkReachability network = NetworkReachability::ReachableViaLocalAreaNetwork;
    ScriptedLibrary library;
    IronSourceProvider provider{library, {}};
    AdPlacementsProvider placements{settings, StoreVendor::GooglePlay};
    AdService service{provider, placements, connectivity};
    std::string heard;

    Ads() {
        Map(R"({"Moves": {"googlePlayAdId": "m"}, "Life": {"googlePlayAdId": "l"}})");
        service.Initialise();
        // Forgets what starting up has asked, so that a test sees its own calls alone.
        library.asked.clear();
        service.onShow.Add(this, [this](std::string id, const AdImpressionData& ad) {
            heard += fmt::format("{} shown for {}; ", id, ad.GetImpressionDataField("price", 0.5));
        });
        service.onCompletion.Add(this, &Ads::OnCompletion);
        service.onShowFailure.Add(this, &Ads::OnFailure);
        service.onUnavailable.Add(this, &Ads::OnFailure);
        service.onNotMappedPlacement.Add(this, [this](std::string id) { heard += id + " not mapped; "; });
    }
    void OnCompletion(std::string id, bool isRewarded) { heard += id + (isRewarded ? " rewarded; " : " closed; "); }
    void OnFailure(std::string id, AdFailure failure) { heard += fmt::format("{} {}; ", id, failure); }
    // The ids travel as a whole settings block and reach the placements by the refresh, so the
    // service need not be built anew.
    void Map(const std::string& ids) {
        served.blocks = {
            {AdServiceSettingsDataModel::key, ParseJson(R"({"Priority": 1, "data": {"placements": )" + ids + "}}")}};
        settings.RefreshSettingsFromContentEngine();
    }
    // The callback is for a missing connection. The other outcomes come through the service's
    // events.
    void Show(const std::string& placement) {
        service.TryRequestAndShow(placement, [this](const std::string& id) { heard += id + " offline; "; });
    }
    // Raises them on another thread, as the library does, and lets the frame take them.
    std::string After(std::vector<IronSourceProviderEvent> events) {
        // The thread is joined before the update, so all its events are waiting by then and one
        // update is enough.
        std::jthread([&] {
            for (const IronSourceProviderEvent& event : events) library.raise(event);
        }).join();
        service.HandleUpdate(0);
        return Heard();
    }
    std::string Heard() { return std::exchange(heard, ""); }
};
}

using enum IronSourceEventType;

TEST_F(Ads, ReportARewardedAdUnderTheGamesOwnPlacement) {
    Show("Life");
    EXPECT_EQ(library.asked, "show l; ");
    EXPECT_EQ(After({{ImpressionDataReady, "l", 0, {{"placement_name", "l"}, {"price", 2.25}}}}),
              "Life shown for 2.25; ");
    // These events carry no id, so the name comes from the Show under way. The reward arrives
    // after the close, and yet there is one report and it says rewarded.
    EXPECT_EQ(After({{RewardedAdClosed}, {RewardedAdRewarded}, {RewardedAdOpened}}), "Life rewarded; ")
        << "whatever the order in which they arrive";
    Show("Moves");
    EXPECT_EQ(After({{RewardedAdOpened}, {RewardedAdClosed}}), "Moves closed; ");
    Show("Moves");
    EXPECT_EQ(After({{RewardedAdShowFailed, "m", 520}}), "Moves NoInternetConnection; ");
}

TEST_F(Ads, SayWhyThereIsNone) {
    SetLogSink([](LogLevel, const std::string&) {});
    Show("Unknown");
    EXPECT_EQ(Heard(), "Unknown not mapped; ");
    library.hasAd = false;
    Show("Life");
    EXPECT_EQ(Heard(), "Life ShowWhenUnavailable; ");
    // The library still has no ad, so hearing "offline" also shows that the connection is looked
    // at first.
    network = NetworkReachability::NotReachable;
    Show("Life");
    EXPECT_EQ(Heard(), "Life offline; ");
    // None of the three refusals got as far as showing an ad.
    EXPECT_EQ(library.asked, "");
}

TEST_F(Ads, LoadOneInterstitialForEachShow) {
    auto load = [&] {
        service.RequestInterstitialAd([this] { heard += "loaded; "; }, [this] { heard += "not loaded; "; });
    };
    auto show = [&] {
        service.ShowInterstitial(
            "Moves", {.onShow = [this](const AdImpressionData& ad) { heard += ad.GamePlacementId + " shown; "; },
                      .onShowFailed = [this] { heard += "not shown; "; },
                      .onClicked = {},
                      .onClosed = [this](auto& id, auto& network) { heard += id + " closed by " + network + "; "; }});
    };
    show();
    EXPECT_EQ(Heard(), "not shown; ");
    load();
    // Refused at once through its own callback, while the first request stays open and is answered
    // by the ready event below.
    load();
    EXPECT_EQ(Heard(), "not loaded; ") << "one request at a time";
    EXPECT_EQ(After({{InterstitialAdReady}}), "loaded; ");
    show();
    // The first show has used up the loaded ad, so this one fails at once, even before the first
    // is reported.
    show();
    EXPECT_EQ(Heard(), "not shown; ");
    // The library tells of the close before the impression. The game hears them in their natural
    // order, and under its own name for the placement.
    EXPECT_EQ(After({{InterstitialAdClosed}, {ImpressionDataReady}}), "Moves shown; Moves closed by ironsource; ");
    load();
    EXPECT_EQ(After({{InterstitialAdLoadFailed}}), "not loaded; ");
    // A failed load ends the request but leaves nothing to show.
    show();
    EXPECT_EQ(Heard(), "not shown; ");
}

TEST_F(Ads, FollowTheSettingsAndComplainOfSharedIds) {
    Map(R"({"Moves": {"googlePlayAdId": "new"}, "Life": {"googlePlayAdId": "new"}})");
    Show("Moves");
    EXPECT_EQ(library.asked, "show new; ");
    EXPECT_EQ(settings.GetDataModelCopy<AdServiceSettingsDataModel>().Check().size(), 3u) << "one for each store";
    // The block names ids for Google Play alone, so another store finds none.
    EXPECT_TRUE(AdPlacementsProvider(settings, StoreVendor::BrowserGeneric).GetAdIdsArray().empty());
}

TEST_F(Ads, OfTheTestNetworkArePagesThatAreWatchedClosedOrMissing) {
    // Hides the fixture's network, which is the reachability.
    TestAdNetwork network;
    std::optional<TestAdNetwork::Ad> page;
    // Keeps the ad instead of opening a page, so that the test can play the viewer and decide how
    // it ends.
    network.showPage = [&](TestAdNetwork::Ad ad) { page = std::move(ad); };
    IronSourceProvider testProvider(network, {});
    AdService testService(testProvider, placements, connectivity);
    testService.Initialise();
    testService.onCompletion.Add(this, &Ads::OnCompletion);
    testService.onShowFailure.Add(this, &Ads::OnFailure);
    auto heardAfter = [&](auto action) {
        action();
        // Each round gives other threads a millisecond and the loop 0.1 s, until something is
        // heard. After 2000 rounds the result stays empty and the comparison fails, so a lost
        // event cannot hang the test.
        for (int i = 0; i < 2000 && heard.empty(); ++i) {
            std::this_thread::sleep_for(1ms);
            loop.Update(0.1);
            testService.HandleUpdate(0);
        }
        return Heard();
    };
    auto show = [&] { testService.TryRequestAndShow("Life", nullptr); };
    show();
    EXPECT_FALSE(testService.IsAvailable("Life")) << "one at a time";
    EXPECT_EQ(heardAfter([&] { page->onClosed(true); }), "Life rewarded; ");
    // The next ad takes secondsToLoad to arrive. Without this step the show would find none.
    loop.Update(network.secondsToLoad + 1);
    show();
    EXPECT_EQ(heardAfter([&] { page->onClosed(false); }), "Life closed; ");
    loop.Update(network.secondsToLoad + 1);
    network.failsToShow = true;
    EXPECT_EQ(heardAfter(show), "Life PlacementUnavailable; ");
    network.hasFill = false;
    EXPECT_FALSE(testService.IsAvailable("Life"));
}

TEST_F(Ads, OfTheEditorAreShownAndNeverCompleted) {
    EditorAdProvider editor;
    editor.onShow.Add(this, [this] { heard += "shown; "; });
    editor.onCompletion.Add(this, [this] { heard += "completed; "; });
    editor.RequestAndShowAd("m");
    EXPECT_TRUE(editor.IsRequesting());
    // Ten seconds of the loop are enough for the ad to be shown, and any completion would be heard
    // as well.
    for (int second = 0; second < 10; ++second) loop.Update(1);
    EXPECT_EQ(Heard(), "shown; ");

    auto fail = [this] { heard += "failed; "; };
    // No ad is available until the flag below is set, so both the request and the show fail at
    // once.
    editor.RequestInterstitialAd(nullptr, fail);
    editor.ShowInterstitialAd("m", {.onShowFailed = fail});
    EXPECT_EQ(Heard(), "failed; failed; ") << "without fill";
    editor.AvailableAdForRequest = editor.PlayerClickedOnInterstitial = true;
    editor.RequestInterstitialAd(nullptr, fail);
    InterstitialCallbacks callbacks = {.onShowFailed = fail};
    // Click and close write the same words. They are told apart by the moment: the first is heard
    // on showing, the second on closing.
    callbacks.onClicked = callbacks.onClosed = [this](auto& id, auto& name) { heard += id + " " + name + "; "; };
    editor.ShowInterstitialAd("m", callbacks);
    EXPECT_EQ(Heard(), "m STU Ad Provider; ");
    editor.CloseInterstitialAd();
    EXPECT_EQ(Heard(), "m STU Ad Provider; ");
    // The player's click is still switched on, but an ad that fails to show reports neither click
    // nor close.
    editor.WasProviderErrorOnInterstitialShow = true;
    editor.ShowInterstitialAd("m", callbacks);
    EXPECT_EQ(Heard(), "failed; ");
}
