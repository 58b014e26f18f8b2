/*
 * Runs ads through the library, whose callbacks come on its own threads. They just add to a queue
 * under a mutex; Update takes the queue over, and Handle turns its entries into provider events or
 * interstitial callbacks. The ids of the latest rewarded ad and interstitial are remembered at the
 * show, because most outcomes are reported under them and not under the name in the event.
 * Impression data goes to the kind of ad that was shown last.
 */
#include "IronSourceProvider.h"

// The pointer leads into these settings and is valid as long as they are. Null means that the
// store has no key.
const std::string* IronSourceSettings::KeyFor(StoreVendor store) const {
    switch (store) {
    case StoreVendor::Apple: return &ironSourceIds.appleId;
    case StoreVendor::GooglePlay: return &ironSourceIds.gpId;
    case StoreVendor::Amazon: return &ironSourceIds.amazonId;
    default: return nullptr;
    }
}

// Several codes may share a meaning: 509 and 510 both give PlacementUnavailable. A code outside
// the table, such as 600, gives Unknown.
static AdFailure FailureOf(int errorCode) {
    using enum AdFailure;
    static const std::map<int, AdFailure> failures = {
        {509, PlacementUnavailable},         {510, PlacementUnavailable},      {520, NoInternetConnection},
        {524, ReachedPlacementLimitPerPace}, {526, ReachedDailyCapPerSession}, {1007, AuctionError},
        {1022, ShowWhenAlreadyShowing},      {1023, PlacementUnavailable},     {1036, ShowWhenAlreadyShowing},
        {1037, RequestWhenAlreadyShowing},   {1055, RequestTimeout},           {1056, RequestWhenAlreadyShowing}};
    auto found = failures.find(errorCode);
    return found == failures.end() ? Unknown : found->second;
}

void IronSourceProvider::Initialise(const std::vector<std::string>&) {
    const std::string* appKey = settings.KeyFor(Build::Data().StoreVendor);
    // Without a key the library is not started at all.
    if (!appKey) return;
    // The callback captures the pointer to the queue and not the provider, so the library's
    // threads touch nothing but what the mutex guards.
    library.Init(*appKey, [events = events](IronSourceProviderEvent event) {
        std::lock_guard lock(events->mutex);
        events->arrived.push_back(std::move(event));
    });
}

void IronSourceProvider::RequestAndShowAd(const std::string& adId) {
    // Set before the library is called, as TellImpression reads it to choose the receiver.
    isInterstitialLatest = false;
    showingProviderAdId = adId;
    rewarded = false;  // here, as the news of its opening may come late
    library.ShowRewardedVideo(adId);
}

void IronSourceProvider::ShowInterstitial(const std::string& adId) {
    isInterstitialLatest = true;
    showingInterstitialPlacementId = adId;
    library.ShowInterstitial(adId);
}

// Events of one frame may have arrived in any order: an ad closes last.
static bool IsLast(const IronSourceProviderEvent& event) {
    using enum IronSourceEventType;
    return event.eventType == RewardedAdClosed || event.eventType == InterstitialAdClosed;
}

void IronSourceProvider::Update(float) {
    std::vector<IronSourceProviderEvent> arrived;
    {
        std::lock_guard lock(events->mutex);
        // The swap keeps the lock short, and the handlers run without it. What arrives meanwhile
        // waits for the next Update.
        arrived.swap(events->arrived);
    }
    // False sorts before true, and the stable sort keeps the order of the rest. Closed, Rewarded
    // becomes Rewarded, Closed, so the completion is raised with the reward counted.
    std::ranges::stable_sort(arrived, {}, IsLast);
    for (const IronSourceProviderEvent& event : arrived) Guard("an event of the ad network", [&] { Handle(event); });
}

void IronSourceProvider::Handle(const IronSourceProviderEvent& event) {
    switch (event.eventType) {
        using enum IronSourceEventType;
    case RewardedAdOpened: break;
    case RewardedAdRewarded: rewarded = true; break;
    case RewardedAdClicked: onClick.Raise(event.placementName); break;
    case RewardedAdClosed: onCompletion.Raise(showingProviderAdId, rewarded); break;
    case RewardedAdShowFailed: onShowFailure.Raise(showingProviderAdId, FailureOf(event.errorCode)); break;
    case InterstitialAdReady: EndInterstitialRequest(/*hasFill=*/true); break;
    case InterstitialAdLoadFailed: EndInterstitialRequest(/*hasFill=*/false); break;
    case InterstitialAdClicked:
        CallIfAny(interstitial.onClicked, showingInterstitialPlacementId, ProviderName());
        break;
    // The callback is taken out before it runs, so a second failure event for the same show is not
    // passed on.
    case InterstitialAdShowFailed: CallIfAny(std::exchange(interstitial.onShowFailed, nullptr)); break;
    case InterstitialAdClosed: CallIfAny(interstitial.onClosed, showingInterstitialPlacementId, ProviderName()); break;
    case ImpressionDataReady: TellImpression(event.impressionData); break;
    }
}

void IronSourceProvider::TellImpression(const Json& record) {
    AdImpressionData impression;
    // The record is copied first, so the fields set below replace any of the same name, and the
    // placement name can be read from Details.
    for (const auto& [key, value] : record.items()) impression.Details[key] = value;
    impression.Details["provider_name"] = ProviderName();
    impression.Details["provider_impression_id"] = PrintJson(record);
    impression.Details["currency_code"] = "USD";
    // A missing name, or one that is no string, leaves the id empty.
    impression.ProviderPlacementId = impression.GetImpressionDataField<std::string>("placement_name", "");
    impression.Details["provider_placement_id"] = impression.ProviderPlacementId;
    if (isInterstitialLatest)
        CallIfAny(interstitial.onShow, impression);
    else
        onShow.Raise(impression.ProviderPlacementId, impression);
}
