#pragma once
#include "BoostButton.h"
#include "game/match/MatchGameController.h"

class DarkenLayerController;

// Says what the chosen boost does, and dims the kitchen round the board.
class InGameBoostDescriptionPanel : public AnimatedGameComponent {
public:
    Event<> OnShow, OnHide;
    void ShowPanel(const InGameBoostEntityData& boost, const std::string& picture);
    void HidePanel();
    void Describe(Fields& fields) override;

private:
    Ref<Label> titleText, descriptionText;
    Ref<Image> boostIcon;
    Ref<DarkenLayerController> darkenLayer;
};

// A tool below the board.  The next tap uses the chosen one instead of making a move; of one that the player has not
// there are more to buy.
class InGameBoostButton : public BoostButton {
public:
    void SetUp(MatchGameController& match);  // of a new level
    void SetInteractable(bool interactable) { button->interactable = interactable; }
    void OnPressed();

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void Select() override;
    void Deselect();
    bool IsUnlimited() const override { return isUnlimited; }

    Ref<Button> button;
    Ref<SceneObject> unlimitedImage;
    Ref<InGameBoostDescriptionPanel> descriptionPanel;

    MatchGameController* match = nullptr;
    const InGameBoostEntityData* boost = nullptr;
    bool isUnlimited = false;
};
