#pragma once
#include "Widgets.h"

ENUM(EntryContent, Text, Letter, Integer, Decimal, Password);

// A field into which the player types or pastes (data/Frames/TextEntry.xml).  It has the keyboard from a tap on it to
// the next one elsewhere, or until Enter submits the text.  Ctrl+A marks all of it.  Its limits apply to the player's
// input, not to SetText.
class TextEntry : public TouchTarget {
public:
    std::string text, hint;
    // In a letter, Enter begins a new line.  A decimal has a point in every language, and a password shows as dots.
    EntryContent content = EntryContent::Text;
    int longest = 0;    // in characters; 0 is endless
    int mostBytes = 0;  // the same as UTF-8
    bool AllowEmojis = true;
    bool wraps = false;   // else it is one line, and pasted line breaks become spaces
    float maxHeight = 0;  // up to which it grows with its lines, away from its pivot
    Ref<Label> label;
    Ref<SceneObject> caret;      // a child of the label; it blinks behind the last letter
    Ref<SceneObject> underline;  // the same; of what is marked, or of letters that are still being put together
    Event<std::string> changed, submitted, selected, deselected;

    void SetText(std::string text);  // raises no event
    // Which only one entry has; on a phone the keyboard comes and goes with it.  Its object's animator has it as the
    // parameter "isSelected".
    void SetFocus(bool focused);
    bool IsFocused() const { return isFocused; }
    static bool IsAnyFocused();  // then the back key ends the writing, for the whole of this frame's Update
    void TouchEnded(Vec2 point) override;
    void Started() override { Show(); }
    void Update(float seconds) override;
    void LateUpdate(float seconds) override;
    void Arrange() override;
    void Disabled() override { SetFocus(false); }
    void Describe(Fields& fields) override;

private:
    void Take(const Input& input);
    void Append(std::string_view letters);
    std::string_view Filtered(std::string_view letter) const;
    void Show();
    void Grow(float textHeight);
    void Scroll(const ShapedText& shaped);
    void PlaceCaret(const ShapedText& shaped);
    void PlaceUnderline(const ShapedText& shaped);
    void TellPlaceOfCaret();
    bool isFocused = false;
    bool isMarked = false;  // all of the text
    std::string composed;   // is shown behind the text, and not yet part of it
    Rect toldPlace;         // of the caret
    float restTime = 0;     // since the last letter
    float grown = 0;        // beyond the height that the screen gave it
};
