/*
 * Turns clan signals into two variables that dialogue conditions can ask for. Both are written
 * together on every change, so joining and founding end up excluding each other, and leaving or a
 * new start of the menu clears them.
 */
#pragma once
#include "DialogueConditionsController.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/menu/services/IHomeListener.h"

// Whether the player has joined or founded a clan on this visit home.
class ClanMemories : public Tracked, public IHomeListener {
public:
    // The controller is kept by reference and must outlive this object.
    ClanMemories(DialogueConditionsController& conditions, SignalBus& signals) : conditions(conditions) {
        signals.Subscribe<ClanJoinedSignal>(this, &ClanMemories::OnJoined);
        signals.Subscribe<ClanLeftSignal>(this, &ClanMemories::OnLeft);
    }
    void OnMenuStarted() override { Set(false, false); }

private:
    void OnJoined(const ClanJoinedSignal& signal) {
        // Only the exact text "Created" counts as founding; any other context counts as joining.
        const bool isCreated = signal.Context == "Created";
        Set(!isCreated, isCreated);
    }
    void OnLeft(const ClanLeftSignal&) { Set(false, false); }
    void Set(bool hasJoined, bool hasCreated) {
        // Each of the two calls evaluates the conditions, so the first evaluation still sees the
        // old second value.
        conditions.Set("Player_Joined_Team", hasJoined);
        conditions.Set("Player_Created_Team", hasCreated);
    }
    DialogueConditionsController& conditions;
};
