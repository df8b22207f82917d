#pragma once
#include "content/types.h"
#include "ui/view.h"

// A button for an event that ends. Whoever owns it hears when it is over and when a new day has begun, until it is
// refreshed.
class LobbyEventButton : public View {
 public:
  enum class STATE : int32_t { Closed, Enabled, New };
  enum class EVENT : int32_t { Refresh, Reset };

  STATE State = STATE::Closed;
  using View::Refresh;
  void Refresh(STATE, const std::string& text, DateTime endTime);

  // --- The emblems of those who take part, copies of `emblemImage`.
  void CreateEmblemItem(size_t index, const Shared<DownloadPath>&);
  void RemoveEmblemItem();

  void eachFrame() override;

  Ref<Button> button;
  Ref<Object> icon, mark;
  Ref<Label> closed;  // why it is closed
  Ref<RawImage> emblemImage;
  FIELDS(LobbyEventButton, View, button, icon, mark, closed, emblemImage)

 private:
  std::vector<Ref<RawImage>> emblemList_;
  DateTime endTime_, lastTime_;
};
