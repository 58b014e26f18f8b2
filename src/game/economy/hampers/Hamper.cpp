/*
 * Shows a reward in the slots of a box, has it paid when the box opens, and sends what was paid
 * flying to the counters. Setup puts the reward into a HamperContents, which keeps track of what
 * is granted. RevealRewards fills the slots and runs the claim, the ad adds its extra payouts, and
 * CollectReward takes what was granted and hands it to the payouts service. Slots and flights pair
 * up by index, base payouts first and then the ad's, so both sides have to keep that order.
 */
#include "Hamper.h"

#include "engine/Engine.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/menu/IAdsFlow.h"
#include "game/menu/ISideMapTickets.h"

static std::string OwnPictureOf(const RewardPayout& payout) {
    Ref<IRewardAvatars> avatars = RewardServices::Current().avatars;
    return avatars && payout.name == ItemCurrencyId::Avatar ? avatars->PictureOfAvatar(payout.avatarId) : "";
}

void Hamper::Setup(Reward baseReward, std::optional<Reward> adReward, HamperContents::Receipts receipts) {
    RewardServices& services = RewardServices::Current();
    contents =
        std::make_shared<HamperContents>(services, std::move(baseReward), std::move(adReward), std::move(receipts));
    isCollecting = isOnlyShown = false;
    // The side map is asked first, so it wins even if the scene has an ItemCollectionPoint; the
    // home tab serves when neither applies.
    if (Ref<ISideMapTickets> sideMap = services.menu.sideMapTickets; sideMap && sideMap->IsPlayingSideMap())
        targets = std::make_unique<SideMapCollectionTargetProvider>();
    else if (CurrentScene().GetNamedSceneObject("ItemCollectionPoint"))
        targets = std::make_unique<MatchGameSceneCollectionTargetProvider>();
    else
        targets = std::make_unique<HomeTabCollectionTargetProvider>();
}

void Hamper::SetupPaid(Reward baseReward, std::optional<Reward> adReward, HamperContents::Receipts receipts) {
    Setup(std::move(baseReward), std::move(adReward), std::move(receipts));
    // Marks the base part as paid before the box opens, so RevealRewards skips its claim and
    // nothing is paid twice.
    contents->AdoptBaseReward();
}

void Hamper::SetupToShow(Reward reward) {
    Setup(std::move(reward), {});
    isOnlyShown = true;
}

void Hamper::Destroyed() {
    // Gives up only this hamper's share: an ad still running holds its own, and the payouts are
    // released when the last share goes.
    contents.reset();
    StopHamperOpenLoopSFX();
}

// ---- Opening ----

void Hamper::PlayAppearAnimation() {
    animator->Play(appearAnimation);
    PlayHamperFallSFX();
}

bool Hamper::RevealRewards(const std::function<bool()>& claim) {
    if (!Open() || isOnlyShown) return false;
    // A hamper set up as paid never gets to the claim. Without a claim, or when it returns false,
    // nothing is adopted, and CollectReward later has nothing to fly.
    if (!contents->IsBaseRewardPaid() && claim && claim()) contents->AdoptBaseReward();
    return contents->IsBaseRewardPaid();
}

bool Hamper::Open() {
    numberOfPayouts = 0;
    if (!contents) {
        Log(LogLevel::Error, "[Hamper] reward not provided");
        return false;
    }
    for (const RewardPayout& payout : contents->BasePayouts()) FillNextSlot(payout, false);
    for (const RewardPayout& payout : contents->AdPayouts()) FillNextSlot(payout, true);
    for (const std::string& clip : boxAnimations) animator->Play(clip);
    if (numberOfPayouts > 0) PlayForPayouts(openAnimations);
    PlayHamperOpenSFX();
    PlayHamperOpenLoopSFX();
    return true;
}

void Hamper::FillNextSlot(const RewardPayout& payout, bool isPadlocked) {
    const auto index = std::size_t(numberOfPayouts++);
    // Payouts beyond the last slot are still counted, which matters for the choice of clip; they
    // fly from the hamper itself.
    if (index < configs.size()) configs[index]->Fill(payout, OwnPictureOf(payout), isPadlocked);
}

void Hamper::PlayForPayouts(const std::vector<std::string>& clips) {
    // Clips go by count: with 3 clips, 2 payouts play the second, 5 play the third, and 0 would
    // play the first.
    if (!clips.empty()) animator->Play(clips[std::clamp(std::size_t(numberOfPayouts), 1uz, clips.size()) - 1]);
}

// ---- The ad ----

