/*
 * Defines the signals levels send and the means to send them. DeclareLevelSignals registers each
 * type with a bus, and Fire passes a signal to the project's bus.
 */
#pragma once
// What levels tell on the signal bus.
#include "game/framework/Refs.h"
#include "game/framework/SignalBus.h"
#include "game/match/LevelAccountData.h"

struct MatchGameEnteredSignal {};
struct MatchGameExitingSignal {};
struct LevelStartedSignal {
    std::string mode;
    int levelId = 0;
};
struct LevelWonSignal {};
struct LevelAccountSignal {
    // Only a reference: a listener that needs the account later must copy it.
    const LevelAccountData& account;
};
struct CurrencySpentSignal {
    int currencySpent = 0;
    std::string context, purchase;  // where, and on what
    int quantity = 0, levelId = 0;
};

inline void DeclareLevelSignals(SignalBus& bus) {
    bus.DeclareSignal<MatchGameEnteredSignal>();
    bus.DeclareSignal<MatchGameExitingSignal>();
    bus.DeclareSignal<LevelStartedSignal>();
    bus.DeclareSignal<LevelWonSignal>();
    bus.DeclareSignal<LevelAccountSignal>();
    bus.DeclareSignal<CurrencySpentSignal>();
}

template<class T> void Fire(const T& signal) {
    // Without a bus the signal is dropped silently, so callers needn't check.
    if (auto bus = Project().SignalBus) bus->Fire(signal);
}
