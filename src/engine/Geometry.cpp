/*
 * Does the arithmetic for layout, hit tests and colours, and turns points and colours into text
 * and back. Text of the wrong form raises DataError, while degenerate geometry gives empty or
 * infinite results instead of an error.
 */
#include "Geometry.h"

#include <numbers>

float Vec2::Length() const { return std::hypot(x, y); }

std::string Vec2::ToText() const { return fmt::format("{} {}", x, y); }

Vec2 Vec2::FromText(const std::string& text) {
    Vec2 result;
    char end;
    // The extra %c catches trailing characters: "1 2x" yields 3 and "1" yields 1, and both are
    // refused.
    if (std::sscanf(text.c_str(), "%f %f%c", &result.x, &result.y, &end) != 2)
        throw DataError("expected two numbers like \"0.5 1\", found \"" + text + "\"");
    return result;
}

// The left and lower edges belong to the rectangle, the right and upper ones do not, so neighbours
// never share a point and an empty one contains none.
bool Rect::Contains(Vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
}

Rect Rect::Intersection(const Rect& other) const {
    Vec2 min = {std::max(x, other.x), std::max(y, other.y)};
    Vec2 max = {std::min(x + width, other.x + other.width), std::min(y + height, other.y + other.height)};
    // Rectangles that lie apart give size zero, not a negative one: for 0 to 10 and 20 to 30, min
    // is 20 and max is raised from 10 to 20.
    return Between(min, {std::max(min.x, max.x), std::max(min.y, max.y)});
}

// An empty rectangle still counts with its position, so a default one draws the result to the
// origin.
Rect Rect::Union(const Rect& other) const {
    return Between({std::min(x, other.x), std::min(y, other.y)},
                   {std::max(Max().x, other.Max().x), std::max(Max().y, other.Max().y)});
}

// Adding 127 rounds to the nearest value, and 255 leaves the other factor unchanged.
static std::uint8_t Multiply(int a, int b) { return std::uint8_t((a * b + 127) / 255); }

Color Color::operator*(Color other) const {
    return {Multiply(red, other.red), Multiply(green, other.green), Multiply(blue, other.blue),
            Multiply(alpha, other.alpha)};
}

Color Color::Faded(float factor) const {
    return {red, green, blue, std::uint8_t(std::lround(alpha * std::clamp(factor, 0.0f, 1.0f)))};
}

Color Color::Mix(Color from, Color to, float part) {
    // `part` may overshoot 0 to 1, so the result is limited: from 200 to 250 with part 2 would be
    // 300 and becomes 255.
    auto mix = [part](int a, int b) { return std::uint8_t(std::clamp<long>(std::lround(a + (b - a) * part), 0, 255)); };
    return {mix(from.red, to.red), mix(from.green, to.green), mix(from.blue, to.blue), mix(from.alpha, to.alpha)};
}

std::string Color::ToText() const {
    return alpha == 255 ? fmt::format("#{:02X}{:02X}{:02X}", red, green, blue)
                        : fmt::format("#{:02X}{:02X}{:02X}{:02X}", red, green, blue, alpha);
}

Color Color::FromText(const std::string& text) {
    bool isHex = text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos;
    if (text[0] != '#' || !isHex || (text.size() != 7 && text.size() != 9))
        throw DataError("expected a colour like #FF8800 or #FF880080, found \"" + text + "\"");
    unsigned long value = std::stoul(text.substr(1), nullptr, 16);
    // Without alpha the colour is opaque: FF8800 becomes FF8800FF.
    if (text.size() == 7) value = value << 8 | 255;
    return {std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value)};
}

Transform Transform::Of(Vec2 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    float angle = degrees * std::numbers::pi_v<float> / 180, sine = std::sin(angle), cosine = std::cos(angle);
    // Scales first, then turns counterclockwise, then moves.
    return {cosine * scale.x, -sine * scale.y, sine * scale.x, cosine * scale.y, position.x, position.y};
}

Transform Transform::operator*(const Transform& other) const {
    Vec2 position = *this * Vec2{other.dx, other.dy};
    return {xx * other.xx + xy * other.yx,
            xx * other.xy + xy * other.yy,
            yx * other.xx + yy * other.yx,
            yx * other.xy + yy * other.yy,
            position.x,
            position.y};
}

Transform Transform::Inverse() const {
    float determinant = xx * yy - xy * yx;
    // Every point goes to infinity, which no finite rectangle contains.
    if (std::abs(determinant) < 1e-12f) return {0, 0, 0, 0, INFINITY, INFINITY};
    Transform result = {yy / determinant, -xy / determinant, -yx / determinant, xx / determinant, 0, 0};
    // The move is still zero here, so only the turning and scaling are applied to the negated
    // offset.
    Vec2 position = result * Vec2{-dx, -dy};
    result.dx = position.x, result.dy = position.y;
    return result;
}

Rect Transform::Bounds(const Rect& rect) const {
    Vec2 min = *this * rect.Min(), max = min;
    // After a turn any corner can be the outermost, so all four are tried.
    for (Vec2 corner : {rect.Max(), Vec2{rect.x, rect.y + rect.height}, Vec2{rect.x + rect.width, rect.y}}) {
        Vec2 point = *this * corner;
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    return Rect::Between(min, max);
}

// The root of the change in area: scales of 2 and 8 give 4, and mirroring does not matter.
float Transform::Scale() const { return std::sqrt(std::abs(xx * yy - xy * yx)); }
