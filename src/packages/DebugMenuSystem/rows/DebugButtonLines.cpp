/*
 * Splits the buttons into lines by the width of the widest caption, then sizes and places them.
 * PreferredSize and Arrange both go through Lines, so the height asked for matches the lines laid
 * out.
 */
#include "DebugButtonLines.h"

#include "DebugMenuButton.h"
#include "engine/Layout.h"

void DebugButtonLines::Setup(int most, float height) {
    mostInLine = most;
    lineHeight = height;
}

std::vector<std::vector<SceneObject*>> DebugButtonLines::Lines() const {
    constexpr float captionMargins = 28;
    auto buttons = LaidOut(Object());
    float widest = 0;
    for (SceneObject* button : buttons) widest = std::max(widest, button->Get<DebugMenuButton>()->CaptionWidth());
    // The last column has no gap after it, so one gap is added to the width: with 600 wide and a
    // widest caption of 150, 614 / 192 gives 3.
    int fitting = int((Object().Size().x + spacing) / (widest + captionMargins + spacing));
    // One column remains even if the widest caption does not fit.
    std::size_t columns = std::clamp(fitting, 1, mostInLine);

    // Four buttons of which three fit are two and two, not three and one.
    std::vector<std::vector<SceneObject*>> lines((buttons.size() + columns - 1) / columns);
    for (std::size_t i = 0; i < buttons.size(); ++i)
        lines[i / ((buttons.size() + lines.size() - 1) / lines.size())].push_back(buttons[i]);
    return lines;
}

std::optional<Vec2> DebugButtonLines::PreferredSize(float width) {
    // Without buttons the sum is -spacing, which the maximum lifts to 0.
    return Vec2{width, std::max(0.0f, float(Lines().size()) * (lineHeight + spacing) - spacing)};
}

void DebugButtonLines::Arrange() {
    float top = 0;
    for (const auto& line : Lines()) {
        // The width is shared within this line, so a shorter last line gets wider buttons.
        float step = (Object().Size().x + spacing) / float(line.size()), left = 0;
        for (SceneObject* button : line) {
            button->anchor = {{0, 1}, {0, 1}};
            button->Resize({step - spacing, lineHeight});
            // The position is that of the button's centre, hence the halves here and below.
            button->x = left + (step - spacing) / 2;
            button->y = top - lineHeight / 2;
            left += step;
        }
        top -= lineHeight + spacing;
    }
}
