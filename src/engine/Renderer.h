#pragma once
// Draws what a painter holds through OpenGL.  During every call there must be a current context.
#include "Painter.h"

class Renderer {
public:
    Renderer();  // throws when the context can't do what is needed
    ~Renderer();

    // The painter's canvas fills a screen of that many pixels.
    void Draw(const Painter& painter, int width, int height);

private:
    struct State;
    std::unique_ptr<State> state;
};
