#pragma once
// What screens are built of.
#include "Painter.h"
#include "Text.h"
#include "TextMagnification.h"
#include "Touches.h"
#include "Words.h"

ENUM(Fill, Whole, Right, Up, Clockwise);  // which way a picture fills up

class Image : public Component {
public:
    std::string picture;
    std::shared_ptr<const Picture>
        sprite;  // in place of that: one that is no part of the game, as the face of a player
    Color color;
    Blend blend = Blend::Normal;
    Fill fills = Fill::Whole;
    float fill = 1;
    bool blocks = false;  // touches end here

    std::shared_ptr<const Picture> Shown() const;
    std::optional<Vec2> PreferredSize(float width) override;
    void Draw(Painter& painter, const Rect& rect) override;
    bool Covers(Vec2 point) const override;
    void Describe(Fields& fields) override;
};

// The look of a text by name, from data/Settings/TextStyles.json; a label may change each part of it.
struct NamedTextStyle {
    std::string font = "Quicksand Bold";
    float size = 38;
    Color color = {75, 33, 66, 255};
    float outline = 0, outlineDrop = 0;  // parts of the size
    Color outlineColor;
    void Describe(Fields& fields);
};

// Changes how the label on the same object is drawn: colours and moves of its letters, each time anew.
class TextEffect : public Component {
public:
    virtual void Change(ShapedText& text, Vec2 upperLeft) = 0;  // the corner of the text, in the object's space
};

class Label : public Component {
public:
    // What it shows, or the key of it: "Info[Level]" shows the words of that key in the player's language, with the
    // parameters in their places.
    std::string text;
    TextParameters parameters;
    bool hasMarks = true;  // false for what players write: it is no key, and no mark in it is read
    bool AllowEmojis = true;
    std::string LocaleKey;  // set like a text of this language, though the words are those of the game's
    std::string style = "Sentence";
    std::optional<float> size;
    std::optional<Color> color, outlineColor;
    Align align = Align::Center;
    float lineSpacing = 1;
    bool wraps = true;
    float smallest = 0.7f;  // shrinks to this part of its size before it wraps

    void LocaliseWithKey(std::string key, TextParameters parameters = {});
    void Localise(TextParameters parameters) { this->parameters = std::move(parameters); }
    const std::string& Words();  // as shown

    std::string LinkAt(Vec2 point);  // the id of <link="id">; in the object's space

    std::shared_ptr<const ShapedText> Shaped(Vec2 room, TextStyle& style);
    std::optional<Vec2> PreferredSize(float width) override;
    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    Vec2 UpperLeft(const Rect& rect, const ShapedText& shaped) const;
    TextStyle Style() const;
    struct Found {  // the words, and what for
        std::string text;
        TextParameters parameters;
        int version = -1;
        std::string words;
    } found;
    TextMagnification magnification;
};

class Button : public TouchTarget {
public:
    bool interactable = true;
    std::string sound = "ui/select";
    std::string offPicture;  // of its image while it cannot be pressed
    Event<> click, pressed, released;

    void Press();  // as if tapped
    void TouchBegan(Vec2 point) override;
    void TouchEnded(Vec2 point) override;
    void TouchCancelled() override;
    void Animate(float seconds) override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    void Lift();
    bool isDown = false;
    float moved = 1;  // how far the motion after a press or release has come
    std::string onPicture;
};

// A button that switches between on and off, and sets the parameter "isOn" of its object's animator.  Below a
// ToggleGroup it is one choice of several.
class Toggle : public Button {
public:
    bool isOn = false;
    bool joinsGroup = true;
    Event<bool> changed;  // by the player, also when another toggle of the group was chosen

    void SetIsOn(bool value);  // raises no event, neither here nor in the group
    void Created() override;
    void Enabled() override;
    void Describe(Fields& fields) override;

private:
    void OnClick();
};

// A value within a range that the player drags sideways.
class Slider : public TouchTarget {
public:
    float value = 0, minValue = 0, maxValue = 1;
    bool wholeNumbers = false;
    Ref<SceneObject> handle;
    Ref<Image> bar;
    Event<float> changed;  // by the player

    void SetValue(float value);  // clamps and rounds it; raises no event
    void SetRange(float min, float max);
    float NormalizedValue() const;  // 0 at the left end, 1 at the right
    void Started() override { SetValue(value); }
    void TouchBegan(Vec2 point) override { TouchMoved(point); }
    void TouchMoved(Vec2 point) override;
    bool WantsDrag(Vec2 distance) const override { return std::abs(distance.x) > std::abs(distance.y); }
    void Describe(Fields& fields) override;
};

// Shows a part of its first child, which is moved by drags and the wheel and glides on.
class ScrollView : public TouchTarget {
public:
    bool isHorizontal = false, isVertical = true, glides = true;
    Event<> dragBegan, dragEnded;
    Event<> stopped;       // the content rests after a drag or the wheel
    Event<Vec2> scrolled;  // the position

    Vec2 Position() const;  // 0 to 1 from the lower left corner: a list begins at y = 1; 0 where all is seen
    void SetPosition(Vec2 position);
    void SetOffset(Vec2 offset);  // of the content, in its pixels, from the upper left corner
    Vec2 Offset() const { return offset; }
    Vec2 Range() const;  // the largest offset
    SceneObject* Content() const;
    bool IsDragging() const { return isDragging; }
    Vec2 Speed() const { return speed; }  // of the offset, in pixels a second
    void SetSpeed(Vec2 value) { speed = value; }

    bool WantsDrag(Vec2 distance) const override;
    void TouchBegan(Vec2 point) override;
    void TouchMoved(Vec2 point) override;
    void TouchEnded(Vec2) override { EndTouch(); }
    void TouchCancelled() override { EndTouch(); }
    void Created() override;
    void Update(float seconds) override;
    void Disabled() override;
    void Arrange() override;
    void Describe(Fields& fields) override;

protected:
    float slowest = 5;  // the content does not glide below that speed

private:
    void EndTouch();
    void TakeWheel();
    Vec2 offset, speed, start, last, dragged;
    bool isHeld = false, isDragging = false, isMoving = false;
};

void RegisterEngineTypes(Types& types);
