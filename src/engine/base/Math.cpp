/*
 * Computes the rotations, matrices, damped motion, noise and number conversions of the scene.
 * Quaternions and matrices share one convention: in a product the right-hand factor acts first,
 * and points stand to the right. Angles come in and go out as degrees and are turned into radians
 * only for the trigonometry. Nothing here keeps state; the damping functions change the velocity
 * that the caller hands back on the next step. Degenerate input such as a zero vector or a
 * singular matrix mostly gets a fixed fallback, which other functions here test for.
 */
#include "engine/base/Math.h"

#include <algorithm>
#include <limits>

namespace {
constexpr float degrees = 57.29577951f, radians = 0.01745329252f;

float Wrapped(float angle) {
  angle = std::fmod(angle, 360.0f);
  if (angle < 0) angle += 360;
  return angle >= 360 ? 0 : angle;
}

// The axes have to be perpendicular unit vectors. In each case s is four times the part that gets
// s / 4: without rotation the trace is 3, s is 4 and w is 1.
Quat FromAxes(Vec3 x, Vec3 y, Vec3 z) {
  // The largest of the four parts is computed first: dividing by a small one would lose the others.
  const float trace = x.x + y.y + z.z;
  if (trace > 0) {
    const float s = std::sqrt(trace + 1) * 2;
    return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
  }
  // A half turn about x has the diagonal 1, -1, -1, so the trace is -1 and w is 0; here s is 4 and
  // x becomes 1.
  if (x.x > y.y && x.x > z.z) {
    const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
    return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
  }
  if (y.y > z.z) {
    const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
    return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
  }
  const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
  return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}
}  // namespace

Vec3 Vec3::Normalized() const {
  const float length = Length();
  // Anything shorter counts as zero too. Look compares the result with an exact zero vector.
  return length > 1e-12f ? *this / length : Vec3();
}

Quat Quat::Euler(Vec3 angles) {
  // A quaternion holds the sine and cosine of half the angle: 90 degrees about y gives y and w of
  // 0.7071. Angles undoes exactly the factor order below, so the two must change together.
  const Vec3 half = angles * (radians / 2);
  const Quat x{std::sin(half.x), 0, 0, std::cos(half.x)};
  const Quat y{0, std::sin(half.y), 0, std::cos(half.y)};
  const Quat z{0, 0, std::sin(half.z), std::cos(half.z)};
  return y * x * z;
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
  const Vec3 z = forward.Normalized();
  if (z == Vec3()) return {};
  Vec3 x = Cross(up, z).Normalized();
  // With up parallel to the view the cross product vanishes. Looking straight up or down, the z
  // axis then stands in for up, with its sign chosen so that x stays (1, 0, 0) both ways.
  if (x == Vec3()) x = Cross(std::abs(z.y) > 0.9f ? Vec3(0, 0, z.y > 0 ? -1.0f : 1.0f) : Vec3(0, 1, 0), z).Normalized();
  return FromAxes(x, Cross(z, x), z);
}

Quat Quat::Slerp(Quat a, Quat b, float t) {
  t = Clamp01(t);
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  if (cosine < 0) {  // the same rotation, the short way round
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  float fromA = 1 - t, fromB = t;
  // For nearly equal rotations the sine gets close to 0 and rounding may lift the cosine above 1,
  // where acos fails; the plain weights do there, as the result is normalized anyway. Two
  // rotations 90 degrees apart have an angle of 45 here, so halfway both weights are 0.541.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine), sine = std::sin(angle);
    fromA = std::sin(fromA * angle) / sine;
    fromB = std::sin(fromB * angle) / sine;
  }
  const Quat mix{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                 a.w * fromA + b.w * fromB};
  const float length = std::sqrt(mix.x * mix.x + mix.y * mix.y + mix.z * mix.z + mix.w * mix.w);
  return length > 0 ? Quat{mix.x / length, mix.y / length, mix.z / length, mix.w / length} : a;
}

