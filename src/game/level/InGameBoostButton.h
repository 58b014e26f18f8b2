#pragma once
#include "engine/Widgets.h"
#include "game/framework/AnimatedGameComponent.h"
#include "game/match/MatchGameController.h"

// Says what the chosen boost does, and dims the kitchen round the board.
class InGameBoostDescriptionPanel : public AnimatedGameComponent {
public:
    Event<> OnShow, OnHide;
    void ShowPanel(const InGameBoostEntityData& boost, const std::string& picture);
    void HidePanel();
    void Describe(Fields& fields) override;

private:
    void Switch(const char* from, const char* to);
    Ref<Label> titleText, descriptionText;
    Ref<Image> boostIcon;
    Ref<::Animator> darkenLayer;
};

// A tool below the board.  The next tap uses the chosen one instead of making a move; of one that the player has not
// there are more to buy.
class InGameBoostButton : public AnimatedGameComponent {
public:
    enum class ButtonState { Normal, Locked, Selected };

    void SetUp(MatchGameController& match);  // of a new level
    void SetInteractable(bool interactable) { button->interactable = interactable; }
    ButtonState State() const { return state; }
    void OnPressed();

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void Select();
    void Deselect();
    void BuyMore();
    void OnItemChanged(const std::string& item);
    void SetVisualState();

    std::string currencyID;
    Ref<Button> button;
    Ref<SceneObject> unlockedPanel, lockedPanel, counterBadge, addMorePanel, selectedTick, unlimitedImage;
    Ref<Label> quantityText;
    Ref<Image> boostImage, card;
    Ref<InGameBoostDescriptionPanel> descriptionPanel;

    MatchGameController* match = nullptr;
    const InGameBoostEntityData* boost = nullptr;
    ButtonState state{};
    bool isUnlimited = false, hasOpenedBuyPopup = false;
    int quantity = 0;
};
