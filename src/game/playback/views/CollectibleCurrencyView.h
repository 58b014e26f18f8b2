#pragma once
// The currency of a live event that the player gets for this token.
#include "game/playback/grid/GridView.h"

class CollectibleCurrencyView : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<CollectibleCurrencyView> {
        std::string icon = "currency";  // a part of the view
        void Describe(Fields& fields) override { fields("icon", icon); }
    };
    CollectibleCurrencyView(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override {
        RefreshState(model.GetProperty(Property::CollectibleCurrency, entity));
    }
    void RefreshState(int amount) {
        view.SetPicture(settings.icon, amount > 0 ? view.Board().collectibleCurrencyPicture : "");
    }

private:
    const Settings& settings;
};
