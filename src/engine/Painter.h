#pragma once
// What one frame shows, as triangles in drawing order.  Components write it, the renderer draws it; without a window
// nobody asks for it.
#include "Geometry.h"

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <vector>

// Pixels that the renderer copies to its own side: 0xAARRGGBB, colours multiplied by alpha, first row on top.
struct Texture {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
    int version = 1;   // one more after each change of the pixels; the size stays
    int levels = 1;    // how many versions the pixels hold, each half as large as the one before, for what is shrunk
    std::string file;  // holds the pixels instead: read only when they are drawn
};

// A part of a texture.  The margins of a stretchable picture keep their size.
struct Picture {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect uv;                                          // 0 to 1, from the top
    Vec2 size;                                        // on a canvas of 1080 x 1920
    float left = 0, top = 0, right = 0, bottom = 0;   // margins; all 0: the whole picture is scaled
    bool isHollow = false;                            // the part between the margins is always covered, and not drawn
    bool repeatsAcross = false, repeatsDown = false;  // from the middle outwards, instead of being scaled
};

ENUM(Blend, Normal, Add, Erase);  // Erase takes away what the layer holds there

struct Vertex {
    Vec2 position;
    Vec2 uv;
    Color color;  // multiplied by its alpha; alpha 0 adds to what is there
};

// What happens to a layer on its way to the screen.
struct Filter {
    float blur = 0;     // radius in pixels of the canvas
    float outline = 0;  // width of a soft border of that colour round everything, drawn below it
    Color outlineColor;
    std::array<float, 9> colors = {1, 0, 0, 0, 1, 0, 0, 0, 1};  // new red from old red, green, blue; then green, blue
    float alpha = 1;
    float alphaCutoff = 0;  // above 0: what is more opaque than this becomes solid white, and the rest is left out
    Blend blend = Blend::Normal;  // or Erase
};

class Painter {
public:
    // Where the following shapes go: `transform` leads from their space to pixels of the canvas.
    Transform transform;
    float alpha = 1;
    std::function<Vec2(Vec2)> bend;  // moves the corners of what is drawn, after all that; empty: none
    bool isHD = true;                // false: the renderer leaves out the largest versions of textures

    void Draw(const Picture& picture, const Rect& where, Color color = {}, Blend blend = Blend::Normal);
    // The part of a picture between two rays from its middle: 0 is up, 0.25 right, 1 the full turn.
    void DrawSector(const Picture& picture, const Rect& where, float from, float to, Color color = {});
    void Fill(const Rect& where, Color color);
    void Draw(const std::shared_ptr<Texture>& texture, std::span<const Vertex> corners,
              std::span<const std::uint32_t> triangles, Blend blend = Blend::Normal);

    void BeginClip(const Rect& where);
    void EndClip();

    // What is drawn until EndLayer goes to a picture of its own, which is then laid over the rest through the filter.
    // That picture is drawn again only when its shapes have changed.
    void BeginLayer(const Filter& filter);
    void EndLayer();

    struct Command {
        enum Kind { Triangles, BeginLayer, EndLayer } kind = Triangles;
        bool erases = false;
        std::shared_ptr<Texture> texture;  // none: plain colour
        Rect clip;
        std::size_t first = 0, end = 0;  // of its shapes
        Filter filter;
    };
    struct Shape {  // what one call has drawn
        Rect bounds;
        std::uint32_t firstVertex, vertexCount, firstIndex, indexCount;
    };
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Shape> shapes;
    std::vector<Command> commands;

    std::span<const Shape> ShapesOf(const Command& command) const {
        return std::span(shapes).subspan(command.first, command.end - command.first);
    }

    void Clear(const Rect& canvas);  // what of the canvas the screen shows
    const Rect& Canvas() const { return clips.front(); }

private:
    void Add(Command command);
    void Join(std::size_t first);  // and all later shapes

    std::vector<Rect> clips = {{0, 0, 1080, 1920}};
};
