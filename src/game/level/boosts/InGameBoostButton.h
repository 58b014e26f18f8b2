#pragma once
#include "BoostButton.h"
#include "InGameBoostDarkenLayer.h"
#include "game/match/MatchGameController.h"

// A tool below the board.  The next tap uses the chosen one instead of making a move; of one that the player has not
// there are more to buy.
class InGameBoostButton : public BoostButton {
public:
    bool IsUnlimited = false;  // in this level

    void SetUp(MatchGameController& match);  // of a new level; a boost that the game does not know stays locked
    void SetInteractable(bool interactable) { button->interactable = interactable; }
    void UpdateQuantityVisual();
    void OnPressed();
    void Select();  // not before its clip "Deselected" has called this:
    void ResetCanvasSorting() { Object().order.reset(); }
    void Deselect();

    void Update(float) override;
    void Disabled() override { StopSelectedSound(); }
    void Describe(Fields& fields) override;

private:
    bool CanBeUsed() const override { return quantity > 0 || IsUnlimited; }
    void OnBought();
    void OnItemChanged(const std::string& item);
    void StopSelectedSound();

    Ref<Button> button;
    Ref<SceneObject> unlimitedImage;
    Ref<InGameBoostDescriptionPanel> descriptionPanel;
    Ref<InGameBoostDarkenLayer> darkenLayer;
    int canvasSortOrderWhenSelected = 11;
    std::string audioSelectedStateLoop = "gameplay/boostButton_shineLoop";

    MatchGameController* match = nullptr;
    const InGameBoostEntityData* boostData = nullptr;
    bool isSelectedAudioPlaying = false;
};
