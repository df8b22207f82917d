#pragma once
#include "engine/engine.h"
#include "foundation/signal.h"

struct DownloadPath;

// The wheel that turns while the game waits; nothing can be touched then. Two parties can hold it up: whoever waits for
// anything, and the comparison of clocks with the server. A hold is a flag, no counter: one Complete ends any number of
// Active.
class LoadingIndicator {
 public:
  enum class RENDER : int32_t { Wait, FadeIn, Render };  // still transparent, getting visible, visible

  // Before the overlay exists, these do nothing.
  static void Active();
  static void ActiveWithSmooth();  // invisible at first: a short wait never shows
  static void Complete();
  static void ActiveTwo();  // with smooth
  static void CompleteTwo();
  static bool IsActive();
  static bool IsHeld();  // by the first party
  static RENDER RenderState();

  // For a popup or web page that opens: if the indicator is up, it stays behind, or nobody could ever close this one.
  // Whoever begins to wait later covers it again.
  static void LeaveInReach(Ref<Object>);

  // Shows these emblems around the wheel, when they are loaded. Ends then.
  static Task OnLoadEmblems(std::shared_ptr<CancellableSignal>, std::vector<Shared<DownloadPath>> orderList);
};
