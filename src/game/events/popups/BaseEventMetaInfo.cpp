/*
 * Turns an amount of an event's item into an entry for the popups that show what a level brings or
 * puts at stake. ItemOf works out the doubled amount and packs a callback, which later hands
 * everything to Setup on the created view. Setup keeps the plain and the final amount, and the gap
 * between them decides whether the badge is there and whether CountUp has something to do.
 */
#include "BaseEventMetaInfo.h"

#include "EventPicture.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/framework/text/LocalisationUtils.h"

WinLoseItem BaseEventMetaInfo::ItemOf(const SharedEvent& event, const std::string& picture, int quantity) {
    const Ref<DoubleCollectableEvent> doubling = event.DoubleReward();
    const int multiplied = doubling ? doubling->GetMultipliedRewardValue(quantity) : quantity;
    Badge badge;
    if (doubling)
        badge = {doubling->Picture("medallionBackgroundImageRel"), doubling->Picture("rewardMultiplierImageRel")};
    // The callback runs when the view exists, after this call is over, so it holds copies of the
    // values.
    return {.picture = picture, .quantity = quantity, .view = path, .setUp = [=](SceneObject& view) {
                view.Get<BaseEventMetaInfo>()->Setup(picture, quantity, multiplied, badge);
            }};
}

void BaseEventMetaInfo::Setup(const std::string& picture, int shown, int multiplied, const Badge& badge) {
    ShowEventPicture(*image, picture);
    quantity = shown;
    target = multiplied;
    ShowQuantity(quantity);
    // A single item needs no number unless it is about to grow: 1 without doubling hides it, 1
    // that becomes 2 shows "x1" first, and 3 shows "x3".
    const bool isNumbered = quantity > 1 || target > quantity;
    quantityText->Object().SetActive(isNumbered);
    if (!isNumbered) Object().width = image->Object().width;
    doubleRoot->SetActive(target > quantity);
    ShowEventPicture(*multiplierGround, badge.ground);
    ShowEventPicture(*multiplierImage, badge.multiplier);
}

void BaseEventMetaInfo::ShowQuantity(int count) {
    quantityText->text = "x" + LocalisationUtils::GetLocalisedDouble(count);
}

void BaseEventMetaInfo::OnShow() {
    if (doubleRoot->IsActiveSelf()) doubleAnimator->Play("DoubleReward_Item2xEntrance");
}

Routine BaseEventMetaInfo::CountUp() {
    // Without doubling both amounts are equal, and the number stays as Setup wrote it.
    if (target <= quantity) co_return;
    co_await Seconds(rewardMultiplyDelay);
    quantityAnimator->Play("Pop");
    ShowQuantity(target);
}

void BaseEventMetaInfo::Describe(Fields& fields) {
    fields("image", image).Required();
    fields("quantityText", quantityText).Required();
    fields("doubleRoot", doubleRoot).Required();
    fields("multiplierGround", multiplierGround).Required();
    fields("multiplierImage", multiplierImage).Required();
    fields("doubleAnimator", doubleAnimator).Required();
    fields("quantityAnimator", quantityAnimator).Required();
    fields("rewardMultiplyDelay", rewardMultiplyDelay);
    fields.Operation("OnShow", &BaseEventMetaInfo::OnShow).Required();
    fields.Operation("OnStartCountingUp", &BaseEventMetaInfo::OnStartCountingUp).Required();
}
