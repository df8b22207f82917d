/*
 * Measures how the device's screen departs from the 1136 x 640 design, and lowers the number of
 * pixels drawn. ScreenHelper sorts the screen by height over width and from that extends design
 * sizes along one axis. ScreenEx works from a size that Init stores once and from the manual size
 * of _2DSystem, so both must be there before its figures mean anything. ScreenReducer remembers
 * the unreduced size, from which later presets are computed and to which -1 returns.
 */
#include "ui/screen/screen_helper.h"

#include "foundation/format.h"
#include "ui/screen/two_d_system.h"

static Vec2 deviceSize() { return {double(Screen::width()), double(Screen::height())}; }

// --- ScreenHelper

ScreenHelper::ScreenType ScreenHelper::GetScreenRatio() {
  struct Limit {
    double from;
    ScreenType type;
  };
  // The limits must stay in falling order, because the first one not above the ratio wins. 1080 /
  // 1920 = 0.5625 passes over 0.60 and stops at 0.54, ratio_16v9; below 0.45 nothing matches.
  static constexpr Limit limits[] = {
      {0.74, ratio_4v3   },
      {0.66, ratio_3v2   },
      {0.60, ratio_16v10 },
      {0.54, ratio_16v9  },
      {0.50, ratio_18v9  },
      {0.48, ratio_18_5v9},
      {0.47, ratio_19v9  },
      {0.45, ratio_19_5v9},
  };
  double ratio = GetAspectRatio(deviceSize());
  auto limit = std::ranges::find_if(limits, [&](auto& l) { return ratio >= l.from; });
  return currentScreenType = limit == std::end(limits) ? Unkwoun : limit->type;
}

bool ScreenHelper::IsEnableResolution() {
  auto type = GetScreenRatio();
  return type != ratio_16v9 && type != Unkwoun;
}

ScreenHelper::SizeType ScreenHelper::GetSizeType() {
  if (GetScreenRatio() == ratio_16v9) return Invalid;
  double design = GetAspectRatio(BaseSize), device = GetAspectRatio(deviceSize());
  // Screens close to the design's 0.563 have already left as ratio_16v9, so small differences
  // don't count as wider or taller.
  return design < device ? Vertical : design > device ? Horizontal : Invalid;
}

Vec2 ScreenHelper::GetCurrentScreenSize() {
  Vec2 device = deviceSize();
  switch (GetSizeType()) {
    case Horizontal:
      // The height stays and the width grows: 2160 x 1080 gives 640 * 2160 / 1080 = 1280.
      return {double(roundEven(BaseSize.y * device.x / device.y)), BaseSize.y};
    case Vertical:
      return {BaseSize.x, double(roundEven(BaseSize.x * device.y / device.x))};
    case Invalid:
      break;
  }
  return BaseSize;
}

Vec2 ScreenHelper::GetScreenPosition() {
  Vec2 device = deviceSize();
  // A 16:9 screen takes this branch too: 1920 x 1080 gives 1080 * 1136 / 1920 + 1 = 640.
  if (GetAspectRatio(device) > RATIO_16V9) return {BaseSize.x, device.y * BaseSize.x / device.x + 1};
  return {device.x * BaseSize.y / device.y + 1, BaseSize.y};
}

void ScreenHelper::ConvertExtendSize(Vec2 origin, Vec2& result, SizeType ignored) {
  auto type = GetSizeType();
  result = origin;
  if (type == ignored || type == Invalid) return;
  if (type == Vertical) {
    // Only the height is scaled, and the width follows from it. On 2048 x 1536 the factor is 852 /
    // 640, so 1136 x 640 becomes about 1514.7 x 852.
    double y = origin.y * (GetCurrentScreenSize().y / BaseSize.y);
    result = {y * 16 / 9, y};
  } else {
    double x = origin.x * (GetCurrentScreenSize().x / BaseSize.x);
    result = {x, x * 9 / 16};
  }
}

