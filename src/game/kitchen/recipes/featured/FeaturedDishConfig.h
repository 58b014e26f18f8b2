#pragma once
#include "base/Base.h"

// Which dish the kitchen serves, and when: data/MetaGameConfigs/FeaturedDishConfig.json.  Times are seconds since 1970.
// The list ends; after its last dish there is none.
struct FeaturedDishConfig {
    std::int64_t Start = 0, RepeatTime = 0;  // how long each dish stays
    std::vector<std::string> DishIds;
    std::optional<std::vector<std::string>> ExclusiveDishIds;
    std::string DefaultDish = "missingdish";  // before the first one

    // Players without a recipe get the third dish, whatever the date, and then the fourth.
    std::optional<std::string> GetFeaturedDish(std::int64_t epoch, bool hasRecipe) const;
    std::optional<std::string> GetNextFeaturedDish(std::int64_t epoch, bool hasRecipe) const;
    bool IsExclusiveDishId(const std::string& dishId) const;

    void Describe(Fields& fields);

private:
    std::optional<std::string> DishAt(std::int64_t index) const;
    std::optional<std::string> DishAfter(std::int64_t epoch, int dishes) const;
};

struct FeaturedDishFile {
    FeaturedDishConfig dishes;
    void Describe(Fields& fields) { fields("dishes", dishes); }
};
