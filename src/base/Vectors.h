// Small value types: points, colours, rectangles.
#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vector2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    constexpr float SquaredLength() const { return x * x + y * y; }
    Vector2 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector2{};
    }
};
constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }

// A place in a scene: z is the depth among objects with the same sorting layer and order, smaller in front.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 p, float z = 0) : x(p.x), y(p.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }
    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vector3&) const = default;
};

// A tile of a world: x to the right, y upward.
struct Vector2i {
    std::int32_t x = 0, y = 0;

    constexpr Vector2i() = default;
    constexpr Vector2i(std::int32_t x, std::int32_t y) : x(x), y(y) {}
    // Coordinates may come from outside, so sums wrap instead of overflowing.
    constexpr Vector2i operator+(Vector2i o) const {
        return {std::int32_t(std::uint32_t(x) + std::uint32_t(o.x)),
                std::int32_t(std::uint32_t(y) + std::uint32_t(o.y))};
    }
    constexpr Vector2i operator-(Vector2i o) const {
        return {std::int32_t(std::uint32_t(x) - std::uint32_t(o.x)),
                std::int32_t(std::uint32_t(y) - std::uint32_t(o.y))};
    }
    constexpr bool operator==(const Vector2i&) const = default;
    std::string ToString() const { return "x " + std::to_string(x) + " y " + std::to_string(y); }
};
template <>
struct std::hash<Vector2i> {
    std::size_t operator()(const Vector2i& p) const {
        return std::size_t((std::uint64_t(std::uint32_t(p.x)) << 32 | std::uint32_t(p.y)) * 0x9E3779B97F4A7C15u >> 16);
    }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
        return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255};
    }
    static const Color white, black, clear;
};
inline constexpr Color Color::white{1, 1, 1, 1}, Color::black{0, 0, 0, 1}, Color::clear{0, 0, 0, 0};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    constexpr bool Overlaps(const Rect& o) const {
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    constexpr bool operator==(const Rect&) const = default;
};

constexpr float Lerp(float a, float b, float t) { return a + (b - a) * (t < 0 ? 0 : t > 1 ? 1 : t); }
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t)}; }
constexpr Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
