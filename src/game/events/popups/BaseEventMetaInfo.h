#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/events/SharedEvent.h"

// An event's item among those that a level's popups show as won or at stake.  While a double reward runs for that
// event, a badge comes in and the number counts up.
class BaseEventMetaInfo : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/BaseEventMetaInfo";
    static WinLoseItem ItemOf(const SharedEvent& event, const std::string& picture, int quantity);

    struct Badge {
        std::string ground, multiplier;  // pictures of the double reward, if one runs
    };
    void Setup(const std::string& picture, int shown, int multiplied, const Badge& badge);
    void Describe(Fields& fields) override;

private:
    void ShowQuantity(int count);
    void OnShow();
    void OnStartCountingUp() { StartRoutine(CountUp()); }
    Routine CountUp();

    Ref<Image> image, multiplierGround, multiplierImage;
    Ref<Label> quantityText;
    Ref<SceneObject> doubleRoot;
    Ref<Animator> doubleAnimator, quantityAnimator;
    float rewardMultiplyDelay = 0.6f;
    int quantity = 0, target = 0;
};
