#pragma once
#include "game/save/IPlayerInventory.h"

// Time-limited items: unlimited lives, and unlimited boosts before a level.  The quantity of such an item is the second
// of the game's clock at which it ends.
namespace UnlimitedResourcesHelper {
// The quantity to give so that the item lasts `seconds` longer, counted from now if it has run out.  It is for a grant
// that pays several items under one receipt; add up the seconds of one item first.
int QuantityToExtend(const IPlayerInventory& inventory, const std::string& item, int seconds);

void AddInfiniteResource(IPlayerInventory& inventory, const std::string& item, int seconds);
void ResetInfiniteResource(IPlayerInventory& inventory, const std::string& item);
Duration GetInfiniteResourceTimeRemaining(const IPlayerInventory& inventory, const std::string& item);  // or zero
bool IsInfiniteResourceActive(const IPlayerInventory& inventory, const std::string& item);
}
