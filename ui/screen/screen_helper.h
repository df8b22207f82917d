#pragma once
#include "engine/engine.h"

// Layouts are drawn for a screen of 1136 x 640 units. Here is how the device's screen differs from that one.
class ScreenHelper {
 public:
  enum ScreenType : int {
    Invaild,
    ratio_3v2,
    ratio_4v3,
    ratio_16v10,
    ratio_16v9,
    ratio_18v9,
    ratio_18_5v9,
    ratio_19v9,
    ratio_19_5v9,
    Unkwoun
  };
  enum SizeType : int { Invalid, Horizontal, Vertical };  // the device is like the design screen, wider, or taller

  static constexpr Vec2 MaxSize{1514, 852}, BaseSize{1136, 640};
  static constexpr double RATIO_16V9 = 0.54, RATIO_16V10 = 0.62;  // height by width, as all ratios here
  static inline ScreenType currentScreenType = Invaild;           // the latest answer of GetScreenRatio

  static double GetAspectRatio(Vec2 size) { return size.y / size.x; }
  static ScreenType GetScreenRatio();
  static bool IsEnableResolution();  // a known screen that isn't like the design screen
  static SizeType GetSizeType();

  static Vec2 GetCurrentScreenSize();  // the design screen, extended to the device's shape; whole units
  static Vec2 GetScreenPosition();     // the same, with a unit more for the fraction lost at the edge
  // `origin` grown as the screen has grown, in the proportions 16:9. Unchanged for the ignored type.
  static void ConvertExtendSize(Vec2 origin, Vec2& result, SizeType ignored = Invalid);
  static Vec2 CalcResolutionWithAspectRatio(Vec2 reference, double aspect, double matchWidthOrHeight);
  static bool IsGreat(Vec2 reference, Vec2 size) { return reference.x * reference.y < size.x * size.y; }
};

// How many pixels a unit of the 2D camera's screen has.
class ScreenEx {
 public:
  static void Init();  // takes the size of the real screen, once
  static Vec2 Real();
  static Vec2 Manual();
  static Vec2 Unreal();  // the manual size, extended where the real screen has room left
  static double Ratio();
  static bool IsAddHorizontal();  // the room is at the sides
  static std::string ToString();
};

// Draws fewer pixels than the device has, for the play.
class ScreenReducer {
 public:
  struct ResolutionInfo {
    int w, h;
    double a;
    int magnitude;
    ResolutionInfo(int w, int h) : w(w), h(h), a(double(w) / h), magnitude(w * h) {}
  };
  static std::vector<ResolutionInfo> Resolutions;

  static void ResetResolution(int index);  // -1: the device's own again
  static void LogCurrentScreen();
};
