#pragma once
#include "RecipePanelController.h"

// Two recipes in an open book.  The bookmark between them carries the lower of their medals.
class RecipeBookPairController : public Component {
public:
    struct Side {
        const Recipe* recipe = nullptr;
        RecipeContextTransformationData place = {};
    };
    void SetupPanels(const std::string& nameKey, const Side& left, const Side& right);
    RecipePanelController& Panel(int side) const { return *(side == 0 ? Panel1 : Panel2); }
    Ref<RecipePanelController> FindPanel(const std::string& dishId) const;

    void CheckBothRecipesForUnlockAnimations();
    bool ShouldPlayMedallionUpgrade() const { return SharedMedal() != shownMedal; }
    void PlayMedallionUpgrade();

    void Describe(Fields& fields) override;

private:
    int SharedMedal() const;  // a locked recipe keeps the pair without one
    void ShowMedal(int level);

    Ref<RecipePanelController> Panel1, Panel2;
    Ref<Label> pairTitle;
    Ref<Image> medallion;
    Ref<SceneObject> emptyMedallion;
    int shownMedal = 0;
};
