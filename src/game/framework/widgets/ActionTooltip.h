#pragma once
#include "engine/Widgets.h"

// A bubble with up to three buttons, which stands over the row that was pressed, or below the topmost ones: "Profile",
// "Report".  It goes with the next release of a finger, wherever that is; a button below it gets the release first.
class ActionTooltip : public Component {
public:
    struct Action {
        std::string text;  // the key of a localised text
        std::function<void()> run;
    };
    void Show(const SceneObject& row, std::vector<Action> actions);
    // In the nearest bubble above that row in its screen.  Where there is none, the first action runs at once.
    static void Offer(const SceneObject& row, std::vector<Action> actions);
    void Hide() { Object().SetActive(false); }

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void Run(std::size_t index);
    std::vector<Action> actions;
    std::vector<Ref<Button>> tooltipButtons;
    Ref<SceneObject> bubble;
    int frameOfOpening = 0;
};
