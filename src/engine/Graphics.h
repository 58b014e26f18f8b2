#pragma once
#include "Painter.h"

// The few things that the renderer asks of OpenGL.  During every call there must be a current context.
class Graphics {
public:
    // A texture that is drawn to.  Its first row is on top, as on the screen.
    struct Target {
        unsigned frame = 0, texture = 0;
        int width = 0, height = 0;
        Rect area;  // of the canvas

        float Scale() const { return float(width) / area.width; }
        Rect ToPixels(const Rect& onCanvas) const;
        Rect ToCanvas(const Rect& pixels) const;
    };

    Graphics();  // throws when the context can't do what is needed
    ~Graphics();

    std::size_t TextureBytes() const;  // what the copies of the game's textures take

    void BeginFrame(const Painter& painter, float scale);  // pixels of the screen for one of the canvas
    void Show(const Target& picture);                      // on the screen, which has its size
    Target Take(int width, int height, const Rect& area);  // holds anything
    void GiveBack(const Target& target);

    // These go to that part of that target.
    void DrawTo(const Target& target, const Rect& part);
    void Clear(Color color);
    void Copy(const Target& from);  // what it holds there; of the same size and area
    void Draw(const Painter& painter, const Painter::Command& command);
    void Lay(const Target& picture, const Filter& filter, const Rect& clip);
    void LayAsOutline(const Target& blurred, const Filter& filter, const Rect& clip);

    Target Blurred(const Target& source, float radius);

private:
    struct TextureCopy {
        std::weak_ptr<Texture> texture;
        unsigned id = 0;
        int version = 0;
        int firstLevel = 0;  // the versions before it are left out
        int framesUnseen = 0;
        std::size_t bytes = 0;
    };
    void DropUnseenCopies(const Painter& painter);
    int Bind(const std::shared_ptr<Texture>& texture, int level);
    Rect WholePixels(const Rect& where) const;
    void Clip(const Rect& where);
    void Flush(const Painter::Command& command, int level);
    void UseFilter(const std::array<float, 16>& colors, float gain, float cutoff = 0);
    void LayWithProgram(const Target& picture, const Rect& clip, Blend blend);

    const unsigned textures, plain, blurs, layers, filters;  // programs
    unsigned vertexArray = 0, buffers[2] = {}, screen = 0;
    unsigned samplers[2] = {};  // without and with smaller versions of a texture
    std::unordered_map<const Texture*, TextureCopy> copies;
    std::vector<Target> spare;
    std::vector<std::uint32_t> batch;  // corners of triangles that wait to be drawn
    Target target;
    Rect part;
    bool isHD = true, isSmallScreen = false;
};
