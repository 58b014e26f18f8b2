#pragma once
#include "engine/Widgets.h"
#include "game/menu/pages/IPageContent.h"
#include "game/menu/pages/ScrollableTab.h"

// A page that shows its locked look until the player has reached its content's level.
class UnlockableTab : public ScrollableTab {
public:
    void Started() override;
    void Describe(Fields& fields) override;

protected:
    template<class T> Ref<T> Content() const { return Object().GetInChildren<T>(/*inactiveToo=*/true); }
    template<class T> Ref<T> UnlockedContent() const {
        Ref<T> content = Content<T>();
        return content && content->HasReachedUnlockLevel() ? content : nullptr;
    }
    virtual void RebuildPanels();
    virtual void OnContentChanged() { RebuildPanels(); }

private:
    Ref<SceneObject> activeView, inactiveView;
    Ref<Label> unlockLevelText;
    std::string unlockLevelLocKey;
};
