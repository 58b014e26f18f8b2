#pragma once

// Chooses the scale for which a text's glyphs are rasterised, from the scales at which it is drawn frame by frame.  At
// rest it is the exact one, so the text is sharp; in motion it changes in coarse steps, since new glyphs are costly.
class TextMagnification {
public:
    void Follow(float scale);
    float Value() const { return value; }

private:
    float value = 1, lastScale = 0;
};