Vec2 ScreenHelper::CalcResolutionWithAspectRatio(Vec2 reference, double aspect, double matchWidthOrHeight) {
  // A match of 0 keeps the reference width and 1 its height. For 1136 x 640 and an aspect of 0.5
  // these are 1136 x 568 and 1280 x 640; a match of 0.5 gives 1208 x 604.
  Vec2 byWidth{reference.x, reference.x * aspect}, byHeight{reference.y / aspect, reference.y};
  return {lerp(byWidth.x, byHeight.x, matchWidthOrHeight), lerp(byWidth.y, byHeight.y, matchWidthOrHeight)};
}

// --- ScreenEx

static Vec2 real;
static Vec2 pixelsPerUnit() { return {real.x / ScreenEx::Manual().x, real.y / ScreenEx::Manual().y}; }

void ScreenEx::Init() {
  // Later calls change nothing, so a resolution reduced afterwards doesn't alter the figures.
  if (real == Vec2{}) real = deviceSize();
}
Vec2 ScreenEx::Real() { return real; }
Vec2 ScreenEx::Manual() { return {double(_2DSystem::ManialWidth()), double(_2DSystem::ManialHeight())}; }
bool ScreenEx::IsAddHorizontal() { return pixelsPerUnit().x > pixelsPerUnit().y; }
double ScreenEx::Ratio() { return IsAddHorizontal() ? pixelsPerUnit().y : pixelsPerUnit().x; }
Vec2 ScreenEx::Unreal() {
  // With 2160 x 1080 real and 1136 x 640 manual pixels, the axes have 1.90 and 1.69 pixels per
  // unit. The smaller one is the ratio, and the width becomes 2160 / 1.6875 = 1280.
  if (IsAddHorizontal()) return {real.x / Ratio(), Manual().y};
  return {Manual().x, real.y / Ratio()};
}
std::string ScreenEx::ToString() {
  auto text = [](Vec2 v) { return fmt::format("({}, {})", v.x, v.y); };
  return Text::Format("[ScreenEx] real : {0}, unreal : {1}, ratio : {2}\nmanual : {3}, xRatio : {4}, yRatio : {5}",
                      text(real), text(Unreal()), Ratio(), text(Manual()), pixelsPerUnit().x, pixelsPerUnit().y);
}

// --- ScreenReducer

std::vector<ScreenReducer::ResolutionInfo> ScreenReducer::Resolutions;

static void setResolution(int width, int height) {
  if (width != Screen::width() || height != Screen::height())
    Screen::setResolution(width, height, Screen::fullScreen());
}

static std::optional<std::pair<int, int>> ownSize;  // the device's, while there are fewer pixels

void ScreenReducer::ResetResolution(int index) {
  auto [ownWidth, ownHeight] = ownSize.value_or(std::pair(Screen::width(), Screen::height()));
  if (index == -1) {  // a window that was never reduced stays as large as the player has made it
    ownSize.reset();
    return setResolution(ownWidth, ownHeight);
  }
  if (index < 0 || size_t(index) >= Resolutions.size())
    return Log::write(LogLevel::Warning, fmt::format("BAD RESOLUTION IDX:{}", index));

  auto& preset = Resolutions[size_t(index)];
  if (preset.magnitude >= ownWidth * ownHeight) return;  // it would not reduce anything
  // The device's own shape, and half of what the preset's width lacks for it.
  double shape = double(ownWidth) / ownHeight / preset.a;
  // For a device of 2400 x 1200 and a preset of 960 x 600, shape is 2 / 1.6 = 1.25, the width 960
  // * 1.125 = 1080 and the height 540.
  int width = int(preset.w * (shape + (1 - shape) * 0.5));
  // These are the unreduced numbers even when a preset is already active, so reductions don't add
  // up.
  ownSize = {ownWidth, ownHeight};
  setResolution(width, int(double(ownHeight) / ownWidth * width));
}

void ScreenReducer::LogCurrentScreen() {
  Log::write(LogLevel::Info, fmt::format("Screen.width:{}, Screen.height:{}, Screen.fullScreen:{}", Screen::width(),
                                         Screen::height(), Screen::fullScreen()));
}
