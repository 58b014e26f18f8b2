/*
 * Runs text effects on a label and inspects the glyphs they change, without drawing. The fixture
 * shapes the label's text and passes it to an effect, which may alter the colour and transform of
 * each glyph. Typing and shaking advance with engine steps, while the curve effect depends on a
 * baked curve. Links inside the text choose which letters are animated.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "game/framework/text/CurvedGLMro.h"
#include "game/framework/text/TextAnimatorController.h"

#include <gtest/gtest.h>

namespace {
struct TextEffects : testing::Test {
    Engine engine;
    SceneObject& object = SceneObject::Create("label");
    Label& label = object.Add<Label>();

    TextEffects() { object.Resize({400, 100}); }
    // Shapes the text into a fresh copy on each call, so changes do not add up between checks. The
    // offset is the upper left corner of a text centred on the object: a text 100 wide starts at
    // -50.
    ShapedText Changed(TextEffect& effect) {
        TextStyle style;
        ShapedText text = *label.Shaped(object.Size(), style);
        effect.Change(text, {-text.size.x / 2, text.size.y / 2});
        return text;
    }
};

std::string Visible(const ShapedText& text) {
    std::string result;
    // A glyph hidden by zero alpha is written as a dot, and one without a colour of its own counts
    // as visible.
    for (const ShapedText::Glyph& glyph : text.glyphs)
        result += glyph.color && glyph.color->alpha == 0 ? '.' : text.plain[glyph.character];
    return result;
}
}

TEST_F(TextEffects, TypeALetterAFrameAndTellTheEnd) {
    auto& animator = object.Add<TextAnimatorController>();
    std::string heard;
    animator.OnStartTeletyping.Add(&animator, [&heard] { heard += "start "; });
    animator.OnStopTeletyping.Add(&animator, [&heard] { heard += "stop "; });
    animator.OnAnimationsCompletedDelegate.Add(&animator, [&heard] { heard += "done "; });
    label.text = "a <link=\"Teletype\">bcd</link> e <link=\"Jitter\">f</link>";
    engine.Step();
    EXPECT_EQ(Visible(Changed(animator)), "a ... e f");
    // The first step typed nothing yet, and these two bring one letter each: b and c.
    for (int i = 0; i < 2; ++i) engine.Step();
    EXPECT_EQ(Visible(Changed(animator)), "a bc. e f");
    // Replacing the text halfway ends the old typing with "stop" but without "done", since those
    // animations were not completed. The new "start" follows on a later step.
    label.text = "<link=\"Teletype\">other</link>";
    EXPECT_EQ(Visible(Changed(animator)), ".....") << "also in the frame in which it is set";
    engine.Step();
    EXPECT_EQ(Visible(Changed(animator)), ".....");
    EXPECT_EQ(heard, "start stop ");
    engine.Step();
    animator.CompleteAnimations();
    EXPECT_EQ(Visible(Changed(animator)), "other");
    for (int i = 0; i < 5; ++i) engine.Step();
    EXPECT_EQ(heard, "start stop start stop done ");
    label.text = "<link=\"Teletype\">skipped</link>";
    // Completing before the new text has had a step must still count for it, so no letter is
    // hidden afterwards.
    animator.CompleteAnimations();
    engine.Step();
    EXPECT_EQ(Visible(Changed(animator)), "skipped");
}

TEST_F(TextEffects, ShakeUntilTheyAreCompleted) {
    auto& animator = object.Add<TextAnimatorController>();
    label.text = "a<link=\"Jitter\">b</link>";
    bool isDone = false;
    animator.OnAnimationsCompletedDelegate.Add(&animator, [&isDone] { isDone = true; });
    for (int i = 0; i < 10; ++i) engine.Step();
    // This term of the transform is zero for a letter that stands straight, so it tells whether
    // the letter is turned.
    auto isMoved = [&](std::size_t letter) { return Changed(animator).glyphs[letter].move.xy != 0; };
    EXPECT_FALSE(isMoved(0));
    EXPECT_TRUE(isMoved(1));
    EXPECT_FALSE(isDone);
    // Shaking has no end of its own, so "done" comes after this call and not before.
    animator.CompleteAnimations();
    engine.Step();
    EXPECT_FALSE(isMoved(1));
    EXPECT_TRUE(isDone);
}

TEST_F(TextEffects, LettersStandOnTheCurve) {
    auto& curve = object.Add<BezierCurve>();
    // The four points lie on the line y = x + 200. The curve is therefore straight, rises by 45
    // degrees and has its middle at (0, 200), where the second of three letters must stand.
    curve.PointA = {-200, 0}, curve.PointB = {-100, 100}, curve.PointC = {100, 300}, curve.PointD = {200, 400};
    // The points must be set before baking, as the baked copy is what later lookups read.
    curve.BakeCurvePoints();
    auto& curved = object.Add<CurvedGLMro>();
    curved.Curve = &curve;
    label.text = "iii";
    auto places = [&] {
        ShapedText text = Changed(curved);
        std::vector<Vec2> result;
        // A glyph's place is its cell centre at half the text height, sent through its transform
        // and then moved by the same offset that the effect was given.
        for (auto& glyph : text.glyphs)
            result.push_back(glyph.move * Vec2{glyph.cell.Center().x, -text.size.y / 2}
                             + Vec2{-text.size.x / 2, text.size.y / 2});
        EXPECT_NEAR(text.glyphs[0].move.xx, std::sqrt(0.5f), 0.01f);  // turned by 45 degrees
        return result;
    };
    EXPECT_NEAR(places()[1].x, 0, 1);
    EXPECT_NEAR(places()[1].y, 200, 1);
    float narrow = places()[2].x - places()[0].x;
    curved.FitInCurve = true;
    // Fitting spreads the letters along the whole curve instead of keeping their usual distance.
    EXPECT_GT(places()[2].x - places()[0].x, narrow * 5);
    TextStyle style;
    ShapedText aside = *label.Shaped(object.Size(), style);  // as in a label whose text stands at its right end
    Vec2 upperLeft = {150, 0};
    curved.Change(aside, upperLeft);
    // The middle letter is still near x 0 although the text starts at 150, so the curve decides
    // the place and not the label's alignment.
    EXPECT_NEAR((aside.glyphs[1].move * Vec2{aside.glyphs[1].cell.Center().x, -aside.size.y / 2} + upperLeft).x, 0, 5);
    // Half way is y 200 and the end is 400, so 1.5 lies another 200 further along the end's
    // direction.
    EXPECT_NEAR(curve.GetBakedBalancedApproximateCoordinates(1.5f).y, 600, 1);  // straight on
}