Vec3 Quat::Angles() const {
  const float sinX = 2 * (w * x - y * z);
  const float sinZcosX = 2 * (x * y + w * z), cosZcosX = 1 - 2 * (x * x + z * z);
  // Never negative, so pitch lies between -90 and 90 before wrapping. Angles beyond that come back
  // as another triple for the same rotation: (120, 0, 0) gives (60, 180, 180).
  const float cosX = std::sqrt(sinZcosX * sinZcosX + cosZcosX * cosZcosX);
  const float pitch = std::atan2(sinX, cosX) * degrees;
  if (cosX < 1e-3f)  // looking straight up or down: yaw and roll are one turn, told as yaw
    return {Wrapped(pitch), Wrapped(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z)) * degrees), 0};
  return {Wrapped(pitch), Wrapped(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y)) * degrees),
          Wrapped(std::atan2(sinZcosX, cosZcosX) * degrees)};
}

Quat operator*(Quat a, Quat b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
          a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

// A shorter form of q * point * inverse, right only for a unit quaternion.
Vec3 operator*(Quat q, Vec3 point) {
  const Vec3 axis{q.x, q.y, q.z};
  const Vec3 turn = Cross(axis, point) * 2;
  return point + turn * q.w + Cross(axis, turn);
}

// The columns are the turned and scaled axes, so a point is scaled, then turned, then moved: with
// scale 2 and position (5, 0, 0), (1, 0, 0) lands on (7, 0, 0).
Mat4 Mat4::Placement(Vec3 position, Quat rotation, Vec3 scale) {
  const Vec3 x = rotation * Vec3(1, 0, 0) * scale.x, y = rotation * Vec3(0, 1, 0) * scale.y,
             z = rotation * Vec3(0, 0, 1) * scale.z;
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Mat4 Mat4::Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane) {
  // The angle is the vertical one, since only x is divided by the aspect; 90 degrees gives a focus
  // of 1.
  const float focus = 1 / std::tan(fieldOfView * radians / 2), depth = farPlane - nearPlane;
  Mat4 result;
  result.m[0] = focus / aspect;
  result.m[5] = focus;
  // After the division by w, which is z here, the near plane lands on -1 and the far plane on 1.
  // The near plane must not be 0, nor equal to the far one.
  result.m[10] = (farPlane + nearPlane) / depth;
  result.m[11] = 1;  // z points away from the viewer
  result.m[14] = -2 * farPlane * nearPlane / depth;
  // The default matrix has a 1 here, which would be added to w.
  result.m[15] = 0;
  return result;
}

Mat4 Mat4::Orthographic(float halfWidth, float halfHeight, float nearPlane, float farPlane) {
  const float depth = farPlane - nearPlane;
  Mat4 result;
  result.m[0] = 1 / halfWidth;
  result.m[5] = 1 / halfHeight;
  // Depth runs from -1 to 1 as well: planes at 0 and 10 give a factor of 0.2 and a shift of -1.
  // The default last row keeps w at 1.
  result.m[10] = 2 / depth;
  result.m[14] = -(farPlane + nearPlane) / depth;
  return result;
}

Mat4 Mat4::Inverse() const {
  // Determinants of the upper and lower pairs of rows.
  const float a0 = m[0] * m[5] - m[4] * m[1], a1 = m[0] * m[9] - m[8] * m[1], a2 = m[0] * m[13] - m[12] * m[1],
              a3 = m[4] * m[9] - m[8] * m[5], a4 = m[4] * m[13] - m[12] * m[5], a5 = m[8] * m[13] - m[12] * m[9];
  const float b0 = m[2] * m[7] - m[6] * m[3], b1 = m[2] * m[11] - m[10] * m[3], b2 = m[2] * m[15] - m[14] * m[3],
              b3 = m[6] * m[11] - m[10] * m[7], b4 = m[6] * m[15] - m[14] * m[7], b5 = m[10] * m[15] - m[14] * m[11];
  const float determinant = a0 * b5 - a1 * b4 + a2 * b3 + a3 * b2 - a4 * b1 + a5 * b0;
  const float f = 1 / determinant;
  // The second test catches determinants so small that their reciprocal overflows. The remaining 1
  // keeps w at 1, so Project can still divide.
  if (determinant == 0 || !std::isfinite(f)) return {{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}};
  return {{(m[5] * b5 - m[9] * b4 + m[13] * b3) * f, (-m[1] * b5 + m[9] * b2 - m[13] * b1) * f,
           (m[1] * b4 - m[5] * b2 + m[13] * b0) * f, (-m[1] * b3 + m[5] * b1 - m[9] * b0) * f,
           (-m[4] * b5 + m[8] * b4 - m[12] * b3) * f, (m[0] * b5 - m[8] * b2 + m[12] * b1) * f,
           (-m[0] * b4 + m[4] * b2 - m[12] * b0) * f, (m[0] * b3 - m[4] * b1 + m[8] * b0) * f,
           (m[7] * a5 - m[11] * a4 + m[15] * a3) * f, (-m[3] * a5 + m[11] * a2 - m[15] * a1) * f,
           (m[3] * a4 - m[7] * a2 + m[15] * a0) * f, (-m[3] * a3 + m[7] * a1 - m[11] * a0) * f,
           (-m[6] * a5 + m[10] * a4 - m[14] * a3) * f, (m[2] * a5 - m[10] * a2 + m[14] * a1) * f,
           (-m[2] * a4 + m[6] * a2 - m[14] * a0) * f, (m[2] * a3 - m[6] * a1 + m[10] * a0) * f}};
}

Vec3 Mat4::Point(Vec3 p) const { return Direction(p) + Vec3(m[12], m[13], m[14]); }

Vec3 Mat4::Direction(Vec3 d) const {
  return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
          m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vec3 Mat4::Project(Vec3 p) const {
  // Under a perspective matrix w is negative behind the viewer, and such points come out mirrored;
  // callers have to sort them out themselves.
  const float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
  return w == 0 ? Point(p) : Point(p) / w;
}

Mat4 operator*(const Mat4& a, const Mat4& b) {
  Mat4 result;
  for (int column = 0; column < 16; column += 4) {
    const float* v = b.m + column;
    for (int row = 0; row < 4; ++row)
      result.m[column + row] = a.m[row] * v[0] + a.m[4 + row] * v[1] + a.m[8 + row] * v[2] + a.m[12 + row] * v[3];
  }
  return result;
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  if (deltaTime <= 0) return current;
  // The lower bound keeps a smooth time of 0 from dividing by zero.
  const float time = std::max(smoothTime, 1e-4f), pull = 2 / time;
  // The exact course of a spring that is just damped enough not to swing, held to the greatest speed.
  const float reach = maxSpeed * time;
  // A far target is replaced by a nearer goal: with speed 5 and time 1, going from 0 to 10 heads
  // for 5.
  const float away = Clamp(current - target, -reach, reach);
  const float goal = current - away;
  const float fade = std::exp(-pull * deltaTime);
  // From 0 to 10 at rest, with time 1, a step of 0.1 and no speed limit in reach: push is -2, fade
  // 0.8187, the new velocity 3.27 and the next value 0.175.
  const float push = (velocity + pull * away) * deltaTime;
  velocity = (velocity - pull * push) * fade;
  const float next = goal + (away + push) * fade;
  // Velocity carried in from earlier steps can bear the value past the target; it then stops
  // there.
  if ((current < target && next > target) || (current > target && next < target) || current == target) {
    velocity = 0;
    return target;
  }
  return next;
}

Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  if (deltaTime <= 0) return current;
  const float time = std::max(smoothTime, 1e-4f), pull = 2 / time;
  const float reach = maxSpeed * time;
  Vec3 away = current - target;
  // Cut by length, not per axis, so that the direction stays the same.
  if (const float distance = away.Length(); distance > reach) away = away * (reach / distance);
  const Vec3 goal = current - away;
  const float fade = std::exp(-pull * deltaTime);
  const Vec3 push = (velocity + away * pull) * deltaTime;
  velocity = (velocity - push * pull) * fade;
  const Vec3 next = goal + (away + push) * fade;
  // A positive product means the step went beyond the target as seen from the start.
  if (Dot(target - current, next - target) > 0 || current == target) {
    velocity = {};
    return target;
  }
  return next;
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  // The target is moved to within half a turn: from 350 to 10 it heads for 370. The result isn't
  // wrapped back.
  return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, maxSpeed, deltaTime);
}

