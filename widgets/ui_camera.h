#pragma once
#include "widgets/ui_panel.h"

// Turns touches into messages to the objects under them ("OnPress", "OnDrag", "OnClick", "OnDrop", "OnSelect"), for the
// widgets that its camera shows. It stands beside a Camera.
class UICamera : public Component {
 public:
  // What is listened to at all. The play reads its touches itself and switches these off.
  static inline bool EnableProcessMouse = true, EnableProcessTouch = true, EnableProcessOthers = true;

  // While a message is sent: who saw the touch, and where it is.
  static inline Ref<Camera> currentCamera;
  static inline Vec2 lastTouchPosition;  // pixels

  bool useMouse = true, useTouch = true, useKeyboard = true, useController = true;
  bool allowMultiTouch = true;

  Ref<Camera> CachedCamera();
  static Ref<UICamera> FindCameraForLayer(int layer);  // null: none shows it

  // A touch reaches widgets only inside the clip area of their panel. Panels enlist themselves.
  static void AddRaycastingPanel(Ref<UIPanel>);
  static void RemoveRaycastingPanel(Ref<UIPanel>);

  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(UICamera, Component, useMouse, useTouch, useKeyboard, useController, allowMultiTouch)
};
