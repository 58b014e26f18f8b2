#pragma once
#include "engine/Scene.h"

struct Picture;

// One picture takes the place of another: a band of light runs over them, with the old one before it and the new one
// behind.
class OptionWipe : public Component {
public:
    std::shared_ptr<const Picture> oldOption, newOption;  // without an old one the new one comes out of nothing
    bool isVertical = false;                              // upwards, else to the right
    float front = 0;                                      // how far it has come, from 0 to 1

    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override { fields("thickness", thickness); }

private:
    Rect Part(const Rect& rect, float from, float to) const;
    float thickness = 120;  // of the light
};
