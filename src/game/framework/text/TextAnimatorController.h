#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Widgets.h"

// Animates parts of the text on the same object:
//   <link="Teletype">appears letter by letter</link>   <link="Jitter">shakes</link>
class TextAnimatorController : public TextEffect {
public:
    Event<> OnStartTeletyping, OnStopTeletyping;
    Event<> OnAnimationsCompletedDelegate;  // once for each text

    // Shows all letters at once, and ends the shaking for good.
    void CompleteAnimations();

    void Update(float seconds) override;
    void Change(ShapedText& text, Vec2) override;
    void Describe(Fields& fields) override;

private:
    bool FollowLabel();  // true: it has a new text
    void Type(float seconds);
    std::string cachedText;
    std::size_t linkedLetters = 0;
    float typedLetters = 0;
    bool isTyping = false, hasJitter = false, isJitterStopped = false, isCompleted = false;

    std::vector<Transform> jitter;  // of one letter after another
    float jitterAge = 0;
    RandomNumberProvider random;
};
