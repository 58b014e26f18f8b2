/*
 * Answers what a level brought in for the features around it. The base class speaks for the
 * events; kitchen cash and piggy coins come from the hub, asked anew at each call.
 */
#pragma once
#include "game/events/levels/EventsInLevels.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/progression/piggybank/PiggyBankEventController.h"

// What a level's account says of the features around it.  Each of them has an answer here.
class LevelEarnings : public EarningsOfEvents {
public:
    // Dereferences level.metaGame at once, so it must be set before.
    LevelEarnings(const EventService& service, const LevelServices& level)
        : EarningsOfEvents(service, level),
          hub(*level.metaGame) {}

    // No value means no kitchen; false means a kitchen that cannot earn now.
    std::optional<bool> CanEarnKitchenCash() const override {
        auto kitchen = hub.TryGetFeature<KitchenCustomizationController>();
        return kitchen ? std::optional(kitchen->CanEarnCash()) : std::nullopt;
    }
    // An inactive bank counts as a missing one.
    std::optional<int> PiggyCoinsEarnedInPreviousLevel() const override {
        auto bank = hub.TryGetFeature<PiggyBankEventController>();
        return bank && bank->IsActive() ? std::optional(bank->GetLastAddedCoinAmount()) : std::nullopt;
    }

private:
    const MetaGameHandler& hub;
};
