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

MergeResult RecipeEventProgressModel::Merge(const RecipeEventProgressModel& other) {
    std::map<std::string, int> mostStars;
    for (const RecipeEventProgress& dish : RecipeEventProgressData)
        if (!dish.DishId.empty()) mostStars[dish.DishId] = dish.StarsCount;
    for (const RecipeEventProgress& dish : other.RecipeEventProgressData)
        if (mostStars.contains(dish.DishId)) TakeLarger(mostStars[dish.DishId], dish.StarsCount);

    if (other.LastUpdated > LastUpdated) {
        RecipeEventProgressData = other.RecipeEventProgressData;
        LastUpdated = other.LastUpdated;
        lastDishIdStamped = other.lastDishIdStamped;
    }
    for (RecipeEventProgress& dish : RecipeEventProgressData)
        if (mostStars.contains(dish.DishId)) TakeLarger(dish.StarsCount, mostStars[dish.DishId]);
    return MergeResult::WithMerge();
}
