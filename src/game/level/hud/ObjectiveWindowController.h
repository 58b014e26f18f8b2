#pragma once
#include "ObjectivesDisplay.h"
#include "StarBarController.h"

// What stands above the board: the moves that are left, the goals and the stars.
class ObjectiveWindowController : public AnimatedGameComponent {
public:
    static constexpr int kNumberOfMovesForInfinite = -1;

    void SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content);
    void SetupStarBar(Level& level) { starBarController->Initialize(level); }
    void SetMoveCounter(int count);
    void SetDebugMoveCounter(int count) { ShowMoves(count, false); }
    void ClaimObjective(NumericID objective) { display->ClaimObjective(objective); }
    void UnclaimObjective(NumericID objective) { display->UnclaimObjective(objective); }
    void ClearObjectives() { display->ClearObjectives(); }

    std::optional<Vec2> GetLocationOfObjectiveView(NumericID objective) const;  // on the canvas
    SceneObject& MoveCounterTransform() const { return moveCounter->Object(); }
    StarBarController& StarBar() { return *starBarController; }

    void Describe(Fields& fields) override;

private:
    void ShowMoves(int count, bool isInfinite);

    Ref<Label> moveCounter;
    Ref<SceneObject> infinitySymbol;
    Ref<Image> moveRing;  // the part of the moves that is left
    Ref<ObjectivesDisplay> display;
    Ref<StarBarController> starBarController;
    int mostMoves = 0, shownMoves = 0;
};
