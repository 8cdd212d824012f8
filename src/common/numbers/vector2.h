#pragma once

#include <cmath>
#include <numbers>

namespace Zedoza {

// A point or direction on the board, in board units; y grows upward.
struct Vector2 {
    float x = 0;
    float y = 0;

    Vector2& operator+=(Vector2 other) { return *this = {x + other.x, y + other.y}; }
    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
};

inline float SquaredLength(Vector2 a) { return a.x * a.x + a.y * a.y; }
inline float Length(Vector2 a) { return std::sqrt(SquaredLength(a)); }
inline float Distance(Vector2 a, Vector2 b) { return Length(a - b); }

// Close enough to be taken for the same place.
inline bool AreSame(Vector2 a, Vector2 b) { return SquaredLength(a - b) < 1e-10f; }

// Of length 1, or zero where there is hardly any direction.
inline Vector2 Normalized(Vector2 a) {
    const float length = Length(a);
    return length > 1e-5f ? Vector2{a.x / length, a.y / length} : Vector2{};
}

// Counter-clockwise.
inline Vector2 Rotated(Vector2 a, float degrees) {
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const float sine = std::sin(radians), cosine = std::cos(radians);
    return {a.x * cosine - a.y * sine, a.x * sine + a.y * cosine};
}

}
