/*
 * Implements the basic widgets: images and labels that draw themselves, and buttons, toggles,
 * sliders and scroll views that answer to touches. Touch methods change a widget's state and raise
 * its events, while Animate and Update carry motion on from frame to frame. A toggle is a button
 * whose click runs OnClick. Setters such as Toggle::SetIsOn and Slider::SetValue raise no
 * `changed`; that is left to the methods which handle the player's input. Since a handler may
 * destroy the widget that called it, some methods hold a Ref to themselves across an event.
 */
#include "Widgets.h"

#include "Animator.h"
#include "Dropdown.h"
#include "Engine.h"
#include "Layout.h"
#include "PagedText.h"
#include "Particles.h"
#include "Pictures.h"
#include "TextEntry.h"
#include "ToggleGroup.h"

// ---- Images ----

std::shared_ptr<const Picture> Image::Shown() const {
    return sprite ? sprite : Engine::Current().pictures.Find(picture);
}

std::optional<Vec2> Image::PreferredSize(float) { return Shown()->size; }

// A coloured box with the picture's name.
static void DrawMissing(Painter& painter, const Rect& rect, const std::string& name) {
    // The colour follows from the name, so the same missing picture looks the same wherever it is
    // drawn. Red and green lie between 130 and 249.
    std::size_t hash = std::hash<std::string>()(name);
    painter.Fill(rect, {std::uint8_t(130 + hash % 120), std::uint8_t(130 + hash / 120 % 120), 220, 255});
    TextStyle style = {.size = 28, .outlineColor = {}, .hasMarks = false};
    auto text = Engine::Current().texts.Shape(name, style, rect.width, rect.height);
    // The y axis points up, so the upper left corner is half the width to the left of the centre
    // and half the height above it.
    TextShaper::Draw(painter, *text, rect.Center() + Vec2{-text->size.x, text->size.y} * 0.5f, style);
}

// Its ends stay round, also where there is less room than they take: then their inner parts are missing.
static void DrawBar(Painter& painter, Picture bar, const Rect& part, Color color, Blend blend) {
    const bool isFlat = bar.top + bar.bottom == 0;
    // Each end gets at most half the width: ends of 30 in a part 40 wide are cut to 20. A flat
    // picture has no upper or lower border, so the limit is converted by its height over the drawn
    // height: 10 wide and 40 high with a picture 20 high gives 5 * 20 / 40 = 2.5.
    const float half = part.width / 2 * (isFlat ? bar.size.y / std::max(part.height, 1.0f) : 1);
    bar.left = std::min(bar.left, half), bar.right = std::min(bar.right, half);
    painter.Draw(bar, part, color, blend);
}

void Image::Draw(Painter& painter, const Rect& rect) {
    if (picture.empty() && !sprite) return painter.Fill(rect, color);
    const Picture& drawn = *Shown();
    if (!drawn.texture) return DrawMissing(painter, rect, picture);
    if (fills == Fill::Whole) {
        painter.Draw(drawn, rect, color, blend);
    } else if (fills == Fill::Clockwise) {
        painter.DrawSector(drawn, rect, 0, fill, color);
    } else {
        Rect part = rect;
        (fills == Fill::Right ? part.width : part.height) *= std::clamp(fill, 0.0f, 1.0f);
        // With borders at its sides the picture is drawn anew into the smaller part, which keeps
        // its ends. Otherwise it is drawn at full size and clipped, so that it is not squeezed.
        if (drawn.left + drawn.right > 0) return DrawBar(painter, drawn, part, color, blend);
        painter.BeginClip(part);
        painter.Draw(drawn, rect, color, blend);
        painter.EndClip();
    }
}

bool Image::Covers(Vec2 point) const { return blocks && Object().LocalRect().Contains(point); }

void Image::Describe(Fields& fields) {
    fields("picture", picture);
    fields("color", color);
    fields("blend", blend);
    fields("fills", fills);
    fields("fill", fill);
    fields("blocks", blocks);
}

// ---- Labels ----

void NamedTextStyle::Describe(Fields& fields) {
    fields("font", font);
    fields("size", size);
    fields("color", color);
    fields("outline", outline);
    fields("outlineDrop", outlineDrop);
    fields("outlineColor", outlineColor);
}

