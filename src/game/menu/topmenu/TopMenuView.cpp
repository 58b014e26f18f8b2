/*
 * Starts the counters of a scene and lets others find them by currency type. Created initialises
 * the views and collects them in initialised; before that, FindView returns nothing and
 * SetCurrencyItemsState merely remembers the wish in hideUI. GetTopMenu supplies a menu where the
 * scene has none.
 */
#include "TopMenuView.h"

#include "engine/Engine.h"
#include "engine/Screen.h"

static constexpr std::string_view currencyIDs[] = {"Coin",
                                                   "Heart",
                                                   "SideMapTickets",
                                                   "KitchenCash",
                                                   "InGameBoostDamageCell",
                                                   "InGameBoostDamageRow",
                                                   "InGameBoostDamageColumn",
                                                   "InGameBoostShuffle"};

// Returns the first match and skips empty entries; null means that no view has the type.
static Ref<CurrencyView> First(const std::vector<Ref<CurrencyView>>& views, const std::string& type) {
    auto found = std::ranges::find_if(views, [&](auto& view) { return view && view->CurrencyType() == type; });
    return found == views.end() ? nullptr : *found;
}

void TopMenuView::Created() {
    initialised.emplace();
    // Views are looked up again by type, so each type should occur once in currencyItemViews: a
    // second "Coin" would resolve to the first.
    for (auto& view : currencyItemViews) initialised->push_back(InitialiseForCurrencyType(view->CurrencyType()));
    // Applies a request to hide that came before the views were ready.
    if (hideUI) SetCurrencyItemsState(false);
}

Ref<CurrencyView> TopMenuView::InitialiseForCurrencyType(const std::string& id) const {
    if (std::ranges::count(currencyIDs, id) == 0) throw std::invalid_argument("No factory method for the id " + id);
    Ref<CurrencyView> view = First(currencyItemViews, id);
    view->Initialise();
    return view;
}

Ref<ICurrencyVfxTargetButton> TopMenuView::FindView(const std::string& type) const {
    return initialised ? First(*initialised, type) : nullptr;
}

void TopMenuView::SetCurrencyItemsState(bool areShown) {
    hideUI = !areShown;
    // SetActive is virtual, so a counter such as KitchenCashView may stay hidden although areShown
    // is true.
    if (initialised)
        for (auto& view : *initialised) view->SetActive(areShown);
}

void TopMenuView::HideAllViews() {
    SetCurrencyItemsState(false);
    if (settingButton) settingButton->SetActive(false);
}

void TopMenuView::Describe(Fields& fields) {
    fields("currencyItemViews", currencyItemViews).Required();
    fields("settingButton", settingButton);
}

TopMenuView& TopMenuController::GetTopMenu() {
    Engine& engine = Engine::Current();
    if (auto menu = engine.Root().GetInChildren<TopMenuView>()) return *menu;
    Ref<SceneObject> scene = engine.scenes.Find(engine.scenes.ActivePath());
    auto menu = LoadObject(TopMenuView::Path, scene.Get())->GetInChildren<TopMenuView>();
    // Works whether or not Created has run: the views are hidden now, or hideUI makes Created hide
    // them.
    menu->HideAllViews();
    return *menu;
}
