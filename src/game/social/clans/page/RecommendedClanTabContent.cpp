/*
 * Fills a list with recommended clans, anew on each preload, opening or retry, and only refreshes
 * the pending status when the player's own clan changes.
 */
#include "RecommendedClanTabContent.h"

#include "game/framework/widgets/ListView.h"

void RecommendedClanTabContent::Created() { clans->retry.Add(this, &RecommendedClanTabContent::UpdateInfo); }

void RecommendedClanTabContent::UpdateInfo() {
    loading.Stop();
    loading = StartRoutine(ShowRecommendedClans(clans, row, "Recommended"));
}

void RecommendedClanTabContent::OnClanChanged() { RefreshPendingStatus(*clans); }

void RecommendedClanTabContent::Describe(Fields& fields) {
    fields("clans", clans).Required();
    fields("row", row).Required();
}
