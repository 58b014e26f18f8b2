/*
 * Turns four signals from the project's bus into calls on a performance tracker. Entering a match
 * starts the tracking and leaving it stops it, while a pause or close of the app saves. The
 * constructor makes the subscriptions, so creating the object is enough.
 */
#pragma once
#include "game/framework/Refs.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"

// Tells the service when a level is played, and when to save.
struct PerformanceSignals : Tracked {
    explicit PerformanceSignals(PerformanceTrackerService& service) : service(service) {
        Project().SignalBus->Subscribe<AppClosedSignal>(this, &PerformanceSignals::OnClosed);
        Project().SignalBus->Subscribe<AppPausedSignal>(this, &PerformanceSignals::OnPaused);
        Project().SignalBus->Subscribe<MatchGameEnteredSignal>(this, &PerformanceSignals::OnLevelEntered);
        Project().SignalBus->Subscribe<MatchGameExitingSignal>(this, &PerformanceSignals::OnLevelLeft);
    }
    void OnClosed(const AppClosedSignal&) { service.Save(); }
    // Saving doesn't wait for a close, since a phone may end a paused app without one.
    void OnPaused(const AppPausedSignal&) { service.Save(); }
    void OnLevelEntered(const MatchGameEnteredSignal&) { service.StartGameplayTracking(); }
    void OnLevelLeft(const MatchGameExitingSignal&) { service.StopGameplayTracking(); }
    PerformanceTrackerService& service;
};
