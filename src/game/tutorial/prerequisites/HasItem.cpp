/*
 * Lets a tutorial begin only while the inventory holds at least one of the named item, and tells
 * through Needs which item that is.
 */
#include "game/level/LevelServices.h"
#include "game/tutorial/TutorialLibrary.h"

namespace TutorialPrerequisites {
struct HasItem : ITutorialPrerequisite {  // a lesson about a boost leads nowhere without one
    bool IsMet(TutorialController&) override { return MenuServices::Current().inventory->GetQuantity(Item) > 0; }
    bool Needs(const std::string& item) const override { return item == Item; }
    void Describe(Fields& fields) override { fields("Item", Item); }
    std::string Item;
};
TUTORIAL_PREREQUISITE(HasItem);
}
