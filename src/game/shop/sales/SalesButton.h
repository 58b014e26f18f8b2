#pragma once
#include "engine/Widgets.h"
#include "game/settings/records/SaleItem.h"

class SalesController;

// The medallion of the running sale of one kind.  It shows with the sale, in the pictures that came for it.
class SalesButton : public Component {
public:
    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void Setup();
    void ShowArt();
    void UpdateTimer(std::int64_t seconds);
    void OnPressed();

    Ref<SalesController> sales;
    SaleType saleType{};
    Ref<Label> timeLabel, descriptionLabel;
    Ref<SceneObject> ribbon;  // no sale needs to have one
    std::string shownArt;
    std::int64_t shownTime = -1;
};
