#pragma once
#include "CurrencyView.h"

// The counters of one scene.  They follow their sources for as long as this view exists.
class TopMenuView : public Component {
public:
    static constexpr auto Path = "Prefabs/UI/TopMenu";

    Ref<ICurrencyVfxTargetButton> FindView(const std::string& type) const;  // empty: there is none of that kind
    void SetCurrencyItemsState(bool areShown);
    void HideAllViews();  // and the button of the settings

    void Created() override;
    void Describe(Fields& fields) override;

private:
    Ref<CurrencyView> InitialiseForCurrencyType(const std::string& id) const;

    std::vector<Ref<CurrencyView>> currencyItemViews;
    Ref<SceneObject> settingButton;
    std::optional<std::vector<Ref<CurrencyView>>> initialised;
    bool hideUI = false;  // was asked for before that
};

namespace TopMenuController {
// Returns the scene's top menu.  A scene without one gets a hidden one, so that rewards always have a target to fly to.
TopMenuView& GetTopMenu();
}