TextStyle Label::Style() const {
    const NamedTextStyle& named = Engine::Current().TextStyleOf(style);
    float size = this->size.value_or(named.size);
    TextStyle result;
    result.font = named.font;
    result.size = size;
    result.color = color.value_or(named.color);
    // Outlines are given as a share of the letter size, so 0.1 at size 40 is 4.
    result.outline = named.outline * size;
    result.outlineDrop = named.outlineDrop * size;
    result.outlineColor = outlineColor.value_or(named.outlineColor);
    result.align = align;
    result.lineSpacing = lineSpacing;
    result.wraps = wraps;
    result.smallest = smallest;
    result.hasMarks = hasMarks;
    result.hasEmoji = AllowEmojis;
    result.language = LocaleKey;
    result.magnification = magnification.Value();
    return result;
}

void Label::LocaliseWithKey(std::string key, TextParameters parameters) {
    text = std::move(key);
    Localise(std::move(parameters));
}

const std::string& Label::Words() {
    auto& words = Engine::Current().words;
    if (!hasMarks || !words.find) return text;
    // The lookup is repeated only when the text, its parameters or the version of the words differ
    // from those of the last one. The returned reference points into this label, either to `text`
    // or to this cache.
    if (found.version != words.version || found.text != text || found.parameters != parameters)
        found = {text, parameters, words.version, words.find(text, parameters)};
    return found.words;
}

std::shared_ptr<const ShapedText> Label::Shaped(Vec2 room, TextStyle& style) {
    style = Style();
    return Engine::Current().texts.Shape(Words(), style, room.x, room.y);
}

std::optional<Vec2> Label::PreferredSize(float width) {
    TextStyle style;
    return Shaped({width, 0}, style)->size;
}

Vec2 Label::UpperLeft(const Rect& rect, const ShapedText& shaped) const {
    // Is negative when the text is wider than the rectangle. Centred text then sticks out equally
    // on both sides: 140 in 100 gives -40, and x is -20.
    float room = rect.width - shaped.size.x;
    float x = align == Align::Left ? 0 : align == Align::Right ? room : room / 2;
    return {rect.x + x, rect.Center().y + shaped.size.y / 2};
}

std::string Label::LinkAt(Vec2 point) {
    TextStyle style;
    Rect rect = Object().LocalRect();
    // Shaped and placed by the same two methods as in Draw, so that a point meets the link which
    // is seen there.
    auto shaped = Shaped(rect.Size(), style);
    auto* link = shaped->LinkAt(point - UpperLeft(rect, *shaped));
    return link ? link->id : "";
}

void Label::Draw(Painter& painter, const Rect& rect) {
    // Must come before Shaped, whose style contains the magnification. A fully transparent label
    // keeps its last one and so asks for no new glyphs.
    if (painter.alpha > 0) magnification.Follow(painter.transform.Scale());
    TextStyle style;
    auto shaped = Shaped(rect.Size(), style);
    Vec2 upperLeft = UpperLeft(rect, *shaped);
    std::shared_ptr<ShapedText> changed;
    for (auto& component : Object().Components())
        if (auto* effect = dynamic_cast<TextEffect*>(component.get()); effect && effect->IsActive()) {
            // The shaped text is shared and const, so the first active effect gets a copy, on
            // which later effects go on working. Without effects nothing is copied.
            if (!changed) shaped = changed = std::make_shared<ShapedText>(*shaped);
            effect->Change(*changed, upperLeft);
        }
    TextShaper::Draw(painter, *shaped, upperLeft, style);
}

void Label::Describe(Fields& fields) {
    fields("text", text);
    fields("parameters", parameters);
    fields("hasMarks", hasMarks);
    fields("AllowEmojis", AllowEmojis);
    fields("LocaleKey", LocaleKey);
    fields("style", style);
    fields("size", size);
    fields("color", color);
    fields("outlineColor", outlineColor);
    fields("align", align);
    fields("lineSpacing", lineSpacing);
    fields("wraps", wraps);
    fields("smallest", smallest);
}

// ---- Buttons ----

void Button::Press() {
    // Checked again here because Press is also offered as an operation, and because a handler of
    // `released` may have switched the button off.
    if (!interactable || !IsActive() || !Object().IsInteractable()) return;
    if (!sound.empty()) Engine::Current().sounds.Play(sound);
    click.Raise();
}

