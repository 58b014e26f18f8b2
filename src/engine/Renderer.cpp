/*
 * Brings a painter's commands to the screen and redraws only the areas where something has
 * changed. DrawLayers first turns layers into pictures, kept or new; FindGroundAndChanges then
 * splits the items into still and moving ones; Draw mends the ground, copies it to the frame and
 * draws the moving items on top. Changes are found by comparing hashes between frames, so whatever
 * alters the image has to enter one. The pictures in `kept` must last until the frame is shown.
 */
#include "Renderer.h"

// For values without padding.
template<class T> static std::uint64_t Mix(std::uint64_t hash, const T& value) {
    // Compiles only for trivially copyable types whose size is a multiple of 4; a pointer of 8
    // bytes goes in as two words.
    for (auto word : std::bit_cast<std::array<std::uint32_t, sizeof(T) / 4>>(value)) hash = MixHash(hash, word);
    return hash;
}

// All that decides how a command's shapes look, but for their corners.
static std::uint64_t LookOf(const Painter& painter, const Painter::Command& command) {
    std::uint64_t hash = Mix(Mix(0, command.texture.get()), command.texture ? command.texture->version : 0);
    // `isHD` and the canvas are part of each look, so a change of either makes everything count as
    // changed.
    hash = Mix(hash, std::array<int, 3>{command.kind, command.erases, painter.isHD});
    return Mix(Mix(Mix(hash, command.clip), command.filter), painter.Canvas());
}

// Hashes corners relative to `origin`, in steps of 1/64, so that a layer that moves as a whole
// keeps its hash despite rounding errors: a corner at 10.5 with origin 10 gives 32, and so does
// 20.5 with origin 20. The bits are hashed, and -0 has other bits than 0, hence the added zero.
static std::uint64_t MixShape(std::uint64_t hash, const Painter& painter, const Painter::Shape& shape, Vec2 origin) {
    for (Vertex corner : std::span(painter.vertices).subspan(shape.firstVertex, shape.vertexCount)) {
        Vec2 place = (corner.position - origin) * 64;
        corner.position = {std::rint(place.x) + 0.0f, std::rint(place.y) + 0.0f};  // and never -0
        hash = Mix(hash, corner);
    }
    return Mix(hash, shape.indexCount);
}

// Whether a plain shape hides all that was drawn before it.
static bool CoversCanvas(const Painter& painter, const Painter::Shape& shape) {
    const Rect &bounds = shape.bounds, &canvas = painter.Canvas();
    // Each corner has to lie in a corner of the bounds. A square standing on its tip has bounds
    // that may fill the canvas, but leaves the canvas's corners open.
    auto isOpaqueCorner = [&](const Vertex& corner) {
        const Vec2 place = corner.position, min = bounds.Min(), max = bounds.Max();
        return corner.color.alpha == 255 && (place.x == min.x || place.x == max.x)
               && (place.y == min.y || place.y == max.y);
    };
    return shape.vertexCount == 4 && bounds.Intersection(canvas).Area() >= canvas.Area() * 0.9999f
           && std::ranges::all_of(std::span(painter.vertices).subspan(shape.firstVertex, 4), isOpaqueCorner);
}

// Without those that lie below a plain cover, so that their textures need not be read.
static std::span<const Painter::Command> SeenCommands(const Painter& painter) {
    std::span<const Painter::Command> seen = painter.commands;
    // A cover inside a layer does not count, since the layer may be clipped or filtered when it is
    // laid. Textures are ruled out because they may have clear pixels. The last cover wins, and
    // the result starts with that command itself, outside any layer, so begins and ends still
    // match.
    int depth = 0;
    for (std::size_t i = 0; i < painter.commands.size(); ++i) {
        const Painter::Command& command = painter.commands[i];
        depth += (command.kind == Painter::Command::BeginLayer) - (command.kind == Painter::Command::EndLayer);
        const bool isPlain = command.kind == Painter::Command::Triangles && !command.texture && !command.erases;
        if (depth == 0 && isPlain && command.clip == painter.Canvas()
            && std::ranges::any_of(painter.ShapesOf(command),
                                   [&](const Painter::Shape& shape) { return CoversCanvas(painter, shape); }))
            seen = std::span(painter.commands).subspan(i);
    }
    return seen;
}

