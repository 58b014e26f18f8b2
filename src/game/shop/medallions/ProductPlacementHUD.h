#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/menu/services/IProductPlacements.h"

// The medallion of the partners' products, one after another.  It hides when there is none.  The one that it
// shows stands in the kitchen, too.
class ProductPlacementHUD : public Component {
public:
    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void Hide();
    void ShowNext();
    void SetProductPlacement(std::size_t index);
    void OpenPopup();
    std::size_t NextIndex() const { return (currentIndex + 1) % products.size(); }
    bool IsAnyUnseen() const;

    Ref<IProductPlacements> placements;
    std::vector<IProductPlacements::Product> products;
    std::size_t currentIndex = 0;
    float showTime = 0;
    Ref<Image> productImage;
    Ref<SceneObject> newTag;
    Ref<Animator> animator;
};
