#pragma once
#include "engine/Scene.h"
#include "game/records/ItemQuantity.h"

class Image;
class Label;

// The prize of a mini-game: how many of it, or for how long.
class TimeAttackRewardView : public Component {
public:
    void Setup(const ItemQuantity& payout);
    void Describe(Fields& fields) override;

private:
    Ref<Image> rewardImage;
    Ref<SceneObject> quantityContainer, timeContainer;
    Ref<Label> quantityText, timeText;
};
