// Popups that try every placement, through the game's ads flow and past it.
#include "game/account/consent/GdprService.h"
#include "game/debug/cheats/AdCheats.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/menu/MenuServices.h"
#include "game/shop/adverts/AdsFlow.h"

static Ref<DebugPopup> CreatePopupWithLog(const std::string& title) {
    return DebugPopup::Create(title, DebugPopup::PopupPathWithLogBox);
}

// Shows one ad straight through the Advertisements object and writes what comes of it into the
// popup. Both arguments are taken by value, because the coroutine goes on after the click that
// started it has returned.
static Task<> ShowAdAndLog(std::string placement, Ref<DebugPopup> popup) {
    const auto outcome = co_await MenuServices::Current().ads.As<AdsFlow>()->Advertisements().ShowAd(
        placement, [=](const AdImpressionData& impression) {
            // The popup may be gone by the time the ad appears, so the Ref is tested here and
            // again after the wait.
            if (popup) popup->LogText(fmt::format("OnAdShown for {} is {}", placement, impression.NetworkInstanceId));
        });
    if (!popup) co_return;
    // An outcome that holds false is still logged as OnAdComplete, with the false in its text.
    // OnAdFailure is for an outcome that carries an error instead of a value.
    popup->LogText(outcome ? fmt::format("OnAdComplete for {} is {}", placement, TrueOrFalse(*outcome))
                           : fmt::format("OnAdFailure for {} is {}", placement, outcome.error()));
}

static void OpenAdServicePopup() {
    Ref<DebugPopup> popup = CreatePopupWithLog("Ad service");
    AdsFlow& ads = *MenuServices::Current().ads.As<AdsFlow>();
    AddAdHistoryReset(*popup);
    for (const std::string placement : AdPlacements::All) {
        popup->BeginRow();
        // The flow is captured by reference and the popup as a Ref, so the flow has to outlive
        // these buttons.
        popup->AddButton("Is Available " + placement, [=, &ads] {
            popup->LogText(fmt::format("PrintAdAvailable for {} is {}", placement,
                                       TrueOrFalse(ads.Advertisements().IsAdAvailable(placement))));
        });
        // The task can be dropped because ShowAdAndLog writes its own result to the log.
        popup->AddButton("Show Ad " + placement, [=] { (void)ShowAdAndLog(placement, popup); });
    }
    popup->OpenInPlaceOfCurrent();
}

namespace {
// Writes what the ads flow reports into the popup with which it lives.
struct AdsFlowLog : Component {
    // Registers this component for three events of the flow and one of the consent service, so a
    // change of consent shows up in the same log, between the ads it affects.
    void Created() override {
        AdsFlow& ads = *MenuServices::Current().ads.As<AdsFlow>();
        ads.OnAdRequested.Add(this, &AdsFlowLog::OnRequested);
        ads.OnAdShown.Add(this, &AdsFlowLog::OnShown);
        ads.OnAdCompleted.Add(this, &AdsFlowLog::OnCompleted);
        Project().GdprService->OnTargetedAdsConsentSet.Add(this, &AdsFlowLog::OnConsentSet);
    }
    void OnRequested(std::string placement, std::string context) {
        Log("Requested [adPlacement: {}; context: {}]", placement, context);
    }
    void OnShown(std::string placement, std::string context, bool isSuccess) {
        Log("Shown [adPlacement: {}; context: {}; success: {}]", placement, context, TrueOrFalse(isSuccess));
    }
    void OnCompleted(std::string placement, std::string context, bool isSuccess) {
        Log("Completed [adPlacement: {}; context: {}; success: {}]", placement, context, TrueOrFalse(isSuccess));
    }
    void OnConsentSet(bool isGiven) { Log("Tailored ad consent set: {}", TrueOrFalse(isGiven)); }
    // Looks for the DebugPopup on the component's own object, so AdsFlowLog has to sit on an
    // object that carries one. The text is checked against its arguments when the code is
    // compiled.
    template<class... Args> void Log(fmt::format_string<Args...> text, Args&&... args) {
        Object().Get<DebugPopup>()->LogText(fmt::format(text, std::forward<Args>(args)...));
    }
};
}

static void OpenAdsFlowPopup() {
    Ref<DebugPopup> popup = CreatePopupWithLog("Ads flow");
    AdsFlow& ads = *MenuServices::Current().ads.As<AdsFlow>();
    // Added to the popup's own object, where Log expects it, and before the buttons that make the
    // flow report anything.
    popup->Object().Add<AdsFlowLog>();
    AddAdSwitches(*popup);
    // What TryShowAd returns is ignored here, since the log is fed by the flow's events.
    for (const std::string placement : AdPlacements::All)
        popup->AddButton("TryShowAd " + placement, [=, &ads] { (void)ads.TryShowAd(placement, "AdsFlowDebugPanel"); });
    popup->OpenInPlaceOfCurrent();
}

DEBUG_SECTION(Ads) {
    popup.AddButton("Ad service", OpenAdServicePopup);
    popup.AddButton("AdsFlow", OpenAdsFlowPopup);
}
