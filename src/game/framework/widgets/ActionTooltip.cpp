/*
 * Fills a row of buttons with the texts of the offered actions and stands the bubble next to the
 * pressed row. Offer finds the nearest tooltip and hands over to Show, a click goes through Run,
 * and Update hides the bubble on a later release.
 */
#include "ActionTooltip.h"

#include "engine/Engine.h"

void ActionTooltip::Created() {
    for (std::size_t index = 0; index < tooltipButtons.size(); ++index)
        tooltipButtons[index]->click.Add(this, [this, index] { Run(index); });
}

void ActionTooltip::Show(const SceneObject& row, std::vector<Action> newActions) {
    actions = std::move(newActions);
    frameOfOpening = Engine::Current().frame;
    Object().SetActive(true);
    // Buttons beyond the number of actions are hidden, and actions beyond the number of buttons
    // get none.
    for (std::size_t index = 0; index < tooltipButtons.size(); ++index) {
        const bool isUsed = index < actions.size();
        tooltipButtons[index]->Object().SetActive(isUsed);
        if (isUsed) tooltipButtons[index]->Object().GetInChildren<Label>(true)->text = actions[index].text;
    }
    Object().LayOut();
    const Rect place = row.Bounds();
    // A row from 900 to 1000 and a bubble 150 high need 1150; if the parent ends at 1100, the
    // bubble hangs from 900 instead.
    const bool isBelow =
        place.Max().y + Object().height > Object().Parent()->Bounds().Max().y;  // else there is no room
    Object().pivot.y = isBelow ? 1 : 0;
    bubble->scaleY = isBelow ? -1 : 1;  // its tip shows to the row
    Object().SetPosition({place.Center().x, isBelow ? place.Min().y : place.Max().y});
}

void ActionTooltip::Offer(const SceneObject& row, std::vector<Action> actions) {
    for (const SceneObject* above = row.Parent(); above; above = above->Parent())
        for (const SceneObject* child : above->Children())
            if (auto tooltip = child->Get<ActionTooltip>()) return tooltip->Show(row, std::move(actions));
    actions.at(0).run();
}

void ActionTooltip::Run(std::size_t index) {
    // The function is copied and the bubble hidden before it runs, so an action may open the
    // tooltip again with other actions.
    const std::function<void()> run = index < actions.size() ? actions[index].run : nullptr;
    Hide();
    if (run) run();
}

// The release that has opened it does not count.
void ActionTooltip::Update(float) {
    Engine& engine = Engine::Current();
    const bool isReleased =
        std::ranges::any_of(engine.input.touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
    if (isReleased && engine.frame != frameOfOpening) Hide();
}

void ActionTooltip::Describe(Fields& fields) {
    fields("tooltipButtons", tooltipButtons).Required();
    fields("bubble", bubble).Required();
}