float DeltaAngle(float from, float to) {
  const float turn = Wrapped(to - from);
  // From 10 to 350 the wrapped turn is 340, which becomes -20; exactly half a turn stays 180.
  return turn > 180 ? turn - 360 : turn;
}

// The tolerance grows with the numbers above 1: at 1000 it is 0.001.
bool Near(float a, float b) { return std::abs(a - b) <= std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-6f); }
bool Near(Vec2 a, Vec2 b) { return (a - b).Length() < 1e-5f; }
bool Near(Vec3 a, Vec3 b) { return (a - b).Length() < 1e-5f; }

float Noise(float x, float y) {
  const float left = std::floor(x), bottom = std::floor(y);
  const float dx = x - left, dy = y - bottom;
  // Each corner of the lattice has a slope in a direction of its own; between them the slopes are blended.
  const auto slope = [&](int cornerX, int cornerY) {
    // Hashed from the corner alone, so neighbouring cells get the same slope for a shared corner
    // and the noise has no seams.
    std::uint32_t h = static_cast<std::uint32_t>(ToInt64(left) + cornerX) * 0x9e3779b1u ^
                      static_cast<std::uint32_t>(ToInt64(bottom) + cornerY) * 0x85ebca77u;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    h ^= h >> 15;
    const float angle = float(h & 0xffff) * (6.283185307f / 65536);
    return std::cos(angle) * (dx - float(cornerX)) + std::sin(angle) * (dy - float(cornerY));
  };
  // Flat at both 0 and 1, so slopes join smoothly from cell to cell.
  const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  const float low = Lerp(slope(0, 0), slope(1, 0), ease(dx)), high = Lerp(slope(0, 1), slope(1, 1), ease(dx));
  // The blend stays within 0.7071 either way, so the factor brings it to half; the clamp takes up
  // rounding. At whole coordinates the slopes are 0 and the result is 0.5.
  return Clamp01(0.5f + Lerp(low, high, ease(dy)) * 0.70710678f);
}

