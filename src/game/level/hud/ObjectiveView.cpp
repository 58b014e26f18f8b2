/*
 * Shows one goal of the level as an icon with a counter, and animates its changes. UpdateView
 * stores a new amount at once, but the text changes only when the punch animation ends, in
 * OnPunched. That is also where a goal becomes complete or opens again.
 */
#include "ObjectiveView.h"

#include "engine/Engine.h"

void ObjectiveView::Initialise(int count, const std::string& picture, bool isCompleteWhenNoneLeft) {
    icon->picture = picture;
    icon->SetEnabled(!picture.empty());
    SetObjectiveText(count);
    isComplete = count < 1 && isCompleteWhenNoneLeft;
}

// Initialise has to come first, as it decides whether the goal starts out complete.
void ObjectiveView::Started() {
    if (isComplete) TriggerAnimation("CompleteInstant");
}

void ObjectiveView::SetObjectiveText(int count) {
    Amount = count;
    objectiveCounter->text = std::to_string(count);
}

void ObjectiveView::UpdateView(int count) {
    if (count != Amount) SetObjectiveCounter(count);
}

void ObjectiveView::SetObjectiveCounter(int count) {
    if (count < Amount) Engine::Current().sounds.Play("gameplay/objective_collect");
    Amount = count;
    // Changes during a punch start no second one: going from 5 to 4 and then to 3 plays once and
    // ends by showing 3.
    if (!std::exchange(isPunching, true)) TriggerAnimation("Punch", [this] { OnPunched(); });
}

// What spreads can open a goal again.
void ObjectiveView::OnPunched() {
    isPunching = false;
    bool wasComplete = std::exchange(isComplete, Amount < 1);
    if (isComplete != wasComplete) TriggerAnimation(isComplete ? "Complete" : "Reopen");
    if (!isComplete) SetObjectiveText(Amount);
}

void ObjectiveView::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("icon", icon).Required();
    fields("objectiveCounter", objectiveCounter).Required();
}