Renderer::~Renderer() {
    DropUnusedLayers();  // all, between two frames
    graphics.GiveBack(frame), graphics.GiveBack(ground);
}

void Renderer::Draw(const Painter& painter, int width, int height) {
    graphics.BeginFrame(painter, float(width) / painter.Canvas().width);
    for (Target* target : {&frame, &ground}) {
        if (target->width != width || target->height != height)
            graphics.GiveBack(std::exchange(*target, graphics.Take(width, height, {})));
        target->area = painter.Canvas();
    }

    // Layers come first: finding the changes needs to know where each picture lies and whether it
    // was drawn anew.
    std::vector<Item> items = DrawLayers(painter, SeenCommands(painter), frame);
    FindGroundAndChanges(painter, items);
    std::vector<Rect> areas = changes.End();
    for (const Rect& pixels : groundChanges.End(areas)) {
        graphics.DrawTo(ground, ground.ToCanvas(pixels));
        graphics.Clear({0, 0, 0, 255});
        DrawItems(painter, items, true);
    }
    // First all copies: each makes software drivers wait until what was drawn before is done.
    for (const Rect& pixels : areas) {
        graphics.DrawTo(frame, frame.ToCanvas(pixels));
        graphics.Copy(ground);
    }
    for (const Rect& pixels : areas) {
        graphics.DrawTo(frame, frame.ToCanvas(pixels));
        DrawItems(painter, items);
    }
    graphics.Show(frame);
    DropUnusedLayers();
    lastCommands = painter.commands;
}

void Renderer::DrawItems(const Painter& painter, const std::vector<Item>& items, bool areGround) {
    for (const auto& [command, layer, isGround] : items) {
        if (isGround != areGround) continue;
        if (!layer) {
            graphics.Draw(painter, *command);
            continue;
        }
        // Keeps out the empty room that a picture may have beyond `drawn`. The outline goes first,
        // so that the picture lies over it.
        Rect clip = command->clip.Intersection(layer->drawn);
        if (layer->border.texture) graphics.LayAsOutline(layer->border, command->filter, clip);
        graphics.Lay(layer->picture, command->filter, clip);
    }
}

std::vector<Renderer::Part> Renderer::PartsOf(const Painter& painter, const Item& item) const {
    std::vector<Part> parts;
    std::uint64_t look = LookOf(painter, *item.command);
    auto add = [&](const Rect& bounds, std::uint64_t partLook) {
        parts.push_back({frame.ToPixels(bounds.Intersection(item.command->clip)).Grown(1), partLook});
    };
    // A layer drawn anew has a new serial, and one that only moved has a new area, so either shows
    // as a change. Plain shapes each make a part of their own, so that one that changes does not
    // drag the others along.
    if (item.layer) add(item.layer->drawn, Mix(Mix(look, item.layer->serial), item.layer->picture.area));
    for (const Painter::Shape& shape : painter.ShapesOf(*item.command))
        add(shape.bounds, MixShape(look, painter, shape, {}));
    return parts;
}

void Renderer::FindGroundAndChanges(const Painter& painter, std::vector<Item>& items) {
    changes.Begin(frame.width, frame.height), groundChanges.Begin(frame.width, frame.height);
    std::set<std::uint64_t> looks;
    std::vector<Rect> moving;
    for (Item& item : items) {
        std::vector<Part> parts = PartsOf(painter, item);
        std::uint64_t look = 0;
        for (const Part& part : parts) look = MixHash(look, part.look);
        looks.insert(look);
        auto hidesMotion = [&](const Part& part) {
            return std::ranges::any_of(moving, [&](auto& below) { return below.Intersection(part.pixels).Area() > 0; });
        };
        // Ground is drawn before everything else, so an item may join it only if nothing that
        // moves lies below it. A still label over a moving picture therefore counts as moving too,
        // and so does what overlaps the label later. A new item becomes ground in its second frame
        // at the earliest.
        item.isGround = lastLooks.contains(look) && std::ranges::none_of(parts, hidesMotion);
        for (const Part& part : parts) {
            changes.Add(part.pixels, part.look);
            if (item.isGround)
                groundChanges.Add(part.pixels, part.look);
            else
                moving.push_back(part.pixels);
        }
    }
    lastLooks = std::move(looks);
}

