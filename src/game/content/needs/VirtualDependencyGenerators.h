#pragma once
#include "ContentDependency.h"

// ---- What the requests follow.  Until a feature fills its place, less is asked for. ----

class IKitchenOptions : public Tracked {
public:
    virtual std::vector<std::string> SelectedOptions() const = 0;  // of the player's kitchen: "Rustic_Oven"
    virtual std::vector<std::string> OptionsUnlockedWithin(int levels) const = 0;  // from the player's level on
};

enum class RecipeKind { DailyEvents, FeaturedDish, RecipeBook };

class IRecipeImages : public Tracked {
public:
    virtual std::vector<std::string> ImagesOf(RecipeKind kind) const = 0;  // "Recipes/Lasagne/Dish"
};

// How the game's content is cut into packs: turns what a feature shows into requests for packs.
class VirtualDependencyGenerators {
public:
    Ref<IKitchenOptions> kitchen;
    Ref<IRecipeImages> recipes;

    void AddRoot(VirtualContentDependency& need) const;  // what the game cannot do without
    static void AddMatchGame(VirtualContentDependency& need, std::optional<int> level = {});  // or all levels

    static void AddAllKitchenThumbnails(VirtualContentDependency& need);
    void AddSelectedKitchen(VirtualContentDependency& need) const;  // its looks may come later
    static void AddKitchenOption(VirtualContentDependency& need, const std::string& option, float priority);
    static std::optional<std::string> KitchenAssetsOf(const std::string& option);  // "KITCHEN_RUSTIC_ASSETS"

    void AddRecipes(VirtualContentDependency& need, const std::set<RecipeKind>& kinds) const;

    // The names of an event's bundles.  What is in both lists is essential.
    static void AddEvent(VirtualContentDependency& need, const std::vector<std::string>& essentialBundles,
                         const std::vector<std::string>& optionalBundles);
};
