// Try out the ads, through the game's own way to them and past it.
#include "engine/Engine.h"
#include "game/debug/cheats/AdCheats.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/AdPlacements.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/shop/adverts/AdsInterstitialDataModel.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/adservice/AdService.h"
#include "packages/adservice/EditorAdProvider.h"
#include "packages/adservice/TestAdNetwork.h"

// What both pages share: a marker for each event, which a tap clears, and what the network tells of the ad.  They are
// kept while the menu is closed, which it is while an ad is shown.
class AdEventsPage : public DebugMenuPage {
protected:
    // A marker is white until its event comes, green once it has, and red for a failure.
    static constexpr Color isWaiting = {255, 255, 255, 255}, hasHappened = {0, 255, 0, 255},
                           hasFailed = {255, 0, 0, 255};

    // The buttons are made at each opening, while the colours outlive them. try_emplace inserts
    // white only for an event that has no colour yet and otherwise returns the stored one, so an
    // event that came while the menu was closed is still marked when the page is drawn again.
    void AddMarkers(const std::vector<std::string>& events) {
        BeginRow();
        for (const std::string& event : events) {
            Ref<DebugMenuButton> button = AddButton(event, [=, this] { Mark(event, isWaiting); });
            button->Object().GetInChildren<Label>()->style = "Small";
            // The image must be stored before Mark runs, since Mark finds it in this map.
            images[event] = button->Object().Get<Image>();
            images[event]->picture = "card";
            Mark(event, colors.try_emplace(event, isWaiting).first->second);
        }
        BeginGrid();
        AddLiveLabel([this] { return "Impression: " + impression; });
    }
    // The colour is stored first, so it is remembered even when there is no image to paint. For an
    // event that has no button, images[event] makes an empty reference, which the test then passes
    // over.
    void Mark(const std::string& event, Color color) {
        colors[event] = color;
        if (Ref<Image> image = images[event]) image->color = color;
    }
    // Mark assigns to colors while this loop walks it. That is allowed because each key is already
    // there: nothing is inserted.
    void ResetMarkers() {
        for (const auto& [event, color] : colors) Mark(event, isWaiting);
        impression = "";
    }
    // The details become text at once, so the label needs nothing of data after the callback has
    // ended.
    void ShowImpressionData(const AdImpressionData& data) { impression = PrintJson(Json(data.Details)); }

private:
    std::map<std::string, Color> colors;
    std::map<std::string, Ref<Image>> images;
    std::string impression;
};

