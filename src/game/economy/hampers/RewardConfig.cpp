/*
 * Dresses one slot for its payout and fades it or its parts out again. Fill decides which parts
 * are visible, and later calls build on that: PlayOnPadlock skips a slot that Fill left unlocked.
 * FadeHamperPart does the fading here and in the popups.
 */
#include "RewardConfig.h"

#include "engine/Widgets.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"

Routine FadeHamperPart(Ref<SceneObject> part, float to, float seconds) {
    // Optional parts such as bonusText may be missing, so a null part ends the fade at once.
    if (!part) co_return;
    co_await CoroutineUtils::NormalisedTimeFunction(seconds, [=, from = part->alpha](float time) {
        if (part) part->alpha = std::lerp(from, to, time);
    });
    if (part) part->alpha = to;
}

void RewardConfig::Fill(const RewardPayout& payout, const std::string& ownPicture, bool isPadlocked) {
    Show(payout.name, payout.quantity);
    if (!ownPicture.empty()) icon->picture = ownPicture;
    Object().SetActive(!icon->picture.empty());
    const bool isTimed = ItemCurrencyId::IsInfinite(payout.name);
    quantityText->text = "x" + LocalisationUtils::GetLocalisedDouble(payout.quantity);
    // 3 coins show x3, but a single item, an avatar or a timed item shows no count.
    quantityText->Object().SetActive(!isTimed && payout.name != ItemCurrencyId::Avatar && payout.quantity > 1);
    infiniteTimerRoot->SetActive(isTimed && payout.quantity > 0);
    for (const Ref<SceneObject>& part : {padlockGroup, bonusText, Ref(&padlock->Object())})
        if (part) part->SetActive(isPadlocked);
}

void RewardConfig::PlayOnPadlock(const std::string& clip) {
    if (padlock->IsActive()) padlock->Play(clip);
}

void RewardConfig::FadeOutBonusText() { StartRoutine(FadeHamperPart(bonusText, 0)); }

void RewardConfig::FadeOut() {
    // An inactive slot gets its end value at once, without waiting for the routine.
    if (!IsActive()) canvasGroup->alpha = 0;
    StartRoutine(FadeHamperPart(canvasGroup, 0));
}

void RewardConfig::Describe(Fields& fields) {
    RewardView::Describe(fields);
    fields("padlock", padlock).Required();
    fields("padlockGroup", padlockGroup);
    fields("bonusText", bonusText);
    fields("canvasGroup", canvasGroup).Required();
}