void Button::TouchBegan(Vec2) {
    if (!interactable) return;
    isDown = true;
    moved = 0;
    pressed.Raise();
}

void Button::Lift() {
    // Raises `released` only if the button was down, so a second call does nothing.
    if (!std::exchange(isDown, false)) return;
    moved = 0;
    released.Raise();
}

// Outside its rectangle: the time below a medallion stands out, say, and blocks touches.
static bool HasPartAt(const Button& button, Vec2 point) {
    const Ref<SceneObject> hit = Engine::Current().HitAt(button.Object().ToScreen() * point);
    return hit && hit->GetInParents<TouchTarget>().Get() == &button;
}

void Button::TouchEnded(Vec2 point) {
    bool wasDown = isDown;
    Ref<Button> self = this;
    Lift();
    // `wasDown` was read before Lift cleared it. `self` is tested first, since a handler of
    // `released` may have destroyed the button and Covers would then use a dead object.
    if (wasDown && self && (Covers(point) || HasPartAt(*this, point))) Press();
}

void Button::TouchCancelled() { Lift(); }

void Button::Disabled() {
    isDown = false;
    moved = 1;
    Object().scaleX = Object().scaleY = 1;
}

void Button::Animate(float seconds) {
    // True only when the picture and `interactable` disagree, so the swap and the animator's
    // parameter happen once per change. The normal picture is remembered on the way to the grey
    // one.
    if (auto image = Object().Get<Image>();
        image && !offPicture.empty() && (image->picture == offPicture) == interactable) {
        if (!interactable) onPicture = image->picture;
        image->picture = interactable ? onPicture : offPicture;
        if (auto animator = Object().Get<Animator>()) animator->SetBool("isGrey", !interactable);
    }
    if (moved >= 1) return;
    moved = std::min(1.0f, moved + seconds / (isDown ? 0.07f : 0.18f));
    // Pressing takes 0.07 seconds to shrink the button to 0.94, and is at 0.97 halfway. Letting go
    // takes 0.18 seconds; backEaseOut runs past 1 before it settles, so the button briefly grows
    // beyond its full size.
    float part = isDown ? moved : 1 - EasingUtil::backEaseOut(moved);
    Object().scaleX = Object().scaleY = 1 - 0.06f * part;
}

void Button::Describe(Fields& fields) {
    fields("interactable", interactable);
    fields("sound", sound);
    fields("offPicture", offPicture);
    fields("click", click);
    fields("pressed", pressed);
    fields("released", released);
    fields.Operation("Press", &Button::Press);
}

void Toggle::Created() { click.Add(this, &Toggle::OnClick); }
void Toggle::Enabled() { SetIsOn(isOn); }

void Toggle::OnClick() {
    Ref<ToggleGroup> group = ToggleGroup::Of(*this);
    if (isOn && group && !group->allowSwitchOff) return;
    // The toggle to be replaced must be found before SetIsOn, which switches it off. Both events
    // come after all states are set, so handlers see the group with its new choice.
    Ref<Toggle> self = this, replaced = group && !isOn ? group->Selected() : nullptr;
    SetIsOn(!isOn);
    if (replaced) replaced->changed.Raise(false);
    if (self) changed.Raise(isOn);
}

void Toggle::SetIsOn(bool value) {
    isOn = value;
    // Only switching on reaches the group. The others are set to false and go no further, which
    // ends the recursion.
    if (Ref<ToggleGroup> group = isOn ? ToggleGroup::Of(*this) : nullptr) group->SwitchOffAllBut(*this);
    if (auto animator = Object().Get<Animator>()) animator->SetBool("isOn", isOn);
}

void Toggle::Describe(Fields& fields) {
    Button::Describe(fields);
    fields("isOn", isOn);
    fields("joinsGroup", joinsGroup);
    fields("changed", changed);
}

// ---- Sliders ----

