#pragma once

#include <cmath>
#include <cstdint>

// Plain numbers of the scene. Single precision stays single precision: no widening, no fused steps.
// The world is left-handed: x right, y up, z away from the viewer. Angles are degrees.

struct Vec2 {
  float x = 0, y = 0;
  constexpr Vec2() = default;
  constexpr Vec2(float x, float y) : x(x), y(y) {}
  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
  constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  friend constexpr bool operator==(Vec2, Vec2) = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr Vec2 XY() const { return {x, y}; }
  friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend constexpr Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  friend constexpr Vec3 operator/(Vec3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
  constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  friend constexpr bool operator==(Vec3, Vec3) = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  Vec3 Normalized() const;  // zero stays zero
};
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  /// Turns about z, then x, then y (degrees), as the angles of an object are told.
  static Quat Euler(Vec3 angles);
  /// Looks along `forward` with `up` as near as can be; a zero vector gives no rotation.
  static Quat Look(Vec3 forward, Vec3 up = {0, 1, 0});
  static Quat Slerp(Quat a, Quat b, float t);
  Vec3 Angles() const;  // each 0..360
  Quat Inverse() const { return {-x, -y, -z, w}; }
  friend Quat operator*(Quat a, Quat b);
  friend Vec3 operator*(Quat q, Vec3 point);
  friend constexpr bool operator==(Quat, Quat) = default;
};

/// Column-major 4 × 4 matrix, laid out as the graphics card reads it.
struct Mat4 {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  static Mat4 Placement(Vec3 position, Quat rotation, Vec3 scale);
  static Mat4 Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane);
  static Mat4 Orthographic(float halfWidth, float halfHeight, float nearPlane, float farPlane);
  /// A matrix that can't be inverted (a scale of 0) gives one that maps everything to the origin.
  Mat4 Inverse() const;
  Vec3 Point(Vec3 p) const;      // without the division by w
  Vec3 Direction(Vec3 d) const;  // without the translation
  Vec3 Project(Vec3 p) const;    // with the division by w
  friend Mat4 operator*(const Mat4& a, const Mat4& b);
};

/// Where a ray meets the plane that x and y of a placement lie in, in the placement's own coordinates. False when the
/// ray runs along the plane or the placement is squeezed to nothing; a depth scale of 0 does no harm.
bool MeetPlane(const Mat4& placement, Vec3 origin, Vec3 direction, Vec2& local);

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  static constexpr Color Bytes(std::uint32_t rgba) {
    return {float(rgba >> 24) / 255.0f, float(rgba >> 16 & 255) / 255.0f, float(rgba >> 8 & 255) / 255.0f,
            float(rgba & 255) / 255.0f};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  friend constexpr Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
  friend constexpr bool operator==(Color, Color) = default;
};
namespace Colors {
inline constexpr Color white{1, 1, 1}, black{0, 0, 0}, clear{0, 0, 0, 0}, red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
inline constexpr Color yellow{1, 0.92156863f, 0.015686275f}, gray{0.5f, 0.5f, 0.5f}, cyan{0, 1, 1}, magenta{1, 0, 1};
}  // namespace Colors

/// x and y name the lower-left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  friend constexpr bool operator==(Rect, Rect) = default;
};

constexpr float Clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
constexpr float Clamp01(float v) { return Clamp(v, 0, 1); }
/// `t` is held between 0 and 1 in all of these.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
/// Moves towards the target like a damped spring that never overshoots; `velocity` is kept by the caller.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float deltaTime);
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
/// The shortest turn from one angle to the other, -180..180.
float DeltaAngle(float from, float to);
bool Near(float a, float b);  // equal but for rounding; fades end by it
bool Near(Vec2 a, Vec2 b);
bool Near(Vec3 a, Vec3 b);
/// Smooth noise, 0..1.
float Noise(float x, float y);

/// Whole numbers from floats: cut towards zero; out of range and not-a-number give the nearest bound and 0.
std::int32_t ToInt(float v);
std::int32_t ToInt(double v);
std::int64_t ToInt64(double v);
/// Halves go to the even neighbour.
std::int32_t RoundToInt(float v);
std::int32_t RoundToInt(double v);
std::int32_t CeilToInt(float v);
std::int32_t FloorToInt(float v);
