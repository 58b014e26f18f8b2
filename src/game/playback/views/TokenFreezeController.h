#pragma once
// What holds other tokens in place (ice, a bubble) and shows so on them, until it is gone.
#include "game/playback/grid/GridEntityView.h"

// How a token looks while it is held.
struct TokenFreezeState : BaseTokenPlaybackInformation {
    ClipRef FrozenAnimationClip, NonFrozenAnimationClip;
    void Describe(Fields& fields) override;

    static bool IsFrozen(const GridEntityView& view);
    static void TryChangeFrozenState(GridEntityView& view, bool isFrozen);
};

class TokenFreezeController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<TokenFreezeController> {};
    TokenFreezeController(GridEntityView& view, const Settings&) : EntityViewComponent(view) {}

    void Started() override { ApplyFreezeState(); }
    void Destroyed() override { DisableFreezeState(); }
    void ApplyFreezeState();  // to all that stands where this one does
    void DisableFreezeState();

private:
    std::vector<Ref<GridEntityView>> m_frozenEntities;
};
