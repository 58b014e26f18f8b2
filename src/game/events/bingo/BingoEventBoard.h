#pragma once
#include "BingoEvent.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

// A square of the card: its number, and once that is called a cupcake.
class BingoBoardSpace : public Component {
public:
    void Setup(const BingoEvent& shown, int number, int cupcake);
    void PlaceCupcake(bool isSeen);
    void ShowAsWon();
    void PlayIdleFlourish();
    bool HasCupcake() const { return cupcake->IsActiveSelf(); }
    void Describe(Fields& fields) override;

private:
    Ref<const BingoEvent> event;
    int cupcakeId = 0;
    Ref<Image> tile, shadow, card;
    Ref<Label> openNumber, cupcakeNumber;
    Ref<SceneObject> cupcake, wonTile;
    Ref<Animator> tileAnimator, cupcakeAnimator;
};

// The player's card.  It is dealt when it is first shown.
class BingoEventBoard : public Component {
public:
    void Setup(BingoEvent& event);
    void AddCupcakeToBoard(int number);
    void ShowPattern(const BingoCard::CompletedPatternData& pattern);
    Ref<BingoBoardSpace> SpaceOf(int number) const;  // none: it is not on the card
    int CupcakeOf(int number) const;
    void Enabled() override { StartRoutine(Flourish()); }
    void Describe(Fields& fields) override;

private:
    Routine Flourish();  // now and then a cupcake moves
    Ref<BingoEvent> event;
    std::vector<Ref<BingoBoardSpace>> spaces;  // by their places on the card
    Template<BingoBoardSpace> bingoBoardSpacePrefab;
    float IdleAnimationMinInterval = 0.6f, IdleAnimationMaxInterval = 1.6f;
    RandomNumberProvider random;
};
