#pragma once
#include "widgets/ui_panel.h"

// Turns touches into messages to the objects under them, for the widgets that its camera shows. It stands beside a
// Camera. Each message reaches every component of the object that has a handler of that name:
//
//   OnPress   bool     a finger comes down on the object; or lifts again, wherever it is by then
//   OnDrag    Vec2     the finger that pressed it moves, by so many pixels
//   OnClick            it lifts where it came down
//   OnDrop    object   it lifts over another object: that one is told what was pressed
//   OnSelect  bool     the object was clicked last; or something else was
//   OnInput   text     typed while the object is selected
//   OnKey     Key      an arrow, Tab or Back, while it is selected
class UICamera : public Component {
 public:
  // What is listened to at all. The play reads its touches itself and switches these off.
  static inline bool EnableProcessMouse = true, EnableProcessTouch = true, EnableProcessOthers = true;

  // --- The touch that the present message is about.

  enum class ClickNotification { None, Always, BasedOnDelta };  // the latter: unless the finger moves too far
  struct MouseOrTouch {
    int32_t id;
    bool use = false;              // somebody touches with it
    Vec2 pos, delta, totalDelta;   // pixels; moved since the last frame, since the press
    Ref<Camera> pressedCam;        // who saw the press
    Ref<Object> current, pressed;  // what lies under it now; what it pressed
    double clickTime = 0;          // seconds of unscaled time
    ClickNotification clickNotification = ClickNotification::Always;
    bool touchBegan = false, dragStarted = false;
    int finger = -1;      // the engine's id
    bool isLost = false;  // its finger lifted while nobody listened
    explicit MouseOrTouch(int32_t id = 0) : id(id) {}
  };
  static inline MouseOrTouch* currentTouch = nullptr;
  // A finger's id; -1 to -3: a mouse button, -100: keys and controller, -200: simulated.
  static inline int32_t currentTouchID = -1;
  static inline Ref<UICamera> current;
  static inline Ref<Camera> currentCamera;  // that looks for what lies under the touch
  static inline Vec2 lastTouchPosition;     // pixels
  static inline RayHit lastHit;

  // --- For everybody.

  static inline Ref<Object> genericEventHandler;  // gets a copy of every message
  static inline Ref<Object> fallThrough;          // gets the messages when nothing lies under the touch
  static inline bool inputHasFocus = false;       // letters are typed: only arrow keys give directions

  static Ref<Object> SelectedObject();
  static void SetSelectedObject(Ref<Object>);
  static Ref<Object> HoveredObject();  // under the mouse

  // Presses what lies there, and lets it go after so many frames; 0 or 1: in the same one.
  static void SetCustomInput(Ref<Object>, int32_t frameCount);
  static void SetCustomInput(Vec2 pos, int32_t frameCount);  // pixels

  static std::optional<RayHit> Raycast(Vec2 inPos);  // the topmost object there that takes touches
  static void Notify(Ref<Object>, std::string_view funcName, const Value& = {});

  // A touch reaches widgets only inside the clip area of their panel. Panels enlist themselves.
  static void AddRaycastingPanel(Ref<UIPanel>);
  static void RemoveRaycastingPanel(Ref<UIPanel>);

  // --- This camera. Of several one does all the work: the first that is active, by the depth of their cameras.

  bool useMouse = true, useTouch = true, useKeyboard = true, useController = true;  // only touches, once it is created
  bool allowMultiTouch = true;                                                      // else only the first finger counts
  uint32_t eventReceiverMask = ~0u;
  float rangeDistance = -1;  // of the ray; 0 or less: as far as the camera sees
  // Pixels that a touch may move before it drags, and that it may have moved to click when it dragged something.
  float mouseDragThreshold = 4, mouseClickThreshold = 10;
  float touchDragThreshold = 40, touchClickThreshold = 40;  // the latter is at least a tenth of the screen's height
  int32_t ManualWidth = 0, ManualHeight = 0;  // always fits into the view, in widget units; 0: the view stays
  std::string verticalAxisName = "Vertical", horizontalAxisName = "Horizontal";  // of the controller
  Key submitKey0 = Key::Return, submitKey1 = Key(330);                           // press the selected object
  Key cancelKey0 = Key::Back, cancelKey1 = Key(331);                             // the second ones are the controller's

  Ref<Camera> CachedCamera();
  bool HandlesEvents() { return EventHandler() == this; }
  static Ref<UICamera> EventHandler();
  static Ref<Camera> MainCamera();                     // the event handler's
  static Ref<UICamera> FindCameraForLayer(int layer);  // null: none shows it

  void whenCreated() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(UICamera, Component, useMouse, useTouch, useKeyboard, useController, allowMultiTouch, eventReceiverMask,
         rangeDistance, mouseDragThreshold, mouseClickThreshold, touchDragThreshold, touchClickThreshold, ManualWidth,
         ManualHeight, verticalAxisName, horizontalAxisName, submitKey0, submitKey1, cancelKey0, cancelKey1)

 private:
  struct View {  // what the camera was fitted to
    double width = 0, height = 0, unitsHigh = 0;
    bool operator==(const View&) const = default;
  } view_;
  void FitView();

  bool AllowUseMouse() const { return EnableProcessMouse && useMouse; }
  bool AllowUseTouch() const { return EnableProcessTouch && useTouch; }
  void ProcessMouse();
  void ProcessTouches();
  void ProcessKeys();
  void ProcessOthers();
  void ProcessCustomInput();

  std::optional<int32_t> IdOf(const Touch& finger) const;  // none: it doesn't count
  MouseOrTouch* GetTouch(const Touch& finger);             // null: all are taken
  // Fingers that are down when processing is switched on press nothing: they meant what was on the screen before.
  bool wasProcessing_ = false, isResumed_ = false;
  void NoteLostTouches();
  void FreeLostTouches();

  double DragThreshold(const MouseOrTouch&) const;
  double ClickThreshold(const MouseOrTouch&) const;
  static void SeeWhatLiesUnder(MouseOrTouch&);
  void ProcessTouch(MouseOrTouch&, bool pressed, bool released);
  static void Press(MouseOrTouch&);
  void Move(MouseOrTouch&) const;
  void Release(MouseOrTouch&) const;
  static void LetGo(MouseOrTouch&);
};