void Slider::SetValue(float newValue) {
    // Unlike std::clamp, this is defined for a range whose minimum exceeds its maximum, and then
    // gives the minimum.
    value = std::max(minValue, std::min(wholeNumbers ? std::round(newValue) : newValue, maxValue));
    float part = NormalizedValue();
    if (bar) bar->fill = part;
    if (handle) {
        // The place is an anchor and not an offset, so the handle keeps its share of the width
        // when the slider is resized.
        handle->anchor = {{part, 0.5f}, {part, 0.5f}};
        handle->x = 0;
    }
}

void Slider::SetRange(float min, float max) {
    minValue = min;
    maxValue = max;
    // Brings the value into the new range and moves bar and handle: 8 in a range of 0 to 5 becomes
    // 5.
    SetValue(value);
}

float Slider::NormalizedValue() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0; }

void Slider::TouchMoved(Vec2 point) {
    Rect rect = Object().LocalRect();
    float before = value;
    // Touching 50 from the left of a slider 200 wide with a range of 0 to 10 gives 2.5, or 3 in
    // whole numbers. Points beyond the ends are limited by SetValue.
    SetValue(std::lerp(minValue, maxValue, (point.x - rect.x) / std::max(1.0f, rect.width)));
    if (value != before) changed.Raise(value);
}

void Slider::Describe(Fields& fields) {
    fields("value", value);
    fields("minValue", minValue);
    fields("maxValue", maxValue);
    fields("wholeNumbers", wholeNumbers);
    fields("handle", handle);
    fields("bar", bar);
    fields("changed", changed);
}

// ---- Scroll views ----

static constexpr float dragFrom = 24;  // pixels of the canvas

void ScrollView::Created() { Object().clips = true; }

SceneObject* ScrollView::Content() const { return Object().Children().empty() ? nullptr : Object().Children()[0]; }

Vec2 ScrollView::Range() const {
    if (!Content()) return {};
    // The greatest offset in each direction: content 1000 high in a view of 400 can move by 600.
    // It is 0 where the content fits.
    Vec2 range = Content()->Size() - Object().Size();
    return {isHorizontal ? std::max(0.0f, range.x) : 0, isVertical ? std::max(0.0f, range.y) : 0};
}

Vec2 ScrollView::Position() const {
    Vec2 range = Range();
    // Offsets count from the upper left, but a position of 1 is the top: an offset of 150 in a
    // range of 600 gives 0.75.
    return {range.x > 0 ? offset.x / range.x : 0, range.y > 0 ? 1 - offset.y / range.y : 0};
}

void ScrollView::SetPosition(Vec2 position) { SetOffset(Vec2{position.x, 1 - position.y} * Range()); }

void ScrollView::SetOffset(Vec2 newOffset) {
    Vec2 before = std::exchange(offset, newOffset);
    // The content is placed before the event, so handlers find it where it is shown. The offset is
    // not limited here, since a drag or a glide may go beyond the ends.
    Arrange();
    if (offset != before) scrolled.Raise(Position());
}

void ScrollView::Arrange() {
    SceneObject* content = Content();
    if (!content) return;
    content->anchor = Anchor::FromText("TopLeft");
    Vec2 size = content->Size();
    content->x = size.x * content->pivot.x - offset.x;
    // Puts the content's upper edge `offset.y` above that of the view, whatever its pivot: with a
    // height of 1000, a pivot of 0.5 and an offset of 150, y is -350.
    content->y = size.y * (content->pivot.y - 1) + offset.y;
    if (!isHorizontal) content->x = (Object().Size().x - size.x) / 2 + size.x * content->pivot.x;
}

bool ScrollView::WantsDrag(Vec2 distance) const {
    float across = std::abs(distance.x), along = std::abs(distance.y);
    // A view that scrolls one way wants only drags that go mostly that way, and leaves the others
    // to a view above it. A vertical one takes (30, 40) but not (50, 40).
    return (isHorizontal && across > dragFrom && (isVertical || across > along))
           || (isVertical && along > dragFrom && (isHorizontal || along > across));
}

void ScrollView::TouchBegan(Vec2 point) {
    isHeld = true;
    start = last = point;
    speed = dragged = {};
}