// Tries rewarded ads in three ways: through the ad service, through the game's own flow, and
// through a pretended provider that the page owns. The events of the service and of the provider
// end in the same markers and the same log.
class RewardedAdsDebugPage : public AdEventsPage {
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<TestAdNetwork> network = ServiceManager::Get<TestAdNetwork>();
        AddLiveLabel([this] { return log; });
        AddMarkers({"On show", "On show failure", "On available", "On unavailable", "On completion", "On click",
                    "On no internet connection", "On unmapped placement"});
        AddLabel("Ad network: " + ads->ProviderString());
        // The lambdas copy the reference, so a switch writes to the same network object that gave
        // its first state.
        AddToggle("Has fill", network->hasFill, [=](bool hasFill) { network->hasFill = hasFill; });
        AddToggle("Fails to show", network->failsToShow, [=](bool fails) { network->failsToShow = fails; });
        AddToggle("Log failures", ads->EnableDebug, [=](bool isOn) { ads->EnableDebug = isOn; });
        AddLiveLabel([=] {
            return fmt::format("Is Available: {}\nIs Requesting: {}\nIs Showing: {}",
                               TrueOrFalse(network->IsRewardedVideoAvailable()), TrueOrFalse(ads->IsRequesting()),
                               TrueOrFalse(ads->IsShowing()));
        });
        AddLabel(
            "Supported: False\nAd Id: not supported\nTracking enabled: not supported\nError: vendor not supported");
        // The groups below are handed this choice and not its value. Their buttons ask for the
        // value when they are pressed, so a later choice counts without a redraw.
        auto placement = AddChoice("Placement", {std::begin(AdPlacements::All), std::end(AdPlacements::All)});
        AddButton("Request and show", [=, this] {
            CloseDebugMenu();
            // Clears what an earlier ad left, so a green or red marker seen afterwards was set
            // after this press.
            ResetMarkers();
            // A missing connection is told through this callback and not through an event that
            // ListenTo subscribes to, so this button alone can turn that marker red.
            ads->TryRequestAndShow(placement->GetSelectedValue(), [this](auto& id) {
                Note("On no internet connection", hasFailed, "On no internet connection: " + id);
            });
        });
        AddGamesWay(placement);
        AddMusic();
        AddHeading("Ad network");
        AddButton("Show test suite", [=] { ads->ShowTestSuite(); });
        AddButton("Grant consent", [=] { ads->SetGdprConsent(true); });
        AddButton("Revoke consent", [=] { ads->SetGdprConsent(false); });
        AddPretendedAds(placement);
        ListenTo(*ads);
    }

    void AddMusic() {  // which an ad must silence
        BeginGrid();
        // Being static, the path needs no capture, and both lambdas can name it with empty
        // brackets.
        static constexpr auto music = "music/heromode";
        AddButton("Play music", [] { Engine::Current().sounds.Play(music); });
        AddButton("Stop music", [] { Engine::Current().sounds.StopSound(music); });
    }

    // These buttons call the page's own provider and go past the ad service. Of its events, onShow
    // and onAvailable are joined to the markers in ListenTo.
    void AddPretendedAds(Ref<ButtonWithStringClanValue> placement) {
        AddHeading("Pretended ads");
        AddLiveLabel([this] {
            return fmt::format("Is Available: {}\nIs Requesting: {}\nIs Showing: {}",
                               TrueOrFalse(editor.IsAvailable("")), TrueOrFalse(editor.IsRequesting()),
                               TrueOrFalse(editor.IsShowing()));
        });
        AddButton("Request pretended ad", [=, this] { editor.RequestAd(placement->GetSelectedValue()); });
        AddButton("Show pretended ad", [=, this] {
            // A false answer is told in the log alone and changes no marker.
            if (!editor.CheckAndShowAd(placement->GetSelectedValue())) log = "There is no pretended ad to show";
        });
        AddButton("Request and show pretended ad",
                  [=, this] { editor.RequestAndShowAd(placement->GetSelectedValue()); });
    }

    // Which waits for an ad, counts it, and makes excuses.
    void AddGamesWay(Ref<ButtonWithStringClanValue> placement) {
        // If the menu's ads are no AdsFlow, or the scene has no popup manager, the whole group is
        // left out, including the switches and the history reset at its end.
        Ref<AdsFlow> flow = MenuServices::Current().ads.As<AdsFlow>();
        if (!flow || !CurrentScene().PopupManager) return;
        AddButton("Show as the game does", [=] {
            CloseDebugMenu();
            (void)flow->TryShowAd(placement->GetSelectedValue(), "AdsFlowDebugPanel");
        });
        // Asks with the placement that is chosen at the time, so the answer follows the choice
        // above.
        AddLiveLabel([=] {
            return fmt::format("The game would offer it: {}",
                               flow->IsAdAvailableForPlacement(placement->GetSelectedValue()) ? "yes" : "no");
        });
        AddAdSwitches(*this);
        AddAdHistoryReset(*this);
    }

    // The page opens more than once.
    void ListenTo(AdService& ads) {
        // The first call finds false, sets true and goes on to subscribe. Later calls find true
        // and leave, so each handler is added once in the page's life.
        if (std::exchange(isListening, true)) return;
        ads.onShow.Add(this, &RewardedAdsDebugPage::OnShow);
        editor.onShow.Add(this, &RewardedAdsDebugPage::OnShow);
        // The service's two availability events colour a marker and leave the log alone, while the
        // pretended provider's also writes a line.
        ads.onAvailable.Add(this, [this] { Mark("On available", hasHappened); });
        ads.onUnavailable.Add(this, [this] { Mark("On unavailable", hasHappened); });
        editor.onAvailable.Add(this, [this](std::string id) {
            Note("On available", hasHappened, "Pretended ad for " + id + " available");
        });
        ads.onClick.Add(
            this, [this](std::string id) { Note("On click", hasHappened, "Rewarded Ad for " + id + " clicked"); });
        ads.onShowFailure.Add(this, [this](std::string id, AdFailure failure) {
            Note("On show failure", hasFailed,
                 fmt::format("Rewarded for {} failed to show with error {}", id, failure));
        });
        ads.onNotMappedPlacement.Add(
            this, [this](std::string id) { Note("On unmapped placement", hasFailed, "Unmapped placement ID: " + id); });
        // An ad can end without a reward. The marker is then red although the ad was completed,
        // and the log says which case it was.
        ads.onCompletion.Add(this, [this](std::string id, bool isRewarded) {
            Note("On completion", isRewarded ? hasHappened : hasFailed,
                 "Rewarded Ad for " + id + (isRewarded ? " completed with a reward" : " completed with no reward"));
        });
    }
    void OnShow(std::string id, const AdImpressionData& data) {
        ShowImpressionData(data);
        Note("On show", hasHappened, "Rewarded for " + id + " shown");
    }
    // Replaces the log, so only the latest text is seen, while the markers still show which events
    // came before it.
    void Note(const std::string& event, Color color, const std::string& text) {
        Mark(event, color);
        log = text;
    }

    std::string log = "Nothing was shown yet.";
    EditorAdProvider editor;
    bool isListening = false;
};
DEBUG_PAGE(RewardedAdsDebugPage);

