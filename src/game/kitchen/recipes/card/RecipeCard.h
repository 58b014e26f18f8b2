#pragma once
#include "engine/Painter.h"
#include "game/kitchen/recipes/RecipeTexts.h"

// A recipe on paper: one to three pages in US Letter.  It holds all that is drawn, in the player's language, and so can
// be drawn on any thread.
struct RecipeCard {
    using Image = std::shared_ptr<const Picture>;  // null: it is left out

    RecipeTexts texts;
    std::string ingredientsHeading, methodHeading, footer;
    std::string author;
    std::string language;  // "zh_Hans" chooses the forms of letters
    Image logo, dish;
    std::array<Image, 3> badges;  // of the stores, from the left

    // The bytes of a PDF file.  `progress` hears how far it is, from 0 to 1.
    std::string Draw(const std::function<void(float)>& progress) const;
};
