/*
 * Fills the tag's number and its list of extras, and opens the tooltip towards the middle of the
 * screen on a press. Setup removes no earlier entries, so it suits one call for each tag.
 */
#include "RewardMultiplierTagView.h"

#include "engine/Engine.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/text/LocalisationUtils.h"

void RewardMultiplierTagView::Setup(int coins, const std::vector<Extra>& extras) {
    coinCountText->text = coins > 0 ? "+" + LocalisationUtils::GetLocalisedDouble(coins) : "";
    for (const auto& [picture, quantity] : extras) {
        Ref<RewardView> view = rewardTemplate.Create(*rewardContainer);
        view->Show("Coin", quantity);
        view->icon->picture = "gift";
        ShowEventPicture(*view->icon, picture);
    }
}

void RewardMultiplierTagView::OnTooltipPressed() {
    const bool isOnRight = Object().Bounds().Center().x > Engine::Current().Root().Bounds().Center().x;
    // Turns the bubble only if its side is wrong, so a second press does not turn it back. On the
    // right half a pivot of 0.2 becomes 0.8.
    if ((bubble->pivot.x > 0.5f) != isOnRight) {  // it opens towards the middle
        bubble->pivot.x = 1 - bubble->pivot.x;
        // The shape is mirrored along with the pivot; the two must change together to stay in
        // step.
        bubbleShape->scaleX *= -1;
    }
    tooltip->SetActive(false);  // its clip begins anew
    tooltip->SetActive(true);
}

void RewardMultiplierTagView::Describe(Fields& fields) {
    fields("coinCountText", coinCountText).Required();
    fields("tooltip", tooltip).Required();
    fields("bubble", bubble).Required();
    fields("bubbleShape", bubbleShape).Required();
    fields("rewardContainer", rewardContainer).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields.Operation("OnTooltipPressed", &RewardMultiplierTagView::OnTooltipPressed).Required();
}
