/*
 * Shows what an offer to play on contains. Setup writes the extra moves and then matches the
 * entry's boosts to the slots of the view by index.
 */
#include "PlayOnBoostView.h"

#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/widgets/RewardSpriteConfig.h"
#include "game/level/PlayOnFeatureController.h"

using LocalisationUtils::GetLocalisedDouble;

void PlayOnBoostViewElements::Describe(Fields& fields) {
    fields("quantityText", quantityText).Required();
    fields("quantityBadge", quantityBadge).Required();
    fields("boostImage", boostImage).Required();
}

void PlayOnBoostView::Setup(const PlayOnEntry& entry) {
    movesQuantityText->text = "+" + GetLocalisedDouble(entry.extraMoves);
    // The shorter list sets the limit: three boosts fill two slots and no more, and slots left
    // over are not touched.
    for (std::size_t i = 0; i < std::min(entry.boosts.size(), boosts.size()); ++i) {
        auto& [item, quantity] = entry.boosts[i];
        // A quantity of 2 reads "x2" on its badge; a single boost shows its picture alone.
        boosts[i]->quantityText->text = quantity > 1 ? "x" + GetLocalisedDouble(quantity) : "";
        boosts[i]->quantityBadge->SetActive(quantity > 1);
        boosts[i]->boostImage->picture = Project().RewardSpriteConfig->GetSpriteForItem(item);
    }
}

void PlayOnBoostView::Describe(Fields& fields) {
    fields("movesQuantityText", movesQuantityText).Required();
    fields("boosts", boosts);
}
