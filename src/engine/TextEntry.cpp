/*
 * Lets the player edit a text at its end, while the entry has the focus. Update hands the engine's
 * input to Take, which edits the text through Append and Filtered; Show then copies it to the
 * label, and Arrange measures the shaped label to grow the box, scroll, and place caret and
 * underline. Letters still being composed are kept apart in `composed` and are shown behind the
 * text. Events are raised after the text has changed, and since their handlers may remove the
 * entry, it is checked through a Ref before the work goes on.
 */
#include "TextEntry.h"

#include "Animator.h"
#include "Emoji.h"
#include "Engine.h"

// Off the front of a text that is not empty.  An emoji is one letter here, however many characters it is made of.
static std::string_view TakeLetter(std::string_view& text) {
    std::string_view whole = text;
    if (std::size_t length = EmojiLength(text))
        text.remove_prefix(length);
    else
        TakeCodePoint(text);
    return whole.substr(0, whole.size() - text.size());
}

static void RemoveLastLetter(std::string& text) {
    std::string_view last;
    // Where letters begin can be told from the front alone, as an emoji may consist of several
    // characters, so this walks the whole text. An empty text stays empty.
    for (std::string_view rest = text; !rest.empty();) last = TakeLetter(rest);
    text.resize(text.size() - last.size());
}

static std::string DotsFor(std::string_view password) {
    std::string dots;
    for (; !password.empty(); TakeLetter(password)) dots += "•";
    return dots;
}

