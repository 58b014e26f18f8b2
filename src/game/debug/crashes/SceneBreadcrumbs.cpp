/*
 * Turns scene changes, popups and menu tabs into breadcrumbs, and keeps two metadata items about
 * levels up to date. The constructor subscribes to the transition events at once, but to popups
 * and tabs only by way of OnSet, since their sources are handed over later. Two fields carry state
 * between events: isInLevel decides when metadata is written, and lastShown tells whether a launch
 * has changed the current popup.
 */
#include "SceneBreadcrumbs.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/level/MatchGameSceneController.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/crashlogging/CrashLoggingService.h"

SceneBreadcrumbs::SceneBreadcrumbs(TransitionService& transitions, CurrentSceneRefs& scene, MainMenuRefs& mainMenu,
                                   const MatchGameRefs& matchGame, CrashLoggingService& crashLogging)
    : matchGame(matchGame),
      crashLogging(crashLogging) {
    transitions.TransitionStartedEvent.Add(
        this, [](const std::string& name) { DebugManager::BreadcrumbLeft("Start loading " + name); });
    transitions.ShowingSceneEvent.Add(this,
                                      [](const std::string& name) { DebugManager::BreadcrumbLeft("Showing " + name); });
    transitions.TransitionCompleteEvent.Add(this, &SceneBreadcrumbs::OnTransitionComplete);
    // OnSet attaches the handlers to whichever object is set, so a later popup manager or menu is
    // followed too.
    scene.PopupManager.OnSet.Add(this, &SceneBreadcrumbs::OnPopupManagerSet);
    mainMenu.TabMenuScreen.OnSet.Add(this, &SceneBreadcrumbs::OnTabMenuScreenSet);
}

// Levels of the side map come without a file.
static std::string NameForTrail(const MatchGameController& match) {
    const LevelAccountData& account = match.level.account;
    return account.IsOnSideMap() ? fmt::format("{} {}", account.Mode, account.LevelId) : match.LevelFileName();
}

void SceneBreadcrumbs::OnTransitionComplete(const std::string& sceneName) {
    Ref<MatchGameSceneController> level = matchGame.MatchGameSceneController;
    // IsPlaying is asked before Controller() is used. The level's breadcrumb comes before
    // "Finished loading", so the trail names the level first.
    if (level && level->IsPlaying()) DebugManager::BreadcrumbLeft("Start level " + NameForTrail(level->Controller()));
    DebugManager::BreadcrumbLeft("Finished loading " + sceneName);

    // The exchange stores the new state and returns the old one. Entering, leaving and going from
    // level to level each write the metadata; a change between two other scenes writes none.
    bool wasInLevel = std::exchange(isInLevel, bool(level));
    if (wasInLevel || isInLevel)
        crashLogging.SetCustomMetadataItem(CrashLoggingService::KHeroModeControllerSet, TrueOrFalse(isInLevel));
    // Only a scene that follows a level is written here: from level to home the item gets home's
    // name, from home to level it is left alone.
    if (wasInLevel) crashLogging.SetCustomMetadataItem(CrashLoggingService::KCurrentSceneLoaded, sceneName);
}

void SceneBreadcrumbs::OnTabMenuScreenSet(Ref<TabMenuScreen> menu) {
    static const std::map<TabIconType, std::string> tabIds = {{TabIconType::Kitchen, "KitchenTab"},
                                                              {TabIconType::Leaderboards, "LeaderboardTab"},
                                                              {TabIconType::Home, "HomeScreen"},
                                                              {TabIconType::Social, "SocialTab"},
                                                              {TabIconType::RecipeBook, "RecipeBook"}};
    if (!menu) return;
    menu->OnTabFocused.Add(this, [](Ref<Tab> tab) {
        // A tab type without an entry still leaves a breadcrumb, with nothing between the quotes.
        auto id = tabIds.find(tab->TabType);
        DebugManager::BreadcrumbLeft(
            fmt::format("Main Menu Tab switched to \"{}\"", id == tabIds.end() ? "" : id->second));
    });
}

void SceneBreadcrumbs::OnPopupManagerSet(Ref<PopupManager> manager) {
    if (!manager) return;
    manager->OnPopupShownEvent.Add(this, [this, manager] { OnPopupShown(manager->CurrentPopup()); });
    manager->OnPopupLaunchedEvent.Add(this, [this, manager] {  // also raised for one that is only queued
        // With one popup open and another queued, the current popup still equals lastShown, so
        // nothing is recorded.
        if (manager->CurrentPopup() != lastShown) OnPopupShown(manager->CurrentPopup());
    });
}

void SceneBreadcrumbs::OnPopupShown(Ref<AbstractPopupController> popup) {
    // An empty popup is stored too, though it leaves no breadcrumb. The same popup then counts as
    // new when it is launched again.
    lastShown = popup;
    if (popup) DebugManager::BreadcrumbLeft("Popup opened " + popup->Object().name);
}
