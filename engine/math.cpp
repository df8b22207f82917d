/*
 * Does the arithmetic of vectors, rectangles, colours, quaternions and 4x4 matrices. Matrices lie
 * row by row and act on columns, so in a product the right factor works first, as it does for
 * quaternions. Matrix::placed joins scale, rotation and position into one matrix, and
 * Matrix::inverse leads back from it, even for things without depth. The functions share no state
 * and depend on their arguments alone.
 */
#include "engine/math.h"

namespace engine {

namespace {

constexpr double degree = std::numbers::pi / 180;

Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
double dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// remainder gives -180 to 180, and negative results move up by a full turn: -90 becomes 270. Tiny
// values are set to 0 first, or a rounding error just below zero would come out as almost 360.
double turn(double radians) {  // 0 up to 360
  double degrees = std::remainder(radians / degree, 360);
  if (std::abs(degrees) < 1e-9) return 0;
  return degrees < 0 ? degrees + 360 : degrees;
}

}  // namespace

Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
Vec2 operator*(Vec2 v, double by) { return {v.x * by, v.y * by}; }
Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
Vec3 operator*(Vec3 v, double by) { return {v.x * by, v.y * by, v.z * by}; }
double length(Vec3 v) { return std::sqrt(dot(v, v)); }

double clamp01(double v) { return std::clamp(v, 0.0, 1.0); }
double lerp(double from, double to, double t) { return from + (to - from) * clamp01(t); }
int32_t roundEven(double v) {
  constexpr double least = std::numeric_limits<int32_t>::min(), most = std::numeric_limits<int32_t>::max();
  // Limited before the cast, since casting a double that int32_t can't hold is undefined; NaN has
  // no place in the range and becomes 0. 2.5 gives 2 and 3.5 gives 4.
  return std::isnan(v) ? 0 : int32_t(std::clamp(std::nearbyint(v), least, most));
}

// The lower edges belong to it and the upper ones don't, so a point on the border of two adjoining
// rectangles lies in one of them. With a negative width or height nothing is inside.
bool Rect::contains(Vec2 p) const { return p.x >= xMin() && p.x < xMax() && p.y >= yMin() && p.y < yMax(); }
bool Rect::overlaps(const Rect& o) const {
  return o.xMax() > xMin() && o.xMin() < xMax() && o.yMax() > yMin() && o.yMin() < yMax();
}

Color::Color(Color32 c) : r(float(c.r) / 255), g(float(c.g) / 255), b(float(c.b) / 255), a(float(c.a) / 255) {}
Color::operator Color32() const {
  // Limited first, as values outside 0..1 would wrap around in a byte. 0.5 becomes 127.5 and
  // rounds to 128.
  auto part = [](float v) { return uint8_t(std::lround(clamp01(v) * 255)); };
  return {part(r), part(g), part(b), part(a)};
}

Quat operator*(Quat a, Quat b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
          a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
// The usual short form of q * v * conjugate(q). It holds only for a quaternion of length 1; others
// would scale the result too.
Vec3 operator*(Quat q, Vec3 v) {
  Vec3 axis{q.x, q.y, q.z};
  Vec3 twice = cross(axis, v) * 2;
  return v + twice * q.w + cross(axis, twice);
}

Quat Quat::degrees(Vec3 xyz) {
  auto about = [](double angle) { return std::pair(std::sin(angle * degree / 2), std::cos(angle * degree / 2)); };
  auto [sx, cx] = about(xyz.x);
  auto [sy, cy] = about(xyz.y);
  auto [sz, cz] = about(xyz.z);
  // The right factor turns first. Quat::degrees() below takes the angles apart in this same order,
  // so the two must change together.
  return Quat{0, sy, 0, cy} * Quat{sx, 0, 0, cx} * Quat{0, 0, sz, cz};
}

Vec3 Quat::degrees() const {
  double up = 2 * (w * x - y * z);  // the sine of the turn about x
  // This also catches a sine that rounding has pushed past 1, for which asin would give NaN.
  if (std::abs(up) > 1 - 1e-12)     // straight up or down: y and z turn about one axis, and y gets it all
    return {turn(std::copysign(std::numbers::pi / 2, up)), turn(2 * std::atan2(y, w)), 0};
  return {turn(std::asin(up)), turn(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
          turn(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Matrix Matrix::identity() {
  Matrix one;
  one.m[0] = one.m[5] = one.m[10] = one.m[15] = 1;
  return one;
}

Matrix Matrix::placed(Vec3 position, Quat rotation, Vec3 scale) {
  // The images of the three axes become the columns. The scale comes before the rotation, so it
  // works along the thing's own axes.
  Vec3 x = rotation * Vec3(scale.x, 0, 0), y = rotation * Vec3(0, scale.y, 0), z = rotation * Vec3(0, 0, scale.z);
  return {
      {x.x, y.x, z.x, position.x, x.y, y.y, z.y, position.y, x.z, y.z, z.z, position.z, 0, 0, 0, 1}
  };
}

Vec3 Matrix::direction(Vec3 v) const {
  return {m[0] * v.x + m[1] * v.y + m[2] * v.z, m[4] * v.x + m[5] * v.y + m[6] * v.z,
          m[8] * v.x + m[9] * v.y + m[10] * v.z};
}
Vec3 Matrix::point(Vec3 v) const {
  Vec3 p = direction(v) + Vec3(m[3], m[7], m[11]);
  double w = m[12] * v.x + m[13] * v.y + m[14] * v.z + m[15];  // other than 1 only behind a perspective
  // With w at 0 there is nothing to divide by, and the undivided point is returned.
  return w == 1 || w == 0 ? p : p * (1 / w);
}

Matrix Matrix::operator*(const Matrix& o) const {
  Matrix product;
  for (size_t row = 0; row < 4; ++row)
    for (size_t column = 0; column < 4; ++column)
      for (size_t i = 0; i < 4; ++i) product.m[row * 4 + column] += m[row * 4 + i] * o.m[i * 4 + column];
  return product;
}

Matrix Matrix::inverse() const {
  // Gauss-Jordan elimination: the steps that turn rows into the identity turn the identity into
  // the inverse.
  auto rows = m;
  Vec3 x{m[0], m[4], m[8]}, y{m[1], m[5], m[9]}, z{m[2], m[6], m[10]};
  bool flat = z == Vec3() && x != Vec3() && y != Vec3();
  if (flat) {  // a direction off the plane takes the place of the missing one
    Vec3 off = cross(x, y);
    // If x and y are parallel, their product is zero, and the lower limit keeps 0 * infinity from
    // making NaN.
    off = off * (1 / std::max(length(off), 1e-300));
    rows[2] = off.x, rows[6] = off.y, rows[10] = off.z;
  }
  auto inverse = identity().m;
  auto row = [](std::array<double, 16>& of, size_t i) { return &of[i * 4]; };
  for (size_t step = 0; step < 4; ++step) {
    // The largest entry of the column becomes the pivot, which keeps rounding errors small.
    size_t best = step;
    for (size_t i = step + 1; i < 4; ++i)
      if (std::abs(row(rows, i)[step]) > std::abs(row(rows, best)[step])) best = i;
    if (row(rows, best)[step] == 0) {  // scaled to nothing: everything lies in one point
      Matrix none;
      none.m[15] = 1;
      return none;
    }
    std::swap_ranges(row(rows, step), row(rows, step) + 4, row(rows, best));
    std::swap_ranges(row(inverse, step), row(inverse, step) + 4, row(inverse, best));
    double by = 1 / row(rows, step)[step];
    for (size_t column = 0; column < 4; ++column) row(rows, step)[column] *= by, row(inverse, step)[column] *= by;
    for (size_t i = 0; i < 4; ++i) {
      // Copied, because the inner loop overwrites this very entry.
      double times = row(rows, i)[step];
      if (i == step || times == 0) continue;
      for (size_t column = 0; column < 4; ++column) {
        row(rows, i)[column] -= times * row(rows, step)[column];
        row(inverse, i)[column] -= times * row(inverse, step)[column];
      }
    }
  }
  // Takes the borrowed direction out again, so results have z = 0. With a scale of (2, 2, 0) at
  // the origin, the point (6, 4, 5) leads back to (3, 2, 0).
  if (flat) std::fill_n(row(inverse, 2), 4, 0);
  return {inverse};
}

}  // namespace engine
