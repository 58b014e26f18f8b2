// When a tutorial of the home screen may begin.
#include "game/framework/Refs.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/menu/HomeServices.h"
#include "game/tutorial/TutorialController.h"

namespace TutorialPrerequisites {
struct IsOnMainMenuTabOfType : ITutorialPrerequisite {  // which rests, with nothing else going on
    // Without a home screen the answer is no, not an error, so this can be asked at a time when no
    // pager exists.
    bool IsMet(TutorialController&) override {
        Ref<TabMenuScreen> pager = MainMenu().TabMenuScreen;
        // IsFree gets no lesson here, unlike in the action WaitForHomeTab: the tutorial has not
        // begun, so there is no hold of its own to overlook.
        return pager && pager->IsCentredOnTabOfType(TabType) && HomeServices::Current().attention.IsFree();
    }
    void Describe(Fields& fields) override { fields("TabType", TabType); }
    TabIconType TabType = TabIconType::Unknown;
};
TUTORIAL_PREREQUISITE(IsOnMainMenuTabOfType);

struct WaitForHomeTab : ITutorialPrerequisite {
    bool IsMet(TutorialController&) override {
        Ref<TabMenuScreen> pager = MainMenu().TabMenuScreen;
        // Asks for the home screen itself, where the prerequisite above takes the tab's type from
        // its data.
        return pager && pager->IsOnHomeScreen() && HomeServices::Current().attention.IsFree();
    }
};
TUTORIAL_PREREQUISITE(WaitForHomeTab);

struct HasCompletedKitchenSetsOfCount : ITutorialPrerequisite {
    bool IsMet(TutorialController&) override {
        auto kitchen = KitchenCustomizationController::Find();
        // The cast keeps the comparison signed. A count of 2 is met by two or more completed sets;
        // the default 0 is met by none at all, but still needs a kitchen to be found.
        return kitchen && int(kitchen->GetCompletedSetIds().size()) >= KitchenSetsCompleted;
    }
    void Describe(Fields& fields) override { fields("KitchenSetsCompleted", KitchenSetsCompleted); }
    int KitchenSetsCompleted = 0;
};
TUTORIAL_PREREQUISITE(HasCompletedKitchenSetsOfCount);

struct HasUnlockedRecipes : ITutorialPrerequisite {
    // At least, not exactly: with Count 3, a player who already has five recipes still qualifies.
    bool IsMet(TutorialController&) override { return Project().RecipeController->AllUnlockedRecipesCount() >= Count; }
    void Describe(Fields& fields) override { fields("Count", Count); }
    int Count = 1;
};
TUTORIAL_PREREQUISITE(HasUnlockedRecipes);
}
