#pragma once
#include "ui/view.h"

// The middle of the lobby: whoever touches it hears the artist. Beside the artist a bubble can open with what is said.
class LobbyMemberView : public View {
 public:
  enum class EVENT : int32_t { Member };

  void Refresh() override;                      // picture and bubble stay away until somebody speaks
  void OnMemberTouch(const std::string& text);  // opens the bubble
  void OnMemberEnd();                           // and closes it

  void OnMember(Ref<Object> touched) { DoEvent(EVENT::Member, touched); }

  Ref<Animation> voiceBubbleAnim;
  Ref<Button> voiceBubbleTouchArea;  // rests while the bubble is open
  Ref<RawImage> memberImage;
  Ref<Label> voiceText;
  FIELDS(LobbyMemberView, View, voiceBubbleAnim, voiceBubbleTouchArea, memberImage, voiceText, OnMember)
};
