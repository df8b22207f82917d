#pragma once
#include "foundation/types.h"

// A point in the plane of the widgets: how deep it lies doesn't count.
struct PlanePoint : Vec2 {
  PlanePoint(double x, double y) : Vec2{x, y} {}
  PlanePoint(Vec2 p) : Vec2(p) {}
  PlanePoint(Vec3 p) : Vec2{p.x, p.y} {}
};

// Where a point of the screen lies for the widgets. The design, 1136 x 640 in the game, is fitted into the screen.
//
//   touch          pixels from the screen's lower left corner
//   widget local   design units from the screen's middle: the space in which the widgets of the play stand
//   widget world   from the screen's middle, and the screen is 2 units high
//   pixel, game    design units from the design's upper left corner downwards, or from its lower left one upwards
struct WidgetPosition {
  static void Setup(double manualW, double manualH);  // the design's size
  static void Update();                               // after the screen has changed

  static Vec2 TouchPosToWidgetLocalPos(PlanePoint);
  static Vec2 PixelPosToWidgetLocalPos(PlanePoint);
  static Vec2 GamePosToWidgetLocalPos(PlanePoint);
  static Vec2 WidgetLocalPosToPixelPos(PlanePoint);
  static Vec2 WidgetLocalPosToGamePos(PlanePoint);
  static Vec2 ConvertWidgetWorldPosToLocalPos(PlanePoint);
  static Vec2 ConvertWidgetLocalPosToWorldPos(PlanePoint);
  static Vec2 WidgetWorldPosToPixelPos(PlanePoint);
  static Vec2 WidgetWorldPosToGamePos(PlanePoint);

  // --- What they are made of. Only Setup and Update write it.
  static inline double ManualW = 640, ManualH = 480;
  static inline double AspectRatio = 4.0 / 3, AspectRatioInv = 3.0 / 4;
  static inline double ManualHalfW = 320, ManualHalfH = 240;
  static inline double ManualHalfWInv = 1.0 / 320, ManualHalfHInv = 1.0 / 240;
  static inline double CurrentRateX = 1, CurrentRateY = 1;  // design units a pixel
  static inline double CurrentRate = 1;                     // the larger one: that of the fitted design
  static inline double CurrentBezelOffsetX = 1,
                       CurrentBezelOffsetY = 1;  // pixels beside the design, above and below it
  static inline double CurrentGamePosToLocalX = 320, CurrentGamePosToLocalY = 240;
};
