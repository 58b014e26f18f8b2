/*
 * Keeps the view of kitchen sets built and scrolled to a useful place. Each rebuild starts a
 * routine that focuses on the set in progress, while the customization mode clears the item views
 * and rebuilds them when it ends. Tutorial events are passed on to the same view.
 */
#include "KitchenTab.h"

#include "game/framework/TutorialIdentifiers.h"
#include "game/kitchen/sets/KitchenSetsHubScrollView.h"
#include "game/level/LevelServices.h"

void KitchenTab::Started() {
    UnlockableTab::Started();
    if (auto tutorials = LevelServices::Current().tutorials)
        tutorials->onPlayTutorial.Add(this, &KitchenTab::OnTutorialPlayed);
}

void KitchenTab::RebuildPanels() {
    UnlockableTab::RebuildPanels();
    // A wait left from an earlier rebuild would otherwise move the list a second time.
    focusRoutine.Stop();
    if (UnlockedContent<KitchenSetsHubScrollView>()) focusRoutine = StartRoutine(FocusWhenLaidOut());
}

// Lets two frames end before scrolling, so that the new panels have their layout. The content is
// looked up again afterwards, since it may have changed meanwhile.
Routine KitchenTab::FocusWhenLaidOut() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    if (auto hub = Content<KitchenSetsHubScrollView>()) hub->FocusOnInProgressSetOrLastCompleteSet();
}

// The tutorial that is about to begin points at the third set.
void KitchenTab::Focused(FocusState state) {
    UnlockableTab::Focused(state);
    Ref<KitchenSetsHubScrollView> hub = UnlockedContent<KitchenSetsHubScrollView>();
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    if (IsFocused() && hub && tutorials
        && !tutorials->IsTutorialCompleted(TutorialIdentifiers::KitchenCustomizationHubIntroduction)
        && hub->CompletedSetCount() > 2)
        hub->FocusOnItemByThemeId("Modern1");
}

void KitchenTab::OnKitchenCustomizationModeChanged(CustomizationMode mode) {
    if (mode == CustomizationMode::eNone)
        RebuildPanels();
    else if (auto hub = Content<KitchenSetsHubScrollView>())
        hub->DisposeItemViews();
}

void KitchenTab::OnTutorialPlayed(const std::string& name) {
    Ref<KitchenSetsHubScrollView> hub = Content<KitchenSetsHubScrollView>();
    if (name != TutorialIdentifiers::KitchenCustomizationHubIntroduction || !hub) return;
    // Listens only from the start of this tutorial; the handler removes itself on the first
    // completion.
    LevelServices::Current().tutorials->onTutorialComplete.Add(this, &KitchenTab::OnTutorialComplete);
    hub->OnSetsHubTutorialStart();
}

void KitchenTab::OnTutorialComplete() {
    LevelServices::Current().tutorials->onTutorialComplete.Remove(this, &KitchenTab::OnTutorialComplete);
    if (auto hub = Content<KitchenSetsHubScrollView>()) hub->OnSetsHubTutorialComplete();
}
