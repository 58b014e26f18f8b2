#include "HomeSteps.h"

#include "GeneralFlows.h"
#include "game/menu/IHomeScreenContext.h"

// These only open a popup.  It waits for another visit when home has opened enough of them.  A welcome-back gift can't:
// by then the player has not been away.
static bool CanWait(HomeFlowTypes type) {
    using enum HomeFlowTypes;
    static constexpr HomeFlowTypes types[] = {eClanStateChange,
                                              eCollectShopEvent,
                                              eCollectShopDoubleCurrencyWithAd,
                                              eSideMapIntroFlow,
                                              eSeasonalCustomizationOptions,
                                              eFirstPurchaseBonus,
                                              eSalesFlow,
                                              eFacebookLink,
                                              eCrossPromoFlow,
                                              eGiveawayProgressionEventReminderFlow,
                                              eNotificationsReminderFlow};
    return std::ranges::count(types, type) > 0;
}

void HomeSteps::AddTo(FlowSequence& sequence, HomeFlowTypes type, IHomeScreenContext& home) const {
    auto maker = makers.find(type);
    if (maker == makers.end()) return;
    std::shared_ptr<Flow> step;
    Guard("making a step of the home screen", [&] { step = maker->second(home); });
    if (CanWait(type))
        sequence.AddFlow([&] {
            return std::make_shared<SingleActionFlow>([&sequence, &home, step] {
                if (home.HasToldEnough()) sequence.RemoveFlow(step);
            });
        });
    sequence.AddFlow([&] { return step; });
}

std::vector<std::string> HomeSteps::TypesWithoutMaker() const {
    std::vector<std::string> names;
    for (int i = 0; i < homeFlowTypeCount; ++i)
        if (!makers.contains(HomeFlowTypes(i))) names.push_back(ToJson(HomeFlowTypes(i)));
    return names;
}
