/*
 * Finds the dish for a moment by counting whole periods since the start. An index outside the list
 * gives no dish.
 */
#include "FeaturedDishConfig.h"

static constexpr int dishOfNewPlayers = 2;

std::optional<std::string> FeaturedDishConfig::DishAt(std::int64_t index) const {
    if (index < 0 || index >= std::ssize(DishIds)) return std::nullopt;
    return DishIds[std::size_t(index)];
}

std::optional<std::string> FeaturedDishConfig::DishAfter(std::int64_t epoch, int dishes) const {
    if (epoch < Start) return DefaultDish;
    // With Start 1000 and RepeatTime 100, epoch 1250 gives index 2, and 3 for the next dish. A
    // RepeatTime of 0 avoids the division and stays at the first period.
    return DishAt((RepeatTime > 0 ? (epoch - Start) / RepeatTime : 0) + dishes);
}

std::optional<std::string> FeaturedDishConfig::GetFeaturedDish(std::int64_t epoch, bool hasRecipe) const {
    return hasRecipe ? DishAfter(epoch, 0) : DishAt(dishOfNewPlayers);
}

std::optional<std::string> FeaturedDishConfig::GetNextFeaturedDish(std::int64_t epoch, bool hasRecipe) const {
    return hasRecipe ? DishAfter(epoch, 1) : DishAt(dishOfNewPlayers + 1);
}

bool FeaturedDishConfig::IsExclusiveDishId(const std::string& dishId) const {
    // Without a list, no dish is exclusive.
    return ExclusiveDishIds && std::ranges::count(*ExclusiveDishIds, dishId) > 0;
}

void FeaturedDishConfig::Describe(Fields& fields) {
    fields("start", Start);
    fields("repeatTime", RepeatTime);
    fields("dishIds", DishIds);
    fields("exclusiveDishIds", ExclusiveDishIds);
    fields("defaultDish", DefaultDish);
}
