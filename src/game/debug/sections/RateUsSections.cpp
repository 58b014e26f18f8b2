// Lets the rating question come again.
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

DEBUG_SECTION(ResetRateUsTimer) {
    popup.AddButton("Reset Rate Us Timer", [] {
        Ref<PlayerBehaviour> behaviour = Project().Player->Model<PlayerBehaviour>();
        // The three fields are set back together: no cooldown left, no earlier rating type, and no
        // question waiting to be shown.
        behaviour->RatingCooldown = 0;
        behaviour->RatingType = LastRatingType::None;
        behaviour->ShouldShowRating = false;
    });
}