Task<bool> Hamper::WatchAdForExtraRewards(std::string adPlacement) {
    Ref<Hamper> self = this;
    Ref<IAdsFlow> ads = RewardServices::Current().menu.ads;
    // This share keeps the contents alive through the ad, so the extra rewards are paid even if
    // the hamper is destroyed meanwhile.
    std::shared_ptr<HamperContents> promised = contents;
    if (!ads || !promised) co_return false;
    const bool isWatched = co_await ads->TryShowAd(adPlacement);
    if (!isWatched || !promised->GrantAdReward()) co_return false;
    // From here on members are touched, which needs a living hamper; the payment above counts
    // either way.
    if (!self) co_return true;
    for (const Ref<RewardConfig>& slot : configs) slot->PlayOnPadlock(padlockReleaseAnimation);
    PlaySound(audioEventNamePadlockRelease);
    co_return true;
}

void Hamper::PlayPadlockShakeAnimation() {
    for (const Ref<RewardConfig>& slot : configs) slot->PlayOnPadlock(padlockShakeAnimation);
}

// ---- Collecting ----

void Hamper::FadeOutBonusText() {
    for (const Ref<RewardConfig>& slot : configs) slot->FadeOutBonusText();
}

void Hamper::CollectReward(bool isInBulk) {
    if (std::exchange(isCollecting, true)) return;
    std::vector<PayoutFlight> flights;
    for (const RewardPayout& payout : contents ? contents->TakeGranted() : std::vector<RewardPayout>()) {
        // flights.size() is the index of the payout at hand, which matches the slot that
        // FillNextSlot gave it.
        Ref<RewardConfig> slot = flights.size() < configs.size() ? configs[flights.size()] : nullptr;
        std::string picture = OwnPictureOf(payout);  // of the next avatar: the one in the slot is unlocked by now
        if (slot && !picture.empty()) picture = slot->icon->picture;
        flights.push_back({.payout = payout,
                           .start = {.point = (slot ? *slot->CollectionStart() : Object()).Position()},
                           .end = targets->GetTargetForPayoutType(payout.name),
                           .onStarted =
                               [slot] {
                                   if (slot) slot->FadeOut();
                               },
                           .picture = picture,
                           .isGrouped = isInBulk,
                           .isInstant = isInBulk});
    }
    // What is left are the slots without a flight: with 2 base payouts and 1 from an unwatched ad,
    // the third slot fades here, while the first two fade as their flights start.
    for (const Ref<RewardConfig>& locked : configs | std::views::drop(flights.size())) locked->FadeOut();
    PlayForPayouts(fadeAnimations);
    RewardServices::Current().payouts->Fly(flights, [self = Ref(this)] {
        if (self) self->EndCollection();
    });
}

void Hamper::EndCollection() {
    StopHamperOpenLoopSFX();
    OnComplete.Raise();
}

// ---- Sounds ----

void Hamper::PlaySound(const std::string& event) {
    if (!event.empty()) Engine::Current().sounds.Play(event);
}

void Hamper::PlayHamperOpenLoopSFX() {
    // The flag keeps the loop from being started twice, and lets the stop be called from both
    // EndCollection and Destroyed.
    if (!std::exchange(isLoopPlaying, true)) PlaySound(audioEventNameHamperOpenLoop);
}

void Hamper::StopHamperOpenLoopSFX() {
    if (std::exchange(isLoopPlaying, false)) Engine::Current().sounds.StopSound(audioEventNameHamperOpenLoop);
}

void Hamper::Describe(Fields& fields) {
    fields("configs", configs).Required();
    fields("animator", animator).Required();
    fields("appearAnimation", appearAnimation);
    fields("boxAnimations", boxAnimations);
    fields("openAnimations", openAnimations);
    fields("fadeAnimations", fadeAnimations);
    fields("confettiCanvasGroup", confettiCanvasGroup);
    fields("padlockReleaseAnimation", padlockReleaseAnimation);
    fields("padlockShakeAnimation", padlockShakeAnimation);
    fields("audioEventNameHamperFall", audioEventNameHamperFall);
    fields("audioEventNameHamperOpen", audioEventNameHamperOpen);
    fields("audioEventNameHamperOpenLoop", audioEventNameHamperOpenLoop);
    fields("audioEventNamePadlockRelease", audioEventNamePadlockRelease);
    fields.Operation("FadeOutBonusText", &Hamper::FadeOutBonusText);
    fields.Operation("FadeOutConfetti", &Hamper::FadeOutConfetti);
    fields.Operation("PlayHamperFallSFX", &Hamper::PlayHamperFallSFX);
    fields.Operation("PlayHamperOpenSFX", &Hamper::PlayHamperOpenSFX);
    fields.Operation("PlayHamperOpenLoopSFX", &Hamper::PlayHamperOpenLoopSFX);
    fields.Operation("StopHamperOpenLoopSFX", &Hamper::StopHamperOpenLoopSFX);
}
