#pragma once
#include "engine/Scene.h"

// Scales its object, which was drawn for the reference size, to the size of a container.
class ContainerScaler : public Component {
public:
    void BuildLayout() {
        Object().scaleX = Container->Size().x / ReferenceSize.x;
        Object().scaleY = Container->Size().y / ReferenceSize.y;
    }
    void Describe(Fields& fields) override {
        fields("Container", Container).Required();
        fields("ReferenceSize", ReferenceSize).Required();
        fields.Operation("BuildLayout", &ContainerScaler::BuildLayout);
    }

private:
    Ref<SceneObject> Container;
    Vec2 ReferenceSize = {1, 1};
};
