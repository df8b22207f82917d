#include "ar/tracking/plane.h"

namespace {

constexpr size_t unknowns = 8;
using Equations = std::array<std::array<double, unknowns + 1>, unknowns>;

std::optional<std::array<double, unknowns>> Solve(Equations e) {
  for (size_t i = 0; i < unknowns; ++i) {
    size_t best = i;
    for (size_t row = i + 1; row < unknowns; ++row)
      if (std::abs(e[row][i]) > std::abs(e[best][i])) best = row;
    if (std::abs(e[best][i]) < 1e-12) return {};
    std::swap(e[i], e[best]);
    for (size_t row = i + 1; row < unknowns; ++row) {
      double share = e[row][i] / e[i][i];
      for (size_t k = i; k <= unknowns; ++k) e[row][k] -= share * e[i][k];
    }
  }
  std::array<double, unknowns> found{};
  for (size_t i = unknowns; i-- > 0;) {
    double rest = e[i][unknowns];
    for (size_t k = i + 1; k < unknowns; ++k) rest -= e[i][k] * found[k];
    found[i] = rest / e[i][i];
  }
  return found;
}

// Moves points around zero, about as far as 1: large numbers would drown small ones.
struct Norm {
  Vec2 middle;
  double scale = 1;

  explicit Norm(std::span<const Vec2> points) {
    for (auto& p : points) middle = middle + p * (1.0 / double(points.size()));
    double spread = 0;
    for (auto& p : points) spread += std::hypot(p.x - middle.x, p.y - middle.y) / double(points.size());
    scale = 1 / std::max(spread, 1e-9);
  }
  Vec2 operator()(Vec2 p) const { return (p - middle) * scale; }
};

using Nine = std::array<double, 9>;
Nine operator*(const Nine& a, const Nine& b) {
  Nine product{};
  for (size_t row = 0; row < 3; ++row)
    for (size_t column = 0; column < 3; ++column)
      for (size_t k = 0; k < 3; ++k) product[row * 3 + column] += a[row * 3 + k] * b[k * 3 + column];
  return product;
}

}  // namespace

Vec2 PlaneMapping::operator()(Vec2 from) const {
  double depth = Depth(from);
  return {(m[0] * from.x + m[1] * from.y + m[2]) / depth, (m[3] * from.x + m[4] * from.y + m[5]) / depth};
}

std::optional<PlaneMapping> Fit(std::span<const Vec2> from, std::span<const Vec2> to) {
  Norm normFrom(from), normTo(to);
  Equations sums{};
  auto add = [&](const std::array<double, unknowns + 1>& line) {
    for (size_t row = 0; row < unknowns; ++row)
      for (size_t column = 0; column <= unknowns; ++column) sums[row][column] += line[row] * line[column];
  };
  for (size_t i = 0; i < from.size(); ++i) {
    Vec2 p = normFrom(from[i]), q = normTo(to[i]);
    add({p.x, p.y, 1, 0, 0, 0, -q.x * p.x, -q.x * p.y, q.x});
    add({0, 0, 0, p.x, p.y, 1, -q.y * p.x, -q.y * p.y, q.y});
  }
  auto found = Solve(sums);
  if (!found) return {};
  Nine inner{(*found)[0], (*found)[1], (*found)[2], (*found)[3], (*found)[4], (*found)[5], (*found)[6], (*found)[7], 1};
  Nine before{normFrom.scale,
              0,
              -normFrom.scale * normFrom.middle.x,
              0,
              normFrom.scale,
              -normFrom.scale * normFrom.middle.y,
              0,
              0,
              1};
  Nine after{1 / normTo.scale, 0, normTo.middle.x, 0, 1 / normTo.scale, normTo.middle.y, 0, 0, 1};
  return PlaneMapping{after * inner * before};
}

// --- Four pairs

namespace {

double Turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

Nine FromUnitSquare(const FourPoints& p) {
  Vec2 sum{p[0].x - p[1].x + p[2].x - p[3].x, p[0].y - p[1].y + p[2].y - p[3].y};
  Vec2 a{p[1].x - p[2].x, p[1].y - p[2].y}, b{p[3].x - p[2].x, p[3].y - p[2].y};
  double all = a.x * b.y - b.x * a.y;
  double g = (sum.x * b.y - b.x * sum.y) / all, h = (a.x * sum.y - sum.x * a.y) / all;
  return {p[1].x - p[0].x + g * p[1].x,
          p[3].x - p[0].x + h * p[3].x,
          p[0].x,
          p[1].y - p[0].y + g * p[1].y,
          p[3].y - p[0].y + h * p[3].y,
          p[0].y,
          g,
          h,
          1};
}

Nine Back(const Nine& m) {  // up to a factor, which a mapping doesn't notice
  return {m[4] * m[8] - m[5] * m[7], m[2] * m[7] - m[1] * m[8], m[1] * m[5] - m[2] * m[4],
          m[5] * m[6] - m[3] * m[8], m[0] * m[8] - m[2] * m[6], m[2] * m[3] - m[0] * m[5],
          m[3] * m[7] - m[4] * m[6], m[1] * m[6] - m[0] * m[7], m[0] * m[4] - m[1] * m[3]};
}

}  // namespace

std::optional<PlaneMapping> Through(const FourPoints& from, const FourPoints& to) {
  constexpr double least = 1;  // twice the area of three points
  for (size_t i = 0; i < 4; ++i) {
    auto turn = [i](const FourPoints& p) { return Turn(p[i], p[(i + 1) % 4], p[(i + 2) % 4]); };
    double before = turn(from), after = turn(to);
    if (before * after <= 0 || std::abs(before) < least || std::abs(after) < least) return {};
  }
  return PlaneMapping{FromUnitSquare(to) * Back(FromUnitSquare(from))};
}
