/*
 * Sets a label's text at once, or through a callback handed over with the clip's trigger.
 */
#include "AnimatedText.h"

#include "engine/Widgets.h"

static constexpr auto triggerString = "change";

void AnimatedText::Started() {
    // A value of 2 plays the clip at half speed; 0 must not reach the division.
    if (pulsePerSecond != 0) Animator->speed = 1 / pulsePerSecond;
}

void AnimatedText::SetString(std::string value) { text->text = std::move(value); }

void AnimatedText::SetStringWithAnimation(std::string value) {
    DropAnimationCallbacks(triggerString);  // else the text would lag behind for good
    TriggerAnimation(triggerString, [this, value = std::move(value)] { SetString(value); });
}

void AnimatedText::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("text", text).Required();
    fields("pulsePerSecond", pulsePerSecond);
}