// ---- Interstitials ----

// "1:05:09", or with days "2:1:05:09"; a long one is "2.01:05:09".
static std::string Remaining(std::int64_t seconds, bool isLong) {
    // For 90309 seconds, days are 90309 / 86400 = 1, hours 25 % 24 = 1, minutes 1505 % 60 = 5 and
    // seconds 9. The short form is "1:1:05:09" and the long one "1.01:05:09".
    const std::int64_t days = seconds / 86400, hours = seconds / 3600 % 24;
    // Under a day the days part is left out, and only the long form pads the hours. The callers
    // pass at least 1, so no negative parts arise.
    return (days > 0 ? fmt::format("{}{}", days, isLong ? '.' : ':') : "")
           + (isLong ? fmt::format("{:02}", hours) : std::to_string(hours))
           + fmt::format(":{:02}:{:02}", seconds / 60 % 60, seconds % 60);
}

// Why one would be shown now, or not.
static std::string InterstitialReport() {
    // Without a segment there are no limits to compare with, so the report is then just the number
    // of segments in the remote settings. Zero means that the settings hold none, a higher number
    // that none of them was chosen.
    const InterstitialsSegmentModel* segment = Project().AdsPlacementService->GetConfigurationForInterstitial();
    if (!segment)
        return fmt::format("Interstitial config not found ({} were rejected)",
                           Project()
                               .GlobalRemoteSettingsProvider->GetDataModelCopy<AdvertsInterstitialSettingsModel>()
                               .Segments.size());
    const AdsInterstitialDataModel& seen = *Project().Player->Model<AdsInterstitialDataModel>();
    const std::int64_t now = TimeUtils::GetUtcNow();
    // -1 stands for no interstitial seen so far, hence no cooldown. Otherwise this is the end of
    // the cooldown less the present time: seen at 1000, with a cooldown of 300 and now at 1100,
    // leaves 200 seconds.
    const std::int64_t cooldown =
        seen.lastSawInterstitialAdAt == -1 ? 0 : seen.lastSawInterstitialAdAt + segment->AdCooldownSeconds - now;
    // Despite the name of the call, its result is used as the moment when the period ends, so the
    // present time is taken off to get the seconds left.
    const std::int64_t grace =
        segment->GetRemainingGracePeriod(Project().Player->Model<PlayerBehaviour>()->FirstBootDate, seen.lastSawAdAt)
        - now;
    // A cooldown of exactly 0 counts as over, as do the negative values that follow once its end
    // has passed.
    std::string report =
        "Interstitial cooldown: " + (cooldown < 1 ? "Inactive" : Remaining(cooldown, /*isLong=*/false)) + "\n";
    // A length of -1 is tested first, because the time worked out above means nothing without a
    // length.
    if (segment->WatchAdGracePeriodSeconds == -1)
        report += "Grace period: Unset (error)\n";
    else
        report +=
            grace < 1 ? "Grace period: ended\n" : "Grace period ends: " + Remaining(grace, /*isLong=*/true) + "\n";
    report += "\nDaily Limits for Ads:";
    // Each entry pairs a trigger's count for today with its limit in the segment. Only the first
    // names std::tuple: it fixes the element type, to which the braces after it are converted. A
    // further trigger needs its own entry here to be reported.
    for (auto [name, count, limit] :
         {std::tuple("WinLevel", seen.triggerCountTodayWinLevel, segment->DailyLimitWinLevel),
          {"ClaimZorbelGift", seen.triggerCountTodayClaimZorbelGift, segment->DailyLimitClaimZorbelGift},
          {"CompleteRecipe", seen.triggerCountTodayCompleteRecipe, segment->DailyLimitCompleteRecipe},
          {"CompleteDailyChallenge", seen.triggerCountTodayCompleteDailyChallenge,
           segment->DailyLimitCompleteDailyChallenge},
          {"LevelUp", seen.triggerCountTodayLevelUp, segment->DailyLimitLevelUp}})
        report += fmt::format("\n- {}: {} of {}", name, count, limit);
    return report;
}

