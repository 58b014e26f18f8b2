/*
 * Enters the home screen's classes in the type table, each under a fixed string, so that they can
 * be found by name. The classes range from the screen itself and its tabs to backdrops,
 * medallions, play button, side map and popups. Two injectors for scene references follow, and
 * last a settings model, which goes through a function of its own and not through `types`. No call
 * uses the result of another.
 */
#include "RegisterHome.h"

#include "HomeScreen.h"
#include "MainMenuSceneController.h"
#include "game/framework/Refs.h"
#include "game/home/backdrop/EnvironmentDishController.h"
#include "game/home/backdrop/HomeEnvironments.h"
#include "game/home/backdrop/MainMenuBackgroundFadeController.h"
#include "game/home/backdrop/MainMenuEnvironment.h"
#include "game/home/backdrop/MenuEnvironment.h"
#include "game/home/backdrop/ParallaxLayer.h"
#include "game/home/backdrop/RandomItemEnabler.h"
#include "game/home/backdrop/SideMapMenuEnvironment.h"
#include "game/home/medallions/DailyRewardHUD.h"
#include "game/home/medallions/LevelRewardHUD.h"
#include "game/home/medallions/MedallionContainerVerticalAdjustment.h"
#include "game/home/medallions/ProfileWidgets.h"
#include "game/home/pager/TabBar.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/home/pages/KitchenTab.h"
#include "game/home/pages/RecipeBookTab.h"
#include "game/home/playbutton/PlayButton.h"
#include "game/home/playbutton/PlayButtonHardLevel.h"
#include "game/home/playbutton/PlayButtonLabel.h"
#include "game/home/popups/AreYouSureQuitPopup.h"
#include "game/home/popups/CheckForUpdatesPopup.h"
#include "game/home/popups/FullDiskNotice.h"
#include "game/home/rateus/RateUsPopup.h"
#include "game/home/rateus/RateUsSettingsModel.h"
#include "game/home/sidemap/SideMapHomeTabController.h"
#include "game/settings/SettingsModels.h"

// A new class needs its header above and a line here. The strings are written out by hand, so
// renaming a class in the code leaves its registered name as it was, and whatever looks the class
// up by that name goes on working only while the string stays the same.
void RegisterHome(Types& types) {
    types.Add<AreYouSureQuitPopup>("Vantrel.Home.AreYouSureQuitPopup");
    types.Add<CheckForUpdatesPopup>("Vantrel.Home.CheckForUpdatesPopup");
    types.Add<DiskFullPopup>("Vantrel.Home.DiskFullPopup");
    types.Add<EnvironmentDishController>("Vantrel.Home.EnvironmentDishController");
    types.Add<DailyRewardHUD>("Vantrel.Home.DailyRewardHUD");
    // Not every class has a header of its own name: this one, DiskFullPopup, EagerButton,
    // SideMapLevelNode and UnseenAvatarView, for example, come in with headers that are named
    // differently.
    types.Add<EditProfileButton>("Vantrel.Home.EditProfileButton");
    types.Add<HomeEnvironments>("Vantrel.Home.HomeEnvironments");
    types.Add<HomeScreen>("Vantrel.Home.HomeScreen");
    types.Add<KitchenTab>("Vantrel.Home.KitchenTab");
    types.Add<LevelRewardHUD>("Vantrel.Home.LevelRewardHUD");
    types.Add<MainMenuBackgroundFadeController>("Vantrel.Home.MainMenuBackgroundFadeController");
    types.Add<MainMenuEnvironment>("Vantrel.Home.MainMenuEnvironment");
    types.Add<MainMenuSceneController>("Vantrel.Home.MainMenuSceneController");
    types.Add<MedallionContainerVerticalAdjustment>("Vantrel.Home.MedallionContainerVerticalAdjustment");
    types.Add<MenuEnvironment>("Vantrel.Home.MenuEnvironment");
    types.Add<ParallaxLayer>("Vantrel.Home.ParallaxLayer");
    types.Add<EagerButton>("Vantrel.Home.EagerButton");
    types.Add<PlayButton>("Vantrel.Home.PlayButton");
    types.Add<PlayButtonHardLevel>("Vantrel.Home.PlayButtonHardLevel");
    types.Add<PlayButtonLabel>("Vantrel.Home.PlayButtonLabel");
    types.Add<RandomItemEnabler>("Vantrel.Home.RandomItemEnabler");
    types.Add<SideMapHomeTabController>("Vantrel.Home.SideMapHomeTabController");
    types.Add<SideMapLevelNode>("Vantrel.Home.SideMapLevelNode");
    types.Add<SideMapLevelNodeGroup>("Vantrel.Home.SideMapLevelNodeGroup");
    types.Add<SideMapMenuEnvironment>("Vantrel.Home.SideMapMenuEnvironment");
    types.Add<SideMapProgressBar>("Vantrel.Home.SideMapProgressBar");
    types.Add<RateUsPopup>("Vantrel.Home.RateUsPopup");
    types.Add<RecipeBookTab>("Vantrel.Home.RecipeBookTab");
    types.Add<TabBar>("Vantrel.Home.TabBar");
    types.Add<TabMenuScreen>("Vantrel.Home.TabMenuScreen");
    types.Add<UnseenAvatarView>("Vantrel.Home.UnseenAvatarView");

    // Each use of the template with other arguments is a separate type and needs its own name. The
    // first argument is the class that is referred to, the second the member of MainMenuRefs that
    // belongs to it. FTUEFlow reaches both objects through members of these names.
    types.Add<SceneRefInjector<MainMenuSceneController, &MainMenuRefs::MainMenuSceneController>>(
        "Vantrel.Home.MainMenuSceneControllerSceneRefInjector");
    types.Add<SceneRefInjector<TabMenuScreen, &MainMenuRefs::TabMenuScreen>>(
        "Vantrel.Home.TabMenuScreenSceneRefInjector");

    // This name has no "Home" part, unlike the ones above; it must be kept exactly as it is for
    // the same reason as theirs.
    AddSettingsModel<RateUsSettingsModel>("Vantrel.RateUsSettingsModel");
}
