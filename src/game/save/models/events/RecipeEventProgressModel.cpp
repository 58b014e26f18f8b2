/*
 * Stores the recipe challenge and merges two copies of it. The copy with the newer LastUpdated
 * supplies the list of dishes that the merge starts from; the other list then adds to it, matched
 * by DishId. Code that edits the dishes directly has to call MarkUpdated, or its changes may lose
 * to an older copy.
 */
#include "RecipeEventProgressModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

void StampDetail::Describe(Fields& fields) {
    fields("StampPosY", StampPosY);
    fields("StampPosX", StampPosX);
    fields("IsAdvert", IsAdvert);
}

void RecipeEventProgress::Describe(Fields& fields) {
    fields("StarsCount", StarsCount);
    fields("LastClaimed", LastClaimed);
    fields("LastAdClaimed", LastAdClaimed);
    fields("DishId", DishId).NullWhenEmpty();
    fields("StampCount", StampCount);
    fields("StampDetails", StampDetails);
    fields("NeededStarsToComplete", NeededStarsToComplete);
}

void RecipeEventProgressModel::MarkUpdated() { LastUpdated = TimeUtils::GetUtcNow(); }

void RecipeEventProgressModel::Describe(Fields& fields) {
    fields("LastUpdated", LastUpdated);
    fields("RecipeEventProgressData", RecipeEventProgressData);
    fields("LastDishIdStamped", lastDishIdStamped).NullWhenEmpty();
    fields("PreviousDishIdStamped", previousDishIdStamped).NullWhenEmpty();
    fields("TutorialTimer", tutorialTimer);
    fields("TutorialComplete", tutorialComplete);
}

// Only the stars are joined. Claims and stamps stay as they are in the entry merged into, which
// comes from the newer copy.
void RecipeEventProgress::Merge(const RecipeEventProgress& other) { TakeLarger(StarsCount, other.StarsCount); }

MergeResult RecipeEventProgressModel::Merge(const RecipeEventProgressModel& other) {
    // Copied because the other model is const and the lists may be swapped. After a swap this
    // holds our own dishes.
    std::vector<RecipeEventProgress> olderDishes = other.RecipeEventProgressData;
    if (TimeUtils::IsNewer(other.LastUpdated, LastUpdated)) {
        std::swap(RecipeEventProgressData, olderDishes);
        LastUpdated = other.LastUpdated;
        lastDishIdStamped = other.lastDishIdStamped;
    }
    // A dish with 3 stars in the newer copy and 5 in the older ends with 5.
    MergeById(RecipeEventProgressData, olderDishes, &RecipeEventProgress::DishId);
    return MergeResult::WithMerge();
}