// Those of the game's network, and pretended ones whose outcome the tester chooses.
class InterstitialAdsDebugPage : public AdEventsPage {
    // Unlike the rewarded page, this one subscribes to no events. What happens is told through
    // callbacks handed over with each request or show, and the makers of these callbacks below
    // serve both the network's ads and the pretended ones.
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<AdsPlacementService> placements = Project().AdsPlacementService;
        AddMarkers({"On show", "On show failure", "On click", "On available", "On closed", "On request failure"});
        // Each logged line begins with its own line break, so the first one stands below "Log:".
        AddLiveLabel([this] { return "Log:" + log; });
        AddButton("Clear the log", [this] { log = ""; });
        AddLabel("Segment: " + placements->InterstitialSegmentId());
        // Runs before the report is added, since the report reads the same counts without asking
        // that question itself.
        if (Ref<Player> player = Project().Player)  // the counts of an earlier day end with a new one's first question
            player->Model<AdsInterstitialDataModel>()->CheckDailyCap(InterstitialBreaks::WinLevel,
                                                                     placements->GetConfigurationForInterstitial());
        AddLiveLabel(InterstitialReport);
        // The flag belongs to the placement service and not to the page, so closing the page does
        // not undo it.
        AddToggle("Always at home", placements->ForceInterstitialAd,
                  [=](bool isOn) { placements->ForceInterstitialAd = isOn; });
        auto placement = AddChoice("Placement", Placements());
        AddHeading("Ad network: " + ads->ProviderString());
        // A request leaves the markers as they are. They are cleared when a show begins, in
        // Callbacks.
        AddButton("Request", [=, this] { ads->RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show", [=, this] {
            CloseDebugMenu();
            ads->ShowInterstitial(placement->GetSelectedValue(), CallbacksThatAskForTheNext(ads));
        });

        AddHeading("Pretended ads");
        AddToggle("Available to load", false, [this](bool isOn) { editor.AvailableAdForRequest = isOn; });
        AddToggle("Player clicks", false, [this](bool isOn) { editor.PlayerClickedOnInterstitial = isOn; });
        AddToggle("Show fails", false, [this](bool isOn) { editor.WasProviderErrorOnInterstitialShow = isOn; });
        AddTextField(editor.Name, [this](std::string name) { editor.Name = std::move(name); });
        AddButton("Request pretended ad", [this] { editor.RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show pretended ad",
                  [=, this] { editor.ShowInterstitialAd(placement->GetSelectedValue(), Callbacks()); });
        // The menu is not closed for a pretended ad, so this button stays in reach to end it.
        AddButton("Close pretended ad", [this] { editor.CloseInterstitialAd(); });
    }

