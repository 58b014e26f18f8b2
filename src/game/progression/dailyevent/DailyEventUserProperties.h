/*
 * Reports the daily event's collectible type, progress and goal to analytics, read afresh from the
 * controller at each request.
 */
#pragma once
#include "DailyEventController.h"
#include "game/framework/signals/IUserPropertyProvider.h"

// What analytics know of the daily event.
struct DailyEventUserProperties : IUserPropertyProvider {
    explicit DailyEventUserProperties(const DailyEventController& event) : event(event) {}
    Json GetUserProperties() const override {
        const DailyEventSettings* day = event.IsEventPlayable() ? event.GetCurrentEventSettings() : nullptr;
        // Without a playable event the keys are left out, not sent as zeros.
        if (!day) return Json::object();
        return {{"daily_event_active", fmt::format("{}", day->collectibleType)},
                {"daily_event_progress", event.GetCollectedQuantity()},
                {"daily_event_goal", day->collectibleQuantity}};
    }
    // Only referred to, so the controller must outlive this provider.
    const DailyEventController& event;
};
