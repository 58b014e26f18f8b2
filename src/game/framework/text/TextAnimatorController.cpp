/*
 * Reveals and shakes the linked letters of a label. Update keeps the state: it notices a new text,
 * counts typed letters and renews the random moves. Change applies that state to the glyphs,
 * hiding those not yet typed and moving those that shake.
 */
#include "TextAnimatorController.h"

static constexpr float lettersPerSecond = 60, jitterDelay = 0.1f, mostTranslation = 0.25f, mostDegrees = 5;

// Goes link by link, and `end` is exclusive. Counting and hiding both use this order, so the
// numbers of the letters agree.
static void EachLinked(ShapedText& text, const char* id, const std::function<void(ShapedText::Glyph& glyph)>& visit) {
    for (const ShapedText::Link& link : text.links)
        for (ShapedText::Glyph& glyph : text.glyphs)
            if (link.id == id && glyph.character >= link.begin && glyph.character < link.end) visit(glyph);
}

bool TextAnimatorController::FollowLabel() {
    Ref<Label> label = Object().Get<Label>();
    if (label->Words() == cachedText) return false;
    // A text replaced in the middle of typing still gets its stop event, so each start has one.
    if (std::exchange(isTyping, false)) OnStopTeletyping.Raise();
    cachedText = label->Words();
    typedLetters = 0;
    isCompleted = false;
    TextStyle style;
    ShapedText text = *label->Shaped(Object().Size(), style);
    linkedLetters = 0;
    EachLinked(text, "Teletype", [this](auto&) { ++linkedLetters; });
    hasJitter = std::ranges::count(text.links, "Jitter", &ShapedText::Link::id) > 0;
    return true;
}

void TextAnimatorController::Update(float seconds) {
    // The update that finds a new text types nothing yet.
    if (!FollowLabel()) Type(seconds);
    jitterAge += seconds;
    if (jitterAge > jitterDelay) {
        jitterAge = 0;
        jitter.resize(64);
        for (Transform& move : jitter)
            move = Transform::Of({random.NextSingle(-mostTranslation, mostTranslation),
                                  random.NextSingle(-mostTranslation, mostTranslation)},
                                 random.NextSingle(-mostDegrees, mostDegrees));
    }
}

void TextAnimatorController::Type(float seconds) {
    bool wasTyping = isTyping;
    isTyping = typedLetters < float(linkedLetters);
    if (isTyping) typedLetters += seconds * lettersPerSecond;
    // Events are raised only when the state flips. At 60 letters a second, 30 letters take half a
    // second, and the stop comes in the update after the last one.
    if (isTyping != wasTyping) (isTyping ? OnStartTeletyping : OnStopTeletyping).Raise();
    // Shaking has no end of its own, so a text with it completes only once that is stopped.
    if (isTyping || isCompleted || (hasJitter && !isJitterStopped)) return;
    isCompleted = true;
    OnAnimationsCompletedDelegate.Raise();
}

void TextAnimatorController::CompleteAnimations() {
    // Takes in a changed text first; otherwise the next update would find it and set the typed
    // letters back to 0.
    FollowLabel();
    typedLetters = float(linkedLetters);
    if (hasJitter) isJitterStopped = true;
}

void TextAnimatorController::Change(ShapedText& text, Vec2) {
    float shown = Object().Get<Label>()->Words() == cachedText ? typedLetters : 0;  // set after this frame's update
    std::size_t place = 0;
    EachLinked(text, "Teletype", [&](ShapedText::Glyph& glyph) {
        // Counts from 1: with 2.5 letters typed the first two show and the third is transparent.
        if (float(++place) > shown) glyph.color = Color{0, 0, 0, 0};
    });
    if (isJitterStopped || jitter.empty()) return;
    EachLinked(text, "Jitter", [&](ShapedText::Glyph& glyph) {
        Vec2 middle = glyph.letter.where.Center();
        // Turns the letter around its own middle. The moves repeat after 64 letters.
        glyph.move = Transform::Of(middle) * jitter[++place % jitter.size()] * Transform::Of(middle * -1) * glyph.move;
    });
}

void TextAnimatorController::Describe(Fields& fields) {
    fields("OnStartTeletyping", OnStartTeletyping);
    fields("OnStopTeletyping", OnStopTeletyping);
    fields.Operation("CompleteAnimations", &TextAnimatorController::CompleteAnimations);
}
