/*
 * Collects the medallions as they register and, on each change, puts them under their column in
 * order of priority. Each pass ends by counting the right column anew for cross promotion.
 */
#include "MedallionController.h"

#include "game/menu/HomeServices.h"

void MedallionController::AddAndUpdateMedallionOrder(MedallionHUDPositioning& positioning) {
    if (std::ranges::count(medallionPositionings, Ref(&positioning)) == 0)
        medallionPositionings.push_back(&positioning);
    UpdateMedallionOrder();
}

void MedallionController::UpdateMedallionOrder() {
    std::erase_if(medallionPositionings, [](auto& medallion) { return !medallion; });
    // A copy is sorted, so the list keeps the order of registration, and the stable sort lets that
    // order decide between equal priorities.
    auto sorted = medallionPositionings;
    std::ranges::stable_sort(sorted, {}, [](auto& medallion) { return medallion->PositionPriority; });
    std::array<int, 3> filled = {};
    for (auto& medallion : sorted) {
        auto column = std::size_t(medallion->HudColumnPosition);
        if (medallion->Object().Parent() != columns[column].Get()) medallion->Object().SetParent(*columns[column]);
        medallion->Object().SetSiblingIndex(filled[column]++);
    }
    Update();
}

void MedallionController::Update() {
    if (!services.promotedGames) return;
    auto taken = std::ranges::count_if(medallionPositionings, [](auto& medallion) {
        // The promotion's own medallion is left out by its name; if it counted, showing it could
        // use up the very room that allowed it.
        return medallion && medallion->HudColumnPosition == HudColumnPosition::Right && medallion->Object().IsActive()
               && medallion->Object().name != "CrossPromoHUD";
    });
    services.promotedGames->ToggleCrossPromoHUD(taken < services.medallionSettings.MaxMedallionNumber);
}
