/*
 * Switches between the locked and the unlocked look, at the start and whenever the content reports
 * a refresh.
 */
#include "UnlockableTab.h"

void UnlockableTab::Started() {
    ScrollableTab::Started();
    if (auto content = Content<IUnlockableContent>()) content->OnRefresh.Add(this, &UnlockableTab::OnContentChanged);
    RebuildPanels();
}

void UnlockableTab::RebuildPanels() {
    Ref<IUnlockableContent> content = Content<IUnlockableContent>();
    // A page without content counts as locked, and then its level text is left as it is.
    const bool isUnlocked = content && content->HasReachedUnlockLevel();
    inactiveView->SetActive(!isUnlocked);
    if (activeView) activeView->SetActive(isUnlocked);
    if (isUnlocked)
        content->RebuildPanels();
    else if (content && unlockLevelText)
        unlockLevelText->LocaliseWithKey(unlockLevelLocKey, {content->UnlockLevel()});
    // Searched anew each time, as the rebuild may have changed the lists.
    FindScrollLists();
}

void UnlockableTab::Describe(Fields& fields) {
    ScrollableTab::Describe(fields);
    fields("activeView", activeView);
    fields("inactiveView", inactiveView).Required();
    fields("unlockLevelText", unlockLevelText);
    fields("unlockLevelLocKey", unlockLevelLocKey);
}
