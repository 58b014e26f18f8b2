/*
 * Turns pictures, plain rectangles and sectors into triangles for the renderer. Whatever is drawn
 * ends in the Draw that takes corners and triangles: it applies the present transform, bend and
 * alpha, and appends to the last command if texture, clip and erasing agree. Commands refer to
 * ranges of shapes, and shapes to ranges of vertices and indices, so the order in the lists must
 * not change. Clear begins a frame and resets the state; each BeginClip needs its EndClip.
 */
#include "Painter.h"

#include <numbers>

static Color Premultiplied(Color color, float alpha, Blend blend) {
    color = color.Faded(alpha);
    Color result = color * Color{color.alpha, color.alpha, color.alpha, 255};
    // With alpha 0 nothing of the ground is taken away, so the colour is added to it. Adding
    // therefore needs no command of its own.
    if (blend == Blend::Add) result.alpha = 0;
    return result;
}

void Painter::Clear(const Rect& canvas) {
    vertices.clear();
    indices.clear();
    shapes.clear();
    commands.clear();
    // The canvas stays at the bottom of the stack, where Canvas() reads it.
    clips = {canvas};
    transform = {};
    alpha = 1;
    bend = nullptr;
}

void Painter::Draw(const std::shared_ptr<Texture>& texture, std::span<const Vertex> corners,
                   std::span<const std::uint32_t> triangles, Blend blend) {
    // Also catches an empty list of corners, so corners[0] exists further down.
    if (alpha <= 0 || std::ranges::none_of(corners, [](const Vertex& corner) { return corner.color.alpha > 0; }))
        return;
    bool erases = blend == Blend::Erase;
    // The beginning and end of a layer are commands too, so triangles on different sides of them
    // are never merged.
    bool isSame = !commands.empty() && commands.back().kind == Command::Triangles
                  && commands.back().clip == clips.back() && commands.back().texture == texture
                  && commands.back().erases == erases;
    if (!isSame) Add({.erases = erases, .texture = texture});
    auto first = std::uint32_t(vertices.size());
    auto placeOf = [this](const Vertex& corner) {
        Vec2 place = transform * corner.position;
        return bend ? bend(place) : place;
    };
    Vec2 min = placeOf(corners[0]), max = min;
    for (const Vertex& corner : corners) {
        Vec2 place = placeOf(corner);
        vertices.push_back({place, corner.uv, Premultiplied(corner.color, alpha, blend)});
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
    shapes.push_back({Rect::Between(min, max), first, std::uint32_t(corners.size()), std::uint32_t(indices.size()),
                      std::uint32_t(triangles.size())});
    // The caller counts from its own first corner: with 8 vertices already there, its corner 2
    // becomes 10.
    for (std::uint32_t corner : triangles) indices.push_back(first + corner);
    commands.back().end = shapes.size();
}

void Painter::Add(Command command) {
    command.clip = clips.back();
    // Begins with an empty range at the end of the shapes; Draw extends it. The commands of layers
    // keep it empty.
    command.first = command.end = shapes.size();
    commands.push_back(std::move(command));
}

static constexpr std::uint32_t square[] = {0, 1, 2, 0, 2, 3};

void Painter::Fill(const Rect& where, Color color) {
    Vertex corners[] = {{where.Min(), {}, color},
                        {{where.x + where.width, where.y}, {}, color},
                        {where.Max(), {}, color},
                        {{where.x, where.y + where.height}, {}, color}};
    Draw(nullptr, corners, square);
}

// A picture along one axis: which part of it lies where.
struct Piece {
    float from, to, uvFrom, uvTo;
};

// Two ends of a fixed size, and the part between them.
static std::vector<Piece> Stretched(float start, float length, float first, float last, float size, float scale) {
    // Start 0, length 200, margins 20 and 30, size 100 and scale 1 give the pieces 0 to 20, 20 to
    // 170 and 170 to 200, which show 0 to 0.2, 0.2 to 0.7 and 0.7 to 1 of the picture.
    float left = start + first * scale, right = start + length - last * scale;
    return {{start, left, 0, first / size},
            {left, right, first / size, 1 - last / size},
            {right, start + length, 1 - last / size, 1}};
}

// One whole copy in the middle, others beside it until the ends.
static std::vector<Piece> Repeated(float start, float length, float size) {
    std::vector<Piece> pieces;
    float end = start + length, first = start + (length - size) / 2;
    // Goes back by whole copies to the one that covers the start. For length 250 and size 100 the
    // middle copy begins at 75 and the first at -25: the pieces are 0 to 75 (from 0.25 of the
    // picture), 75 to 175, and 175 to 250 (up to 0.75).
    first -= std::ceil((first - start) / size) * size;
    for (int i = 0; first + float(i) * size < end; ++i) {
        // Both ends come from the index, not from a running sum, so neighbours meet without a gap.
        float from = first + float(i) * size, to = first + float(i + 1) * size;
        pieces.push_back({std::max(from, start), std::min(to, end), std::max(0.0f, (start - from) / size),
                          std::min(1.0f, (end - from) / size)});
    }
    return pieces;
}

void Painter::Draw(const Picture& picture, const Rect& where, Color color, Blend blend) {
    const Rect& uv = picture.uv;
    bool isSliced = picture.left + picture.top + picture.right + picture.bottom != 0;
    if (!isSliced && !picture.repeatsAcross) {
        // On the canvas y grows upwards, in the texture downwards: the lower corners take the
        // larger uv.
        Vertex corners[] = {{where.Min(), {uv.x, uv.y + uv.height}, color},
                            {{where.x + where.width, where.y}, uv.Max(), color},
                            {where.Max(), {uv.x + uv.width, uv.y}, color},
                            {{where.x, where.y + where.height}, uv.Min(), color}};
        return Draw(picture.texture, corners, square, blend);
    }
    // What can't be stretched upwards keeps its proportions, and so do corners that need more room than there is.
    const float ends = std::max(picture.left + picture.right, 1.0f), heights = picture.top + picture.bottom;
    // Without margins above and below, the whole height is scaled, and the ends or copies keep
    // their proportions with it: a picture 100 high in a place 50 high has ends half as wide.
    const bool isFlat = heights == 0 && !picture.repeatsDown;
    // Otherwise margins are never enlarged, only shrunk when they don't fit: 80 together in a
    // height of 60 give 0.75.
    float scale = isFlat ? where.height / picture.size.y : std::min(1.0f, where.height / std::max(heights, 1.0f));
    if (isSliced) scale = std::min(scale, where.width / ends);
    std::vector<Piece> across =
        isSliced ? Stretched(where.x, where.width, picture.left, picture.right, picture.size.x, scale)
                 : Repeated(where.x, where.width, picture.size.x * scale);
    std::vector<Piece> down =
        picture.repeatsDown ? Repeated(where.y, where.height, picture.size.y)
                            : Stretched(where.y, where.height, picture.bottom, picture.top, picture.size.y, scale);
    const std::size_t first = shapes.size();
    for (const Piece& row : down)
        for (const Piece& column : across) {
            float left = uv.x + uv.width * column.uvFrom, right = uv.x + uv.width * column.uvTo;
            // Rows run from the bottom up, hence the 1 minus: a row that begins at 0.2 of a full
            // texture reads from 0.8.
            float bottom = uv.y + uv.height * (1 - row.uvFrom), top = uv.y + uv.height * (1 - row.uvTo);
            Vertex corners[] = {{{column.from, row.from}, {left, bottom}, color},
                                {{column.to, row.from}, {right, bottom}, color},
                                {{column.to, row.to}, {right, top}, color},
                                {{column.from, row.to}, {left, top}, color}};
            if (isSliced && picture.isHollow && &row == &down[1] && &column == &across[1]) continue;
            // A margin of 0 makes an empty piece, which would only cost vertices.
            if (column.from < column.to && row.from < row.to) Draw(picture.texture, corners, square, blend);
        }
    Join(first);
}

// Makes one shape of a picture's pieces.  The renderer sees by the first one how large the picture is drawn: that is a
// corner, and not stretched.
void Painter::Join(std::size_t first) {
    // Nothing was drawn, for example at alpha 0, and there may be no command at all to correct.
    if (first == shapes.size()) return;
    Shape& whole = shapes[first];
    for (const Shape& shape : std::span(shapes).subspan(first + 1)) {
        whole.bounds = whole.bounds.Union(shape.bounds);
        // The sums describe one unbroken range, because each Draw has put its vertices and indices
        // right behind those before.
        whole.vertexCount += shape.vertexCount;
        whole.indexCount += shape.indexCount;
    }
    shapes.resize(first + 1);
    // The range counted the pieces, which are now one shape.
    commands.back().end = shapes.size();
}

void Painter::DrawSector(const Picture& picture, const Rect& where, float from, float to, Color color) {
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    // The part of a turn at which a ray meets the upper right corner: 0.125 for a square.
    float corner = std::atan2(where.width, where.height) / turn;
    std::vector<float> rays = {from};
    // Rays through the corners in between let the fan follow the sides. In a square, 0 to 0.25
    // gets a third ray at 0.125, and so two triangles instead of one that cuts the corner off.
    for (float ray : {corner, 0.5f - corner, 0.5f + corner, 1 - corner})
        if (ray > from && ray < to) rays.push_back(ray);
    rays.push_back(to);

    const Rect& uv = picture.uv;
    std::vector<Vertex> corners = {{where.Center(), uv.Center(), color}};
    std::vector<std::uint32_t> triangles;
    for (float ray : rays) {
        Vec2 way = {std::sin(ray * turn), std::cos(ray * turn)};  // until it meets a side, in halves of the sides
        // Stretches the direction until its larger share of a side is 1; the next line makes that
        // 0.5, the distance from the middle to the side.
        way = way * (1 / std::max(std::abs(way.x) / where.width, std::abs(way.y) / where.height));
        way = {way.x / where.width / 2, way.y / where.height / 2};
        corners.push_back(
            {where.Center() + way * where.Size(), uv.Center() + Vec2{way.x * uv.width, -way.y * uv.height}, color});
        auto last = std::uint32_t(corners.size() - 1);
        // Corner 0 is the middle and the first ray has no neighbour yet, so triangles begin with
        // the second ray.
        if (last > 1) triangles.insert(triangles.end(), {0, last - 1, last});
    }
    Draw(picture.texture, corners, triangles);
}

// Stored in pixels of the canvas, so later changes of the transform don't move it. An inner clip
// can only narrow the outer one, and a turned rectangle clips by its bounds.
void Painter::BeginClip(const Rect& where) { clips.push_back(clips.back().Intersection(transform.Bounds(where))); }
void Painter::EndClip() { clips.pop_back(); }

void Painter::BeginLayer(const Filter& filter) { Add({.kind = Command::BeginLayer, .filter = filter}); }
void Painter::EndLayer() { Add({.kind = Command::EndLayer}); }
