/*
 * Reports the highest level that the player can reach and, once the league is visible, his place
 * and trophies in it. Both sources are held by reference and asked anew at each call, so they have
 * to outlive this provider.
 */
#pragma once
#include "QJEventService.h"
#include "game/framework/signals/IUserPropertyProvider.h"
#include "game/match/LevelLibrary.h"
#include "game/records/GMCEventType.h"

// What analytics know of the league after the last level.
struct EndOfContentUserProperties : IUserPropertyProvider {
    EndOfContentUserProperties(const QJEventService& events, const LevelLibrary& levels)
        : events(events),
          levels(levels) {}
    Json GetUserProperties() const override {
        const Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
        const int numberOfLevels = levels.GetLevelCount();
        // With 500 levels and a barrier at 480 this gives 480; without an active event it gives
        // all 500.
        Json properties = {
            {"max_level_unlocked", event ? std::min(numberOfLevels, event->GetBarrier()) : numberOfLevels}};
        if (!event || !event->IsVisible()) return properties;
        properties["end_of_content_reached"] = true;
        properties["eoc_tournament_position"] = event->Rank();
        properties["eoc_tournament_trophies"] = event->GetProgress();
        return properties;
    }
    std::vector<RunningEvent> GetRunningEvents() const override {
        if (!events.IsInEndOfContent()) return {};
        return {{GMCEventType::EndOfContentGMCEvent, "VipLeague"}};
    }
    const QJEventService& events;
    const LevelLibrary& levels;
};
