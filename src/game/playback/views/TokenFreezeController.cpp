/*
 * Switches the tokens that stand with this view to their held clip, and later back to their free
 * one. The start of the component looks up the views on its place, freezes those with a
 * TokenFreezeState that are not frozen yet, and lists them; its end thaws that list and nothing
 * else. No flag is kept for this: whether the frozen clip plays is the state.
 */
#include "TokenFreezeController.h"

#include "game/playback/grid/GridView.h"

void TokenFreezeState::Describe(Fields& fields) {
    fields("FrozenAnimationClip", FrozenAnimationClip);
    fields("NonFrozenAnimationClip", NonFrozenAnimationClip);
}

// A view without the record counts as not frozen.
bool TokenFreezeState::IsFrozen(const GridEntityView& view) {
    auto* state = view.Record<TokenFreezeState>();
    return state && view.IsPlaying(state->FrozenAnimationClip);
}

void TokenFreezeState::TryChangeFrozenState(GridEntityView& view, bool isFrozen) {
    auto* state = view.Record<TokenFreezeState>();
    // Asking for the state that is there already must not start its clip anew.
    if (!state || IsFrozen(view) == isFrozen) return;
    view.RemoveAnimationClip(isFrozen ? state->NonFrozenAnimationClip : state->FrozenAnimationClip);
    view.PlayAnimationClip(isFrozen ? state->FrozenAnimationClip : state->NonFrozenAnimationClip);
}

void TokenFreezeController::ApplyFreezeState() {
    for (auto& token : view.Board().ViewsUnder(view)) {
        // A token that is frozen already is not listed, so the end of this one does not thaw what
        // it did not freeze.
        if (!token->Record<TokenFreezeState>() || TokenFreezeState::IsFrozen(*token)) continue;
        TokenFreezeState::TryChangeFrozenState(*token, true);
        m_frozenEntities.push_back(token);
    }
}

void TokenFreezeController::DisableFreezeState() {
    // The list is emptied before the loop, so a second call finds nothing to thaw. A listed token
    // may be gone by now, hence the test.
    for (auto& token : std::exchange(m_frozenEntities, {}))
        if (token) TokenFreezeState::TryChangeFrozenState(*token, false);
}
