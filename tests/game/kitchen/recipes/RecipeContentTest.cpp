/*
 * Checks the recipe data without running the game. The schedule of featured dishes is asked at
 * chosen times, a JSON text with mistakes is parsed, and a sound set of content is spoiled in one
 * place after another to see which complaints come back. The complaints are compared as text, so
 * their wording and order are part of what is tested.
 */
#include "game/kitchen/recipes/RecipeCheck.h"

#include <gtest/gtest.h>

static constexpr int day = 86400;

TEST(FeaturedDish, FollowsItsSchedule) {
    const FeaturedDishConfig config = {
        .Start = 100, .RepeatTime = 10, .DishIds = {"a", "b", "c", "b"}, .DefaultDish = "usual"};
    using Dish = std::optional<std::string>;
    struct Case {
        int time;
        Dish now, next;
    };
    // Four dishes of 10 seconds from 100 on fill the time up to 140. At 110 the index is (110 -
    // 100) / 10 = 1, which gives "b" and then "c". At 139 the last dish has no successor, at 140
    // nothing is left, and before the start the default dish is both the present and the next one.
    for (const Case& each : std::vector<Case>{{99, "usual", "usual"},
                                              {100, "a", "b"},
                                              {109, "a", "b"},
                                              {110, "b", "c"},
                                              {139, "b", Dish()},
                                              {140, Dish(), Dish()}}) {
        EXPECT_EQ(config.GetFeaturedDish(each.time, true), each.now) << each.time;
        EXPECT_EQ(config.GetNextFeaturedDish(each.time, true), each.next) << each.time;
        // With false the clock plays no part: the third dish is shown and the second follows, at
        // whatever time is asked.
        EXPECT_EQ(config.GetFeaturedDish(each.time, false), "c") << "new players have a dish of their own";
        EXPECT_EQ(config.GetNextFeaturedDish(each.time, false), "b");
    }
    EXPECT_EQ(FeaturedDishConfig().GetFeaturedDish(5, false), std::nullopt) << "an empty file";
}

TEST(Recipes, ABrokenOneCostsOnlyItself) {
    std::string complaints;
    // Two entries are broken: one has an unknown unit and one is a number instead of an object.
    // Soup and tea survive in their order, and each complaint begins with the place of its entry,
    // counted from 0.
    auto recipes = ParseRecipes(R"([{"dishID": "soup"}, {"dishID": "pie", "ingredients": [{"unit": "Spoons"}]}, 5,
                                    {"dishID": "tea"}])",
                                [&](const std::string& complaint) { complaints += complaint + "\n"; });
    // An ASSERT, because the next line reads the second entry.
    ASSERT_EQ(recipes.size(), 2u);
    EXPECT_EQ(recipes[1].dishID, "tea");
    EXPECT_TRUE(complaints.starts_with("[1].ingredients[0].unit")) << complaints;
    EXPECT_TRUE(complaints.contains("\n[2].")) << complaints;
    // Text that cannot be parsed at all gives an empty list and no exception.
    EXPECT_TRUE(ParseRecipes("no JSON", [&](const std::string&) {}).empty());
}

TEST(Recipes, TheCheckNamesWhatWouldGoWrong) {
    // The smallest recipe that passes: an entry for both units is needed, but their lists may be
    // empty.
    auto recipe = [](const char* dish, int number) {
        return Recipe{.dishID = dish,
                      .recipeNumber = number,
                      .recipeNameKey = "Name",
                      .ingredients = {{IngredientUnit::Metric, {}}, {IngredientUnit::Imperial, {}}}};
    };
    // Must pass as it stands, or the later complaints would prove nothing. Its schedule lasts 4 ×
    // 200 = 800 days, and its third dish is soup, the recipe with the lowest number.
    const RecipeContent sound = {.recipes = {recipe("soup", 3), recipe("pie", 4)},
                                 .pairs = {{"Pair", 3, 4}},
                                 .schedule = {.Start = 0,
                                              .RepeatTime = 200 * day,
                                              .DishIds = {"pie", "pie", "soup", "pie"},
                                              .DefaultDish = "pie"},
                                 .findText = [](const std::string& key) {
                                     // A key serves as its own text, so names need no table.
                                     // "Missing" has no text, and "Step" has a placeholder that
                                     // needs a value in both units.
                                     return key == "Missing"
                                                ? std::nullopt
                                                : std::optional<std::string>(key == "Step" ? "Bake at {heat}" : key);
                                 }};
    EXPECT_EQ(CheckRecipes(sound, 0), std::vector<std::string>());

    auto complaints = [&](auto spoil) {
        // A fresh copy for each call keeps one mistake from leaking into the next. All complaints
        // are joined, so a surplus one fails the comparison too.
        RecipeContent content = sound;
        spoil(content);
        return fmt::format("{}", fmt::join(CheckRecipes(content, 0), "\n"));
    };
    const StepUnit metric = {IngredientUnit::Metric, {"heat"}, {"200 C"}};
    // The step has a heat for Metric alone. The list of Imperial values is empty, which is why the
    // message ends right after "has ".
    EXPECT_EQ(complaints([&](auto& content) { content.recipes[0].method = {{.steps = {{"1", "Step", {metric}}}}}; }),
              "recipe soup: Step needs the Imperial values heat, and has ");
    EXPECT_EQ(complaints([](auto& content) { content.recipes[0].outputKey = "Missing"; }),
              "recipe soup: there is no English text for Missing");
    EXPECT_EQ(complaints([](auto& content) { content.recipes[1].ingredients.pop_back(); }),
              "recipe pie: there are no Imperial ingredients");
    // Recipe 4 stands left of 3 in the first pair, and the second names a recipe 9 that does not
    // exist. Both are reported, in the order of the pairs.
    EXPECT_EQ(complaints([](auto& content) { content.pairs = {{"Pair", 4, 3}, {"Other", 9, 4}}; }),
              "Pair: the first recipe belongs on the left, where its tutorial points\nOther: there is no recipe 9");
    // 4 × 91 = 364 days, one short of a year.
    EXPECT_EQ(complaints([](auto& content) { content.schedule.RepeatTime = 91 * day; }),
              "the schedule of dishes ends in less than a year");
    // A schedule without length would also be too short, but the zero is the one complaint.
    EXPECT_EQ(complaints([](auto& content) { content.schedule.RepeatTime = 0; }),
              "the schedule of dishes: repeatTime must be above 0");
    EXPECT_EQ(complaints([](auto& content) { content.schedule.DefaultDish = "missingdish"; }),
              "the schedule of dishes: there is no recipe for missingdish");
    // The third dish breaks two rules at once, and both are told: tea has no recipe, and the place
    // belongs to the first recipe.
    EXPECT_EQ(complaints([](auto& content) { content.schedule.DishIds[2] = "tea"; }),
              "the schedule of dishes: there is no recipe for tea\n"
              "the schedule of dishes: the third must be that of the first recipe");
}
