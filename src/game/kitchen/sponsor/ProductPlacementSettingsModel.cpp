/*
 * Rejects settings in which two placements share an id, because placements are found and
 * remembered as seen by it.
 */
#include "ProductPlacementSettingsModel.h"

void ProductPlacementSettingsModel::OnPostDeserialisation() {
    std::set<std::string> ids;
    for (const ProductPlacement& placement : configuration.productPlacements)
        if (!ids.insert(placement.id).second)
            throw DataError("configuration: two products have the id " + placement.id);
}
