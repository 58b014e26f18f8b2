#pragma once
#include "engine/Animator.h"

class Image;
class Label;

// The component of Frames/Reward and Frames/Payout. A screen's file may give its `item` and `quantity`.
class RewardView : public Component {
public:
    Ref<Image> icon;
    Ref<Label> quantityText, infiniteTimerText;
    Ref<SceneObject> infiniteTimerRoot, infinitySymbol;

    // The item's picture and its amount. The quantity of an endless item ("Infinite...") is seconds, and shows as a
    // time.
    void Show(const std::string& item, int quantity);

    Ref<SceneObject> CollectionStart() const;     // from where a collected reward flies
    void SetTrigger(const std::string& trigger);  // without clips these two do nothing
    void SetState(const std::string& state);
    void SetScale(float scale) { Object().scale = scale; }
    void Created() override;
    void Describe(Fields& fields) override;

private:
    std::string item;
    int quantity = 0;
    bool isFilled = false;  // by somebody who may have changed the picture since
    Ref<Animator> animator;
};

namespace RewardContainerUtils {
// Distributes rewards over at most `rows` rows, as close to a square as possible.  Returns the count for each row.
std::vector<int> CalculateRewardContainer(int rewards, int rows);
}
