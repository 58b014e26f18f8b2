/*
 * Puts one prize of an event on screen and claims it. Setup fills the widgets from the look, makes
 * the hamper and passes the payouts, the advert's extras and the claiming callback to the base
 * class through Present. Opening the popup may move the title, and collecting fires a signal built
 * from the stored event, look and hamper.
 */
#include "BaseEventRewardHamperPopup.h"

#include "EventRewards.h"
#include "engine/Animator.h"
#include "engine/Engine.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// With 6 payouts the title stays where it is; with 7 OnOpened plays the title animation, if one is
// set.
static constexpr int fewPayouts = 6;

void BaseEventRewardHamperPopup::Setup(Ref<SharedEvent> shown, const EventPrize& prize, EventRewardLook given) {
    event = shown;
    look = std::move(given);
    title->text = look.title;
    title->Object().SetActive(!look.title.empty());
    background->Object().SetActive(!look.background.empty());
    background->picture = look.background;
    kind = {.type = look.type, .adPlacement = look.adPlacement};
    hamper = MakeHamper(look.hamper);

    const auto settings = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<GMEventAdRewardSettingsModel>();
    // The callback outlives this call, so it holds copies of the event handle, the prize and the
    // type; the caller's prize may be gone by then. The advert's part has a receipt apart from the
    // prize's own: for a prize "x" it is asked for as "x/ad".
    Present(Offered{.base = {.items = prize.ShownPayouts(), .type = look.type},
                    .ad = Reward{.items = AdPayoutsOf(prize.credits, settings), .type = look.type},
                    .receipts = {.ad = event ? event->ReceiptOf(prize.what + "/ad") : ""},
                    .isStillThere = prize.isClaimable,
                    .claim = [event = event, prize, type = look.type] { return prize.Claim(event, type); }});
}

// The name comes from the server: it chooses a folder there, and no other.
Ref<Hamper> BaseEventRewardHamperPopup::MakeHamper(const std::string& name) {
    const std::string path = fmt::format("Events/Hampers/{}/RewardHamper", name);
    // An empty name is an ordinary case, so it takes the fallback without a warning.
    if (name.empty()) return fallbackHamper.Create(*hamperRoot);
    // A slash, a backslash or a dot could lead out of the folder: "../Other" is no name and ends
    // in the fallback.
    const bool isName = name.find_first_of("/\\.") == name.npos;
    if (isName && Engine::Current().resources.Find(path, ".xml")) return LoadScreen<Hamper>(path, hamperRoot.Get());
    Log(LogLevel::Warn, fmt::format("Base Event Reward Hamper Popup: Failed to load reward hamper- {}.\nUsing fallback "
                                    "hamper instead",
                                    name));
    return fallbackHamper.Create(*hamperRoot);
}

void BaseEventRewardHamperPopup::OnOpened() {
    const bool needsRoom = hamper->NumberOfPayouts() > fewPayouts;
    if (needsRoom && !titleAnimation.empty()) Animator->Play(titleAnimation);
}

void BaseEventRewardHamperPopup::OnCollected() {
    // PrepareHamper makes a hamper without setting an event, and then there is nothing to report
    // on.
    if (!event) return;
    EventRewardClaimedSignal claimed{.EventIdentifier = event->AnalyticName(),
                                     .FinalTournamentPosition = look.position,
                                     .FinalTournamentTokensCollected = look.trophies,
                                     .RewardedADWatched = hamper->ExtraRewardsUnlocked(),
                                     .Context = look.context};
    for (const RewardPayout& payout : PayoutsReceived()) claimed.AddPayout(payout.name, payout.quantity);
    Fire(claimed);
}

void BaseEventRewardHamperPopup::Describe(Fields& fields) {
    RewardHamperPopup::Describe(fields);
    fields("hamperRoot", hamperRoot).Required();
    fields("titleLabel", title).Required();
    fields("rewardBackground", background).Required();
    fields("fallbackHamper", fallbackHamper).Required();
    fields("titleAnimation", titleAnimation);
}
