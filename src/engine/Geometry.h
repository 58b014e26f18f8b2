#pragma once
// Points, rectangles, colours and plane transforms.  y grows upwards.
#include <cstdint>
#include <string>

struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    Vec2 operator*(Vec2 other) const { return {x * other.x, y * other.y}; }
    Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    bool operator==(const Vec2&) const = default;
    float Length() const;

    std::string ToText() const;  // "0.5 1"
    static Vec2 FromText(const std::string& text);
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;  // from the lower left corner

    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    float Area() const { return width * height; }
    bool Contains(Vec2 point) const;
    Rect Intersection(const Rect& other) const;
    Rect Union(const Rect& other) const;  // the smallest one that holds both
    Rect Grown(float margin) const { return {x - margin, y - margin, width + 2 * margin, height + 2 * margin}; }
    static Rect Between(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
    bool operator==(const Rect&) const = default;
};

struct Color {
    std::uint8_t red = 255, green = 255, blue = 255, alpha = 255;

    Color operator*(Color other) const;
    Color Faded(float factor) const;
    static Color Mix(Color from, Color to, float part);
    bool operator==(const Color&) const = default;

    std::string ToText() const;  // "#FF8800", "#FF880080"
    static Color FromText(const std::string& text);
};

// Turns, scales and moves.  (a * b) does b first.
struct Transform {
    float xx = 1, xy = 0, yx = 0, yy = 1;  // (x, y) becomes (x * xx + y * xy + dx, x * yx + y * yy + dy)
    float dx = 0, dy = 0;

    static Transform Of(Vec2 position, float degrees = 0, Vec2 scale = {1, 1});
    Transform operator*(const Transform& other) const;
    Vec2 operator*(Vec2 point) const { return {point.x * xx + point.y * xy + dx, point.x * yx + point.y * yy + dy}; }
    Transform Inverse() const;  // of something flattened to a line: nothing is hit
    Rect Bounds(const Rect& rect) const;
    float Scale() const;  // how much bigger things appear
};
