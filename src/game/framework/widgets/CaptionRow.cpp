/*
 * Fits labels to their texts, then cuts the longest to the room left before Row places everything.
 */
#include "CaptionRow.h"

#include "engine/Widgets.h"

void CaptionRow::Arrange() {
    float room = Object().Size().x - 2 * padding.x;
    SceneObject* longest = nullptr;
    for (SceneObject* child : Object().Children()) {
        if (Ref<Image> image = child->Get<Image>()) child->SetActive(image->sprite || !image->picture.empty());
        if (!child->IsActiveSelf()) continue;
        if (Ref<Label> label = child->Get<Label>()) {
            const float wanted = std::ceil(label->PreferredSize(0)->x) + 1;  // rounding must not make it shrink
            child->Resize({wanted, child->Size().y});
            if (!longest || wanted > longest->Size().x) longest = child;
        }
        room -= child->Size().x + spacing;
    }
    if (longest) {
        room += longest->Size().x + spacing;
        // With 280 inside the padding, spacing 5, an image of 40 and a label of 260, the label
        // gets 235.
        longest->Resize({std::clamp(room, 1.0f, longest->Size().x), longest->Size().y});
    }
    Row::Arrange();
}
