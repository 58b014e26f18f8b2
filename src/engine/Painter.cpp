#include "Painter.h"

#include <numbers>

static Color Premultiplied(Color color, float alpha, Blend blend) {
    color = color.Faded(alpha);
    Color result = color * Color{color.alpha, color.alpha, color.alpha, 255};
    if (blend == Blend::Add) result.alpha = 0;
    return result;
}

void Painter::Clear(const Rect& canvas) {
    vertices.clear();
    indices.clear();
    commands.clear();
    clips = {canvas};
    transform = {};
    alpha = 1;
}

void Painter::Draw(const std::shared_ptr<Texture>& texture, std::span<const Vertex> corners,
                   std::span<const std::uint32_t> triangles, Blend blend) {
    bool isSame = !commands.empty() && commands.back().kind == Command::Triangles
                  && commands.back().clip == clips.back() && (commands.back().texture == texture || !texture);
    if (!isSame) commands.push_back({.texture = texture, .clip = clips.back(), .end = indices.size(), .filter = {}});
    auto first = std::uint32_t(vertices.size());
    for (const Vertex& corner : corners)
        vertices.push_back({transform * corner.position, texture ? corner.uv : Vec2{-1, -1},
                            Premultiplied(corner.color, alpha, blend)});
    for (std::uint32_t corner : triangles) indices.push_back(first + corner);
    commands.back().end = indices.size();
}

void Painter::Fill(const Rect& where, Color color) {
    Vertex corners[] = {{where.Min(), {}, color},
                        {{where.x + where.width, where.y}, {}, color},
                        {where.Max(), {}, color},
                        {{where.x, where.y + where.height}, {}, color}};
    static constexpr std::uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
    Draw(nullptr, corners, triangles);
}

// Cuts a side of a stretchable picture into its fixed ends and the part between them.
static void Cut(float start, float length, float first, float last, float size, float uv, float uvLength, float* places,
                float* uvs) {
    float shrink = first + last > length ? length / (first + last) : 1;
    places[0] = start, places[1] = start + first * shrink, places[2] = start + length - last * shrink;
    places[3] = start + length;
    uvs[0] = uv, uvs[1] = uv + uvLength * first / size, uvs[2] = uv + uvLength * (1 - last / size),
    uvs[3] = uv + uvLength;
}

void Painter::Draw(const Picture& picture, const Rect& where, Color color, Blend blend) {
    const Rect& uv = picture.uv;
    if (picture.left + picture.top + picture.right + picture.bottom == 0) {
        Vertex corners[] = {{where.Min(), {uv.x, uv.y + uv.height}, color},
                            {{where.x + where.width, where.y}, uv.Max(), color},
                            {where.Max(), {uv.x + uv.width, uv.y}, color},
                            {{where.x, where.y + where.height}, uv.Min(), color}};
        static constexpr std::uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
        return Draw(picture.texture, corners, triangles, blend);
    }
    float xs[4], ys[4], us[4], vs[4];
    Cut(where.x, where.width, picture.left, picture.right, picture.size.x, uv.x, uv.width, xs, us);
    Cut(where.y, where.height, picture.bottom, picture.top, picture.size.y, uv.y + uv.height, -uv.height, ys, vs);
    Vertex corners[16];
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t i = 0; i < 16; ++i) {
        corners[i] = {{xs[i % 4], ys[i / 4]}, {us[i % 4], vs[i / 4]}, color};
        if (i % 4 < 3 && i < 12) triangles.insert(triangles.end(), {i, i + 1, i + 5, i, i + 5, i + 4});
    }
    Draw(picture.texture, corners, triangles, blend);
}

void Painter::DrawSector(const Picture& picture, const Rect& where, float part, Color color, Blend blend) {
    part = std::clamp(part, 0.0f, 1.0f);
    std::vector<Vertex> corners;
    auto add = [&](Vec2 place) {  // from -1 to 1 each way
        Vec2 at = {(place.x + 1) / 2, (place.y + 1) / 2};
        const Rect& uv = picture.uv;
        corners.push_back(
            {where.Min() + at * where.Size(), {uv.x + uv.width * at.x, uv.y + uv.height * (1 - at.y)}, color});
    };
    add({0, 0});
    std::vector<float> turns = {0};
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < part) turns.push_back(corner);
    turns.push_back(part);
    std::vector<std::uint32_t> triangles;
    for (float turn : turns) {
        Vec2 place = {std::sin(turn * 2 * std::numbers::pi_v<float>), std::cos(turn * 2 * std::numbers::pi_v<float>)};
        add(place * (1 / std::max(std::abs(place.x), std::abs(place.y))));
        auto last = std::uint32_t(corners.size() - 1);
        if (last > 1) triangles.insert(triangles.end(), {0, last, last - 1});
    }
    Draw(picture.texture, corners, triangles, blend);
}

void Painter::BeginClip(const Rect& where) { clips.push_back(clips.back().Intersection(transform.Bounds(where))); }
void Painter::EndClip() { clips.pop_back(); }

void Painter::BeginLayer(const Filter& filter) {
    commands.push_back(
        {.kind = Command::BeginLayer, .texture = {}, .clip = clips.back(), .end = indices.size(), .filter = filter});
}

void Painter::EndLayer() {
    commands.push_back(
        {.kind = Command::EndLayer, .texture = {}, .clip = clips.back(), .end = indices.size(), .filter = {}});
}