// Casting a float that doesn't fit the whole type is undefined in C++, so such values are caught
// before the cast.
template <class Whole, class Number>
static Whole Cut(Number v) {
  if (std::isnan(v)) return 0;
  // Both bounds are powers of two (the upper one just above the greatest whole number), so they are exact.
  constexpr Number above = -static_cast<Number>(std::numeric_limits<Whole>::min());
  if (v >= above) return std::numeric_limits<Whole>::max();
  if (v < -above) return std::numeric_limits<Whole>::min();
  return static_cast<Whole>(v);
}
std::int32_t ToInt(float v) { return Cut<std::int32_t>(v); }
std::int32_t ToInt(double v) { return Cut<std::int32_t>(v); }
std::int64_t ToInt64(double v) { return Cut<std::int64_t>(v); }
// Follows the current rounding mode; under the default one 2.5 gives 2 and 3.5 gives 4.
std::int32_t RoundToInt(float v) { return ToInt(std::nearbyint(v)); }
std::int32_t RoundToInt(double v) { return ToInt(std::nearbyint(v)); }
std::int32_t CeilToInt(float v) { return ToInt(std::ceil(v)); }
// Floored first because the cut goes towards zero: -0.5 gives -1, not 0.
std::int32_t FloorToInt(float v) { return ToInt(std::floor(v)); }

bool MeetPlane(const Mat4& placement, Vec3 origin, Vec3 direction, Vec2& local) {
  const float* m = placement.m;
  const Vec3 across{m[0], m[1], m[2]}, up{m[4], m[5], m[6]}, pivot{m[12], m[13], m[14]}, normal = Cross(across, up);
  const float square = Dot(normal, normal), along = Dot(direction, normal);
  // Written as a negation so that a not-a-number square fails too.
  if (!(square > 0) || along == 0) return false;
  // The distance may be negative: a plane behind the origin is met as well.
  const Vec3 point = origin + direction * (Dot(pivot - origin, normal) / along) - pivot;
  // Crossing with one axis removes its share, so the axes need be neither unit nor perpendicular.
  // With across (2, 0, 0) and up (0, 1, 0), a hit 3 to the right of the pivot gives x = 6 / 4 =
  // 1.5.
  const Vec2 met{Dot(Cross(point, up), normal) / square, Dot(Cross(across, point), normal) / square};
  if (!std::isfinite(met.x) || !std::isfinite(met.y)) return false;
  local = met;
  return true;
}
