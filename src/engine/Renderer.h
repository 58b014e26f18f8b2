#pragma once
#include "ChangedAreas.h"
#include "Graphics.h"

// Draws what a painter holds, and no more of it than has changed: it keeps the last frame, what stands still in it, and
// the pictures of layers.  During every call there must be a current OpenGL context.
class Renderer {
public:
    ~Renderer();

    // The painter's canvas fills a screen of that many pixels.
    void Draw(const Painter& painter, int width, int height);
    std::size_t TextureBytes() const { return graphics.TextureBytes(); }

private:
    using Command = Painter::Command;
    using Commands = std::span<const Command>;
    using Target = Graphics::Target;

    // Some of a painter's commands, drawn to a picture of their own.
    struct Layer {
        std::uint64_t hash = 0;  // of all that it shows, wherever it is
        Rect covered;            // by its shapes when it was drawn
        Rect drawn;              // the part of the pictures that is not empty
        Target picture, border;
        std::uint64_t serial = 0;
        Vec2 place;           // of its shapes when it was last shown,
        int framesThere = 0;  // and for how long by now
        bool isUsed = true;
    };
    struct Item {  // triangles, or a layer that is ready to be laid
        const Command* command;
        std::optional<Layer> layer;
        bool isGround = false;
    };
    struct Part {  // of an item: the pixels that it may touch, and a number for how it looks
        Rect pixels;
        std::uint64_t look;
    };

    std::vector<Item> DrawLayers(const Painter& painter, Commands commands, const Target& below);
    std::optional<Layer> FindKept(std::uint64_t hash, const Rect& covered, const Rect& seen);
    Layer DrawLayer(const Painter& painter, Commands commands, std::uint64_t hash, const Rect& covered,
                    const Target& below);
    void DrawItems(const Painter& painter, const std::vector<Item>& items, bool areGround = false);
    std::vector<Part> PartsOf(const Painter& painter, const Item& item) const;
    void FindGroundAndChanges(const Painter& painter, std::vector<Item>& items);
    void DropUnusedLayers();

    Graphics graphics;
    // The ground shows what stands still, with nothing below it that moves.  A frame begins as a copy of it.
    Target frame, ground;
    ChangedAreas changes, groundChanges;
    std::set<std::uint64_t> lastLooks;  // of all items
    std::vector<Layer> kept;
    std::uint64_t layersDrawn = 0;
    std::vector<Command> lastCommands;  // keep their textures alive, so that no new one passes for an old one
};