void ScrollView::TouchMoved(Vec2 point) {
    if (!isDragging) {
        if (!WantsDrag(point - start)) return;
        isDragging = isMoving = true;
        dragBegan.Raise();
    }
    Vec2 move = {isHorizontal ? last.x - point.x : 0, isVertical ? point.y - last.y : 0};
    // Is not reached before the drag begins, so the first move covers the whole way from the start
    // and the content catches up with the finger.
    last = point;
    Vec2 range = Range();
    if (offset.x + move.x < 0 || offset.x + move.x > range.x) move.x /= 3;  // pulls against a spring
    if (offset.y + move.y < 0 || offset.y + move.y > range.y) move.y /= 3;
    dragged += move;
    SetOffset(offset + move);
}

void ScrollView::EndTouch() {
    isHeld = false;
    // `isMoving` stays set, so that Update raises `stopped` once the content has come to rest.
    if (!glides) speed = {};
    if (std::exchange(isDragging, false)) dragEnded.Raise();
}

void ScrollView::Disabled() { isHeld = isDragging = isMoving = false; }

void ScrollView::TakeWheel() {
    Engine& engine = Engine::Current();
    float wheel = engine.input.wheel;
    if (wheel == 0 || !Object().IsInteractable() || !Object().TakesTouches()) return;
    SceneObject* pointedAt = engine.HitAt(engine.ToCanvas(engine.input.mouse)).Get();
    while (pointedAt && pointedAt != &Object()) pointedAt = pointedAt->Parent();
    if (!pointedAt) return;  // the mouse is elsewhere, or something lies over this view
    // The wheel turns a view sideways only if it cannot scroll vertically.
    speed += Vec2{isHorizontal && !isVertical ? -wheel : 0, isVertical ? -wheel : 0} * 900;
    isMoving = true;
}

void ScrollView::Update(float seconds) {
    // The speed below is a distance divided by this time.
    if (seconds <= 0) return;
    TakeWheel();
    if (isHeld) {
        // Smooths the finger's speed over the frames: a steady 500 a second gives 200, then 320.
        // While the finger rests it fades by 0.6 per frame, so letting go after a pause hardly
        // glides.
        speed = speed * 0.6f + std::exchange(dragged, {}) * (0.4f / seconds);
        return;
    }
    Vec2 range = Range(), inside = {std::clamp(offset.x, 0.0f, range.x), std::clamp(offset.y, 0.0f, range.y)};
    Vec2 back = inside - offset;
    // Beyond an end the glide stops at once, and only the pull back inside remains.
    if (back != Vec2()) speed = {};
    if (speed.Length() < slowest && back.Length() < 0.5f) {
        speed = {};
        if (back != Vec2()) SetOffset(inside);
        if (std::exchange(isMoving, false)) stopped.Raise();
        return;
    }
    // The exponentials make the motion nearly independent of the frame rate. In 1/60 second the
    // content returns by about 18% of its distance beyond the end, so 5.4 of 30.
    SetOffset(offset + speed * seconds + back * (1 - std::exp(-12 * seconds)));
    speed = speed * std::exp(-3.5f * seconds);
}

void ScrollView::Describe(Fields& fields) {
    fields("isHorizontal", isHorizontal);
    fields("isVertical", isVertical);
    fields("glides", glides);
    fields("dragBegan", dragBegan);
    fields("dragEnded", dragEnded);
    fields("stopped", stopped);
    fields("scrolled", scrolled);
}

// ---- Their names ----

void RegisterEngineTypes(Types& types) {
    // The names are written out, so renaming a class in C++ does not change the name it is
    // registered under.
    types.Add<Animator>("Engine.Animator");
    types.Add<Button>("Engine.Button");
    types.Add<Column>("Engine.Column");
    types.Add<Dropdown>("Engine.Dropdown");
    types.Add<DropdownList>("Engine.DropdownList");
    types.Add<DropdownOption>("Engine.DropdownOption");
    types.Add<Grid>("Engine.Grid");
    types.Add<Image>("Engine.Image");
    types.Add<Label>("Engine.Label");
    types.Add<PagedText>("Engine.PagedText");
    types.Add<Particles>("Engine.Particles");
    types.Add<Row>("Engine.Row");
    types.Add<ScrollView>("Engine.ScrollView");
    types.Add<Slider>("Engine.Slider");
    types.Add<TextEntry>("Engine.TextEntry");
    types.Add<Toggle>("Engine.Toggle");
    types.Add<ToggleGroup>("Engine.ToggleGroup");
}
