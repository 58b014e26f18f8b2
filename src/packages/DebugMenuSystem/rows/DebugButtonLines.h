#pragma once
#include "engine/Scene.h"

// Lays out the DebugMenuButtons below it in lines of equally wide buttons, as many in a line as their captions allow.
class DebugButtonLines : public Component {
public:
    static constexpr float spacing = 14;
    void Setup(int mostInLine, float lineHeight);

    std::optional<Vec2> PreferredSize(float width) override;
    void Arrange() override;

private:
    std::vector<std::vector<SceneObject*>> Lines() const;
    int mostInLine = 2;
    float lineHeight = 100;
};