// ---- Layers ----

// The command that begins a layer and those in it.  One that nobody ended reaches to the end.
static std::span<const Painter::Command> LayerAt(std::span<const Painter::Command> commands) {
    int depth = 0;
    auto end = std::ranges::find_if(commands, [&](const Painter::Command& command) {
        depth += (command.kind == Painter::Command::BeginLayer) - (command.kind == Painter::Command::EndLayer);
        return depth == 0;
    });
    return {commands.begin(), end};
}

// Returns what is left to be drawn on `below`.
std::vector<Renderer::Item> Renderer::DrawLayers(const Painter& painter, Commands commands, const Target& below) {
    std::vector<Item> items;
    for (std::size_t i = 0; i < commands.size(); ++i) {
        const Command& command = commands[i];
        if (command.kind == Command::Triangles) items.push_back({&command, {}});
        if (command.kind != Command::BeginLayer) continue;
        Commands inside = LayerAt(commands.subspan(i));
        // Lands on the EndLayer, which the loop then steps over. Inner layers are left to
        // DrawLayer.
        i += inside.size();
        // Without any shape there is nothing to show, and `first` would not point to a shape of
        // this layer.
        if (command.first == inside.back().end) continue;

        Rect covered = painter.shapes[command.first].bounds;
        Vec2 origin = covered.Min();
        // Of the layer's own command, only blur and outline enter, as they are drawn into the
        // picture; its place and clip do not, and FindKept checks those instead.
        std::uint64_t hash = Mix(0, std::array{below.Scale(), command.filter.blur, command.filter.outline});
        for (const Command& each : inside.subspan(1)) {
            hash = Mix(hash, LookOf(painter, each));
            for (const Painter::Shape& shape : painter.ShapesOf(each)) {
                hash = MixShape(hash, painter, shape, origin);
                covered = covered.Union(shape.bounds);
            }
        }
        auto layer = FindKept(hash, covered, command.clip.Intersection(below.area));
        items.push_back({&command, layer ? *layer : DrawLayer(painter, inside, hash, covered, below)});
    }
    return items;
}

// While a layer moves, the same picture will do.  Where it comes to rest it is drawn anew, sharp.
std::optional<Renderer::Layer> Renderer::FindKept(std::uint64_t hash, const Rect& covered, const Rect& seen) {
    auto find = [&](auto fits) {
        return std::ranges::find_if(kept, [&](const Layer& each) { return each.hash == hash && fits(each); });
    };
    // Equal layers share a hash. Each takes the picture drawn at its own place if there is one, or
    // else one that no other has taken in this frame.
    auto found = find([&](const Layer& each) { return each.covered.Min() == covered.Min(); });
    if (found == kept.end()) found = find([](const Layer& each) { return !each.isUsed; });
    if (found == kept.end()) return std::nullopt;

    Vec2 way = covered.Min() - found->covered.Min();
    // Counts the frames without a move: 0 in the frame of the last move, 6 six frames later, when
    // a shifted picture is refused below and DrawLayer makes a new one for this place.
    found->framesThere = covered.Min() == std::exchange(found->place, covered.Min()) ? found->framesThere + 1 : 0;
    Layer moved = *found;
    // Only the copy is shifted. The kept one still tells where it was drawn, so `way` does not add
    // up errors from frame to frame.
    for (Rect* rect : {&moved.drawn, &moved.picture.area, &moved.border.area}) rect->x += way.x, rect->y += way.y;
    Rect needed = covered.Intersection(seen);
    // A picture drawn while half of the layer was off the screen lacks the rest, and will not do
    // once that comes into view. The small margins forgive rounding.
    bool holdsAll = needed.Intersection(moved.drawn.Grown(0.01f)).Area() >= needed.Area() * 0.9999f;
    if (!holdsAll || (way != Vec2() && found->framesThere > 5)) return std::nullopt;
    found->isUsed = true;
    return moved;
}

