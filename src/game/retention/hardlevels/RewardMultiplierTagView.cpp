#include "RewardMultiplierTagView.h"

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
    tooltip->SetActive(false);  // its clip begins anew
    tooltip->SetActive(true);
}

void RewardMultiplierTagView::Describe(Fields& fields) {
    fields("coinCountText", coinCountText).Required();
    fields("tooltip", tooltip).Required();
    fields("rewardContainer", rewardContainer).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields.Operation("OnTooltipPressed", &RewardMultiplierTagView::OnTooltipPressed).Required();
}
