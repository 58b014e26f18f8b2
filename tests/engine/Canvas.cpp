#include "Canvas.h"

#include <png.h>

using Channels = std::array<float, 4>;  // premultiplied, 0 to 255

static Channels ChannelsOf(std::uint32_t pixel) {
    return {float(pixel & 255), float(pixel >> 8 & 255), float(pixel >> 16 & 255), float(pixel >> 24)};
}

static Channels Sample(const Texture& texture, Vec2 uv) {
    float x = uv.x * float(texture.width) - 0.5f, y = uv.y * float(texture.height) - 0.5f;
    float left = std::floor(x), top = std::floor(y);
    Channels result = {};
    for (int corner = 0; corner < 4; ++corner) {
        int column = std::clamp(int(left) + corner % 2, 0, texture.width - 1);
        int row = std::clamp(int(top) + corner / 2, 0, texture.height - 1);
        float part = (corner % 2 ? x - left : 1 - x + left) * (corner / 2 ? y - top : 1 - y + top);
        Channels pixel = ChannelsOf(texture.pixels[std::size_t(row * texture.width + column)]);
        for (int i = 0; i < 4; ++i) result[i] += pixel[i] * part;
    }
    return result;
}

void Canvas::FillTriangle(const Texture* texture, const Rect& clip, const Vertex* const (&corners)[3], float scale) {
    auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
    Vec2 a = corners[0]->position * scale, b = corners[1]->position * scale, c = corners[2]->position * scale;
    float area = cross(b - a, c - a);
    if (area == 0) return;
    int left = std::max(0, int(std::min({a.x, b.x, c.x}))), right = std::min(width, int(std::max({a.x, b.x, c.x})) + 1);
    int low = std::max(0, int(std::min({a.y, b.y, c.y}))), high = std::min(height, int(std::max({a.y, b.y, c.y})) + 1);
    for (int y = low; y < high; ++y)
        for (int x = left; x < right; ++x) {
            Vec2 point = {float(x) + 0.5f, float(y) + 0.5f};
            float parts[] = {cross(c - b, point - b) / area, cross(a - c, point - c) / area,
                             cross(b - a, point - a) / area};
            // A point on the edge between two triangles belongs to one of them.
            auto isOutside = [](float part) { return part < 0 || (part == 0 && std::signbit(part)); };
            if (std::ranges::any_of(parts, isOutside) || !clip.Contains(point * (1 / scale))) continue;
            Channels color = {255, 255, 255, 255}, tint = {};
            Vec2 uv;
            for (int i = 0; i < 3; ++i) {
                const Vertex& corner = *corners[i];
                uv += corner.uv * parts[i];
                tint[0] += float(corner.color.red) * parts[i], tint[1] += float(corner.color.green) * parts[i];
                tint[2] += float(corner.color.blue) * parts[i], tint[3] += float(corner.color.alpha) * parts[i];
            }
            if (texture) color = Sample(*texture, uv);
            for (int i = 0; i < 4; ++i) color[i] *= tint[i] / 255;
            Color& pixel = pixels[std::size_t((height - 1 - y) * width + x)];
            auto mix = [&](int below, float over) {
                return std::uint8_t(std::min(255.0f, over + float(below) * (1 - color[3] / 255) + 0.5f));
            };
            pixel = {mix(pixel.red, color[0]), mix(pixel.green, color[1]), mix(pixel.blue, color[2]),
                     mix(pixel.alpha, color[3])};
        }
}

void Canvas::Show(const Painter& painter, float scale) {
    std::size_t index = 0;
    for (const Painter::Command& command : painter.commands)
        for (; index < command.end; index += 3) {
            const Vertex* corners[3];
            for (int i = 0; i < 3; ++i) corners[i] = &painter.vertices[painter.indices[index + std::size_t(i)]];
            bool isPlain = corners[0]->uv == Vec2{-1, -1};
            FillTriangle(isPlain ? nullptr : command.texture.get(), command.clip, corners, scale);
        }
}

void Canvas::Save(const std::string& path) const {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width), image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    if (!png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), 0, nullptr))
        throw std::runtime_error("cannot write " + path + ": " + image.message);
}