Renderer::Layer Renderer::DrawLayer(const Painter& painter, Commands commands, std::uint64_t hash, const Rect& covered,
                                    const Target& below) {
    const Filter& filter = commands[0].filter;
    // Canvas units for each pixel. At scale 1, a blur of 32 doubles this twice, to 4, where the
    // blur spans 8 pixels.
    float step = 1 / below.Scale();
    while (filter.blur / step > 8 && filter.outline == 0) step *= 2;  // what is blurred needs fewer pixels
    // Room for what spreads beyond the shapes: a blur of 4 with an outline of 2 gives 9 units on
    // each side.
    float border = 1.5f * (filter.blur + filter.outline);
    Rect area = covered.Intersection(commands[0].clip).Grown(border).Intersection(below.area);

    // One that was there in the last frame is moving.  It gets what lies beyond the screen, too, so that the same
    // picture will do while all shakes.
    std::vector<Command> beyond;
    const bool isMoving = border == 0 && std::ranges::count(kept, hash, &Layer::hash) > 0;
    if (isMoving && commands[0].clip == painter.Canvas()) {
        constexpr float way = 64;
        area = covered.Intersection(below.area.Grown(way));
        // Clips at the canvas's edge would cut off the added room. The items made below point into
        // this copy, so it has to outlive DrawItems.
        beyond.assign(commands.begin(), commands.end());
        for (Command& command : beyond)
            if (command.clip == painter.Canvas()) command.clip = command.clip.Grown(way);
        commands = beyond;
    }

    // Whole pixels of what lies below, so that nothing loses its sharpness.
    Vec2 min = (area.Min() - below.area.Min()) * (1 / step), max = (area.Max() - below.area.Min()) * (1 / step);
    // With a step of 1, an area from 10.3 to 20.6 becomes 10 to 21.
    min = {std::floor(min.x), std::floor(min.y)}, max = {std::ceil(max.x), std::ceil(max.y)};
    Vec2 corner = below.area.Min() + min * step, size = {std::max(max.x - min.x, 1.0f), std::max(max.y - min.y, 1.0f)};
    // `drawn` is set before the size is rounded up: of a picture 128 pixels wide, it may cover
    // only 100.
    Layer layer = {.hash = hash, .covered = covered, .drawn = Rect::Between(corner, corner + size * step)};
    // With room to spare, what grows and shrinks finds a picture of its size.  A blur would show the empty room.
    if (border == 0) size = Vec2{std::ceil(size.x / 64), std::ceil(size.y / 64)} * 64;
    layer.picture = graphics.Take(int(size.x), int(size.y), Rect::Between(corner, corner + size * step));

    // Inner layers must be finished before DrawTo, since each directs the drawing to its own
    // picture.
    std::vector<Item> items = DrawLayers(painter, commands.subspan(1), layer.picture);
    graphics.DrawTo(layer.picture, layer.picture.area);
    graphics.Clear({0, 0, 0, 0});
    DrawItems(painter, items);
    if (filter.blur > 0) graphics.GiveBack(std::exchange(layer.picture, graphics.Blurred(layer.picture, filter.blur)));
    if (filter.outline > 0) layer.border = graphics.Blurred(layer.picture, filter.outline);
    // The hash is the same when a layer is drawn anew; the serial is what tells PartsOf that its
    // pixels differ.
    layer.serial = ++layersDrawn;
    layer.place = covered.Min();
    return kept.emplace_back(layer);
}

// Ends a frame: clears each mark and gives back what was not marked. Layers inside a kept layer
// are not asked for again, so theirs go too; the outer picture already shows them.
void Renderer::DropUnusedLayers() {
    std::erase_if(kept, [this](Layer& layer) {
        if (std::exchange(layer.isUsed, false)) return false;
        graphics.GiveBack(layer.picture), graphics.GiveBack(layer.border);
        return true;
    });
}
