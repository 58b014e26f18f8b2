/*
 * Names tutorials as constants, so that a misspelt name fails to compile instead of matching
 * nothing at run time.
 */
#pragma once

// Tutorials that code asks for, or behaves differently in.
namespace TutorialIdentifiers {
// Each auto here is a const char*, so == between two of them compares addresses; to compare the
// text, one side has to be a std::string or a std::string_view.
constexpr auto FirstLevelFinger = "FirstLevelFinger", NameAndPortrait = "NameAndPortrait",
               CabinetCustomization = "CabinetCustomization", CounterCustomization = "CounterCustomization",
               KitchenCustomizationTutorial = "KitchenCustomizationTutorial",
               KitchenCustomizationTutorialGroupB = "KitchenCustomizationTutorialGroupB",
               KitchenCustomizationHubIntroduction = "KitchenCustomizationHubIntroduction",
               PreGameBoosts = "PreGameBoosts", PreGameBoostsGroupB = "PreGameBoostsGroupB",
               RecipeBookIntroduction1 = "RecipeBookIntroduction1", RecipeBookIntroduction2 = "RecipeBookIntroduction2",
               WinStreakAutoOpen = "WinStreakAutoOpen";
constexpr auto RecipeBookIntroduction = "RecipeBookIntroduction";  // in old saves: both of them
}
