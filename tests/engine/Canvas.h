#pragma once
// Draws what a painter holds without a graphics card, to look at it and to test it.
#include "engine/Painter.h"

struct Canvas {
    int width, height;
    std::vector<Color> pixels = std::vector<Color>(std::size_t(width * height));  // first row on top

    void Show(const Painter& painter, float scale = 1);  // pixels for one of the canvas
    void Save(const std::string& path) const;            // as PNG

private:
    void FillTriangle(const Texture* texture, const Rect& clip, const Vertex* const (&corners)[3], float scale);
};
