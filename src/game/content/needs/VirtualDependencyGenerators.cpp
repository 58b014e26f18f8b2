/*
 * Turns what features show into pack names and appends them, each with a priority, to the need
 * that the caller passes in. Names are fixed patterns or are built from an upper-cased piece of an
 * option, a picture's path or a bundle's name. Kitchen options and recipe pictures come from the
 * two Refs, and without them those parts add less or nothing.
 */
#include "VirtualDependencyGenerators.h"

#include <filesystem>

using namespace QJPriorityUtils;

void VirtualDependencyGenerators::AddRoot(VirtualContentDependency& need) const {
    AddMatchGame(need);
    // With no kinds this asks for the recipes' shared assets alone.
    AddRecipes(need, {});
}

void VirtualDependencyGenerators::AddMatchGame(VirtualContentDependency& need, std::optional<int> level) {
    need.AddRequest({level ? fmt::format("MATCH_LEVELS_#{}", *level) : "MATCH_LEVELS_*", Now});
    need.AddRequest({"MATCH_DATA", Now});
}

// ---- Kitchen: an option "Rustic_Oven" belongs to the theme RUSTIC, which has one pack of each kind ----

static std::optional<std::string> KitchenPackOf(const std::string& option, const char* kind) {
    std::vector<std::string> parts = Split(option, "_");
    // Exactly two parts are required: "Rustic_Oven" gives KITCHEN_RUSTIC_ASSETS, while
    // "Rustic_Wall_Oven" gives nothing and its callers add no request.
    if (parts.size() != 2) return std::nullopt;
    return fmt::format("KITCHEN_{}_{}", ToUpper(parts[0]), kind);
}

std::optional<std::string> VirtualDependencyGenerators::KitchenAssetsOf(const std::string& option) {
    return KitchenPackOf(option, "ASSETS");
}

void VirtualDependencyGenerators::AddAllKitchenThumbnails(VirtualContentDependency& need) {
    need.AddRequest({"KITCHEN_*_THUMBS", Later});
}

void VirtualDependencyGenerators::AddSelectedKitchen(VirtualContentDependency& need) const {
    if (!kitchen) return;
    for (const std::string& option : kitchen->SelectedOptions())
        if (auto assets = KitchenAssetsOf(option))
            need.AddRequest({.Request = *assets, .Priority = Now, .MayComeLater = true});
}

void VirtualDependencyGenerators::AddKitchenOption(VirtualContentDependency& need, const std::string& option,
                                                   float priority) {
    for (const char* kind : {"THUMBS", "ASSETS"})
        if (auto pack = KitchenPackOf(option, kind)) need.AddRequest({*pack, priority});
}

// ---- Recipes: each dish has a pack, named like the folder of its picture ----

static std::string RecipePackOf(const std::string& image) {
    // The dish is the last folder, not the file: "Recipes/Lasagne/Dish" becomes
    // RECIPES_LASAGNE_ASSETS.
    return fmt::format("RECIPES_{}_ASSETS", ToUpper(std::filesystem::path(image).parent_path().filename().string()));
}

void VirtualDependencyGenerators::AddRecipes(VirtualContentDependency& need, const std::set<RecipeKind>& kinds) const {
    need.AddRequest({"RECIPES_SHAREDASSETS_**", Now});
    // Three is the number of values in RecipeKind, so a full set needs one pattern and no look at
    // the pictures. A new kind must raise this number too.
    if (kinds.size() == 3) return void(need.AddRequest({"RECIPES_**", Now}));
    if (kinds.contains(RecipeKind::DailyEvents)) need.AddRequest({"RECIPES_DAILYEVENT_**", Now});
    for (RecipeKind kind : kinds)
        for (const std::string& image : recipes ? recipes->ImagesOf(kind) : std::vector<std::string>())
            need.AddRequest({.Request = RecipePackOf(image),
                             .Priority = Now,
                             .MayComeLater = kind == RecipeKind::DailyEvents});  // its own dishes are in another pack
}

// ---- Events ----

void VirtualDependencyGenerators::AddEvent(VirtualContentDependency& need,
                                           const std::vector<std::string>& essentialBundles,
                                           const std::vector<std::string>& optionalBundles) {
    // Essential bundles are requested before optional ones. An empty name would ask for
    // "EVENTS__ASSETS", so it is passed over.
    for (const auto* bundles : {&essentialBundles, &optionalBundles})
        for (const std::string& bundle : *bundles)
            if (!bundle.empty())
                need.AddRequest({fmt::format("EVENTS_{}_ASSETS", ToUpper(bundle)), Now, bundles == &essentialBundles});
}