// Counts the bytes that begin a character: "é" is C3 A9 in UTF-8, and A9 is passed over. An emoji
// made of several characters counts as several here, unlike in TakeLetter.
static int CountCharacters(std::string_view text) {
    return int(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

// ---- Input ----

void TextEntry::SetText(std::string newText) {
    text = std::move(newText);
    Show();
}

void TextEntry::SetFocus(bool focused) {
    Engine& engine = Engine::Current();
    Ref<TextEntry> self = this;
    if (focused)
        for (auto& other : engine.Root().GetAll<TextEntry>())
            if (other && other != self) other->SetFocus(false);
    bool wasFocused = std::exchange(isFocused, focused);
    const std::string before = text;
    // Letters still being composed join the text when the focus goes. They are taken out of the
    // engine's input, so that they are not entered again from there.
    if (wasFocused && !focused) Take({.typed = std::exchange(engine.input.composed, "")});  // the keyboard drops it
    if (focused || wasFocused) engine.keyboardWanted.Raise(focused);  // also again: the player may have put it away
    if (self) isMarked = false;
    if (self && text != before) changed.Raise(text);
    if (focused == wasFocused || !self) return;
    restTime = 0;
    composed.clear();
    toldPlace = {};
    Show();
    if (auto animator = Object().Get<Animator>()) animator->SetBool("isSelected", focused);
    (focused ? selected : deselected).Raise(text);
}

bool TextEntry::IsAnyFocused() {
    return std::ranges::any_of(Engine::Current().Root().GetAll<TextEntry>(),
                               [](auto& entry) { return entry->IsFocused(); });
}

void TextEntry::TouchEnded(Vec2 point) {
    if (Covers(point)) SetFocus(true);
}

// What this letter adds to the text: itself, another in its place, or nothing.
std::string_view TextEntry::Filtered(std::string_view letter) const {
    if (content == EntryContent::Integer || content == EntryContent::Decimal) {
        // A comma is taken as a point, and just the first of them counts: a Decimal turns "1,2.3"
        // into "1.23", an Integer into "123".
        if (letter == "." || letter == ",") return content == EntryContent::Decimal && !text.contains('.') ? "." : "";
        bool isDigit = letter.size() == 1 && letter[0] >= '0' && letter[0] <= '9';
        return isDigit || (letter == "-" && text.empty()) ? letter : "";
    }
    if (letter == "\n") return wraps ? "\n" : " ";
    if (letter == "\t") return " ";
    bool isControl = static_cast<unsigned char>(letter[0]) < ' ' || letter[0] == 127;
    return isControl ? "" : letter;
}

void TextEntry::Append(std::string_view letters) {
    std::string valid = AllowEmojis ? ValidUtf8(letters) : WithoutEmoji(ValidUtf8(letters));
    int length = CountCharacters(text);
    for (std::string_view rest = valid; !rest.empty();) {
        std::string_view letter = Filtered(TakeLetter(rest));
        length += CountCharacters(letter);
        // Stops at the first letter that does not fit, so that no emoji is cut and nothing behind
        // it slips in. With 0 there is no limit. This one counts characters, the next UTF-8 bytes.
        if (longest > 0 && length > longest) return;
        if (mostBytes > 0 && text.size() + letter.size() > std::size_t(mostBytes)) return;
        text += letter;
    }
}

// All of it can be marked, so that the next letter takes its place.
void TextEntry::Take(const Input& input) {
    const bool pastes = input.shortcuts.contains('v'), deletes = std::ranges::count(input.keys, Key::Delete) > 0;
    const auto newLines = content == EntryContent::Letter ? std::ranges::count(input.keys, Key::Enter) : 0;
    const std::string typed = input.typed + std::string(std::size_t(newLines), '\n');
    if (input.shortcuts.contains('a')) isMarked = !text.empty();
    const std::string before = text;
    // With 12 marked in an Integer entry, typing x clears the text, Filtered drops the x, and the
    // check below brings 12 back. Delete leaves it empty instead.
    if ((pastes || deletes || !typed.empty()) && std::exchange(isMarked, false)) text.clear();
    Append(typed);
    if (pastes) Append(Engine::Current().device.Clipboard());
    if (text.empty() && !deletes) text = before;  // nothing has taken the place of what was marked
    for (Key key : input.keys)
        if (key == Key::Delete) RemoveLastLetter(text);
}

void TextEntry::Update(float seconds) {
    if (!isFocused) return;
    Engine& engine = Engine::Current();
    std::string before = text;
    Take(engine.input);
    // Typing and composing set the time back to zero, which keeps the caret visible meanwhile.
    const bool rests = text == before && composed == engine.input.composed;
    composed = engine.input.composed;
    restTime = rests ? restTime + seconds : 0;
    Show();
    TellPlaceOfCaret();
    bool isSubmitted = content != EntryContent::Letter && std::ranges::count(engine.input.keys, Key::Enter) > 0;
    bool isLeft = std::ranges::any_of(engine.input.touches, [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && engine.HitAt(engine.ToCanvas(touch.position)) != Ref(&Object());
    });
    Ref<TextEntry> self = this;
    if (text != before) changed.Raise(text);
    if (self && isSubmitted) submitted.Raise(text);
    if (self && (isSubmitted || isLeft)) SetFocus(false);
}

void TextEntry::LateUpdate(float) {
    if (isFocused && std::ranges::count(Engine::Current().input.keys, Key::Back) > 0) SetFocus(false);
}

// ---- Display ----

void TextEntry::Show() {
    if (!label) return;
    bool showsHint = text.empty() && !isFocused;
    const std::string whole = text + composed;
    label->text = showsHint ? hint : content == EntryContent::Password ? DotsFor(whole) : whole;
    label->hasMarks = showsHint;
    label->AllowEmojis = AllowEmojis;
    label->wraps = wraps;
    // Typed text keeps its size and is scrolled instead. A value of 1 also keeps the shaper from
    // treating it as a name, which would end in an ellipsis.
    label->smallest = showsHint && !wraps ? 0.7f : 1;
    label->Object().alpha = showsHint ? 0.5f : 1;
    if (caret) caret->SetActive(isFocused && std::fmod(restTime, 1.0f) < 0.6f);
}

void TextEntry::Arrange() {
    if (!label) return;
    TextStyle style;
    auto shaped = label->Shaped({label->Object().Size().x, 0}, style);
    // The order matters: Grow may change the label's height, which Scroll reads, and
    // PlaceUnderline takes its anchor and height from the caret.
    if (wraps) Grow(shaped->size.y);
    Scroll(*shaped);
    if (caret) PlaceCaret(*shaped);
    if (caret && underline) PlaceUnderline(*shaped);
}

void TextEntry::Grow(float textHeight) {
    Vec2 size = Object().Size();
    // What was added before is taken off first, so that the box can shrink again. With a height of
    // 60, room for 40 and a text of 100, it grows by 60 to 120 if `maxHeight` allows. This relies
    // on the label growing along with the entry.
    float ownHeight = size.y - grown, ownRoom = label->Object().Size().y - grown;
    grown = std::max(0.0f, std::min(textHeight - ownRoom, maxHeight - ownHeight));
    Object().Resize({size.x, ownHeight + grown});
}

// The last letter, if it stands on the last line.
static const ShapedText::Glyph* LastLetter(const ShapedText& shaped) {
    return shaped.glyphs.empty() || shaped.glyphs.back().line < shaped.lines - 1 ? nullptr : &shaped.glyphs.back();
}

static bool GoesLeft(const ShapedText& shaped) {
    const ShapedText::Glyph* last = LastLetter(shaped);
    return last ? last->isFromTheRight : shaped.endsFromTheRight;
}

// Where the next letter comes: in Arabic left of the last one.
static float EndOf(const ShapedText& shaped) {
    const ShapedText::Glyph* last = LastLetter(shaped);
    if (GoesLeft(shaped)) return last ? last->cell.x : shaped.size.x;
    return last ? last->cell.Max().x : 0;
}

// A text that does not fit shows its end while it is edited, and else its beginning.
void TextEntry::Scroll(const ShapedText& shaped) {
    SceneObject& line = label->Object();
    const bool beginsAtRight = !shaped.glyphs.empty() && shaped.glyphs.front().isFromTheRight;
    const float inSight = isFocused ? EndOf(shaped) : beginsAtRight ? shaped.size.x : 0;
    line.x = wraps ? 0 : std::min(0.0f, line.Size().x - inSight);
    const float spare = line.Size().y - shaped.size.y;
    // A text 100 high, centred in 60, stands out by 20 at both ends: +20 lifts it to show its last
    // lines, -20 lowers it to show the first.
    if (wraps) line.y = (isFocused ? std::abs(spare) : spare) / 2;  // a label centres its text
}

void TextEntry::PlaceCaret(const ShapedText& shaped) {
    // With a pivot of 0 and a width of 4 this is 4, so that in Arabic the caret's right edge
    // touches the last letter. A centred pivot gives 0.
    const float toOtherSide = (1 - 2 * caret->pivot.x) * caret->width;
    caret->anchor = Anchor::FromText("Left");
    caret->x = EndOf(shaped) - (GoesLeft(shaped) ? toOtherSide : 0);
    // Counted from the middle of the text to that of its last line: three lines of 40 give (40 -
    // 120) / 2 = -40.
    caret->y = (shaped.size.y / float(std::max(shaped.lines, 1)) - shaped.size.y) / 2;
}

// Where the letters take several lines, it lies below those of the last one.
void TextEntry::PlaceUnderline(const ShapedText& shaped) {
    underline->SetActive(isMarked || !composed.empty());
    // The composed letters are the last bytes of the text. The minimum keeps the subtraction from
    // falling below zero where the plain text is shorter than they are.
    const std::size_t begin = isMarked ? 0 : shaped.plain.size() - std::min(composed.size(), shaped.plain.size());
    underline->anchor = caret->anchor;
    float left = EndOf(shaped), right = left;
    for (const ShapedText::Glyph& glyph : shaped.glyphs)
        if (glyph.line == shaped.lines - 1 && glyph.character >= begin) {
            left = std::min(left, glyph.cell.x);
            right = std::max(right, glyph.cell.Max().x);
        }
    underline->x = left;
    underline->width = right - left;
    underline->y = caret->y - 0.4f * shaped.size.y / float(std::max(shaped.lines, 1));
}

void TextEntry::TellPlaceOfCaret() {
    // Raised just when the place differs from the one told last; SetFocus clears that, so a new
    // focus tells it again.
    if (!caret || toldPlace == caret->Bounds()) return;
    toldPlace = caret->Bounds();
    Engine& engine = Engine::Current();
    const float scale = 1 / engine.ToCanvas({1, 1}).x;
    engine.caretMoved.Raise(Rect::Between(toldPlace.Min() * scale, toldPlace.Max() * scale));
}

void TextEntry::Describe(Fields& fields) {
    fields("text", text);
    fields("hint", hint);
    fields("content", content);
    fields("longest", longest);
    fields("mostBytes", mostBytes);
    fields("AllowEmojis", AllowEmojis);
    fields("wraps", wraps);
    fields("maxHeight", maxHeight);
    fields("label", label);
    fields("caret", caret);
    fields("underline", underline);
    fields("changed", changed);
    fields("submitted", submitted);
    fields("selected", selected);
    fields("deselected", deselected);
}
