#pragma once
#include "engine/Widgets.h"
#include "game/menu/IPlayerLivesController.h"

class TimerLabel;

// The panel of the lives popup.  It follows the lives and the inbox: while lives are missing it shows when the next
// one comes and the ways to get more; otherwise that they are full, or how long they are unlimited.
class OutOfLivesController : public Component {
public:
    void Refresh();
    void ShowSample();  // as if no life were left; it follows nothing afterwards

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    struct Shown {
        PlayerLivesMode mode;
        int lives, gifts, refillCost;
        bool operator==(const Shown&) const = default;
    };
    static Shown ReadState();
    void Show(const Shown& state);
    void ShowOffers(bool areNeeded);
    void StartTimers();

    Ref<Label> livesNumber, refillCost, inboxLivesLabel;
    Ref<TimerLabel> timeUntilNextLife, timeUntilEndOfInfiniteLives;
    std::vector<Ref<SceneObject>> notFullView, fullView, unlimitedView;
    Ref<SceneObject> inboxLives, adLives;
    std::string refillLocKey, inboxLivesLocKey;
    std::optional<Shown> shown;
};