    static std::vector<std::string> Placements() {  // the usual one, and those of the segments
        // The usual id is the one that a segment holds when made with its defaults, and it comes
        // first in the list.
        std::vector<std::string> ids = {InterstitialsSegmentModel().AdPlacementId};
        const auto settings =
            Project().GlobalRemoteSettingsProvider->GetDataModelCopy<AdvertsInterstitialSettingsModel>();
        // Each id is taken once, in the order of the segments: with A as the usual one and
        // segments B, A, B, the list is A, B.
        for (const InterstitialsSegmentModel& segment : settings.Segments)
            if (std::ranges::count(ids, segment.AdPlacementId) == 0) ids.push_back(segment.AdPlacementId);
        return ids;
    }

    // Every line stays until a tester clears them.
    void Note(const std::string& event, Color color, const std::string& line = "") {
        // An event without words, such as a failed request, changes its marker only.
        Mark(event, color);
        if (!line.empty()) log += "\n" + line;
    }
    // The callback may run after the page has gone. It therefore holds copies of the event, colour
    // and line, and reaches the page through a reference that it tests first.
    AdProvider::Callback Noting(std::string event, Color color, std::string line = "") {
        return [=, self = Ref(this)] {
            if (self) self->Note(event, color, line);
        };
    }
    AdProvider::Callback OnAvailable() { return Noting("On available", hasHappened, "On interstitial ad available"); }
    AdProvider::Callback OnRequestFailed() { return Noting("On request failure", hasFailed); }
    // Makes the callbacks for one show and clears the markers on the way, so call it when a show
    // begins and not ahead of time. As an argument it is evaluated before the show itself, so the
    // clearing can't wipe out that show's events.
    InterstitialCallbacks Callbacks() {
        ResetMarkers();
        // Makes the two callbacks that differ only in event and words. The inner lambda copies
        // bare pointers, which stay valid because the callers pass string literals; a temporary
        // string would not do.
        auto note = [this](const char* event, const char* words) {
            return [=, self = Ref(this)](const std::string& placement, const std::string& provider) {
                if (self)
                    self->Note(event, hasHappened,
                               fmt::format("{} with game placement ID: {} provided by {}", words, placement, provider));
            };
        };
        return {.onShow =
                    [self = Ref(this)](const AdImpressionData& data) {
                        if (!self) return;
                        self->ShowImpressionData(data);
                        self->Note("On show", hasHappened,
                                   "On show with provider placement: " + data.ProviderPlacementId
                                       + "\nShow add succeeded: " + data.NetworkInstanceId + ".");
                    },
                .onShowFailed = Noting("On show failure", hasFailed, "Failed to show ad."),
                .onClicked = note("On click", "On clicked"),
                .onClosed = note("On closed", "On interstitial closed")};
    }
    // Or the game would have none at its next break.
    InterstitialCallbacks CallbacksThatAskForTheNext(Ref<AdService> ads) {
        // Takes the plain set and wraps its onClosed. The old callback runs first, so the closing
        // is logged before the next request can add a result of its own.
        InterstitialCallbacks callbacks = Callbacks();
        // The capture copies the old onClosed before the assignment replaces it, so note does not
        // end up calling itself.
        callbacks.onClosed = [self = Ref(this), ads, note = callbacks.onClosed](auto& placement, auto& provider) {
            note(placement, provider);
            // The old callback tested the page only for itself. This second test covers the
            // members used below, and with the page gone no further ad is requested.
            if (self)
                ads->RequestInterstitialAd(
                    self->OnAvailable(),
                    self->Noting("On request failure", hasFailed,
                                 "Failed to request new ad after current ad was closed: " + placement));
        };
        return callbacks;
    }

    std::string log;
    // A separate object from the rewarded page's provider, with switches of its own.
    EditorAdProvider editor;
};
DEBUG_PAGE(InterstitialAdsDebugPage);
