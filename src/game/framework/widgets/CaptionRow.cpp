#include "CaptionRow.h"

#include "engine/Widgets.h"

void CaptionRow::Arrange() {
    float room = Object().Size().x - 2 * padding.x;
    Ref<Label> label;
    for (SceneObject* child : Object().Children()) {
        if (Ref<Image> image = child->Get<Image>()) {
            child->SetActive(image->sprite || !image->picture.empty());
            if (child->IsActiveSelf()) room -= child->Size().x + spacing;
        } else {
            label = child->Get<Label>();
        }
    }
    if (label) {
        float wanted = std::ceil(label->PreferredSize(0)->x) + 1;  // rounding must not make it shrink
        label->Object().Resize({std::clamp(room, 1.0f, wanted), label->Object().Size().y});
    }
    Row::Arrange();
}
