#pragma once
#include "ar/korrimo/vx_ar_control.h"
#include "ar/tracking/tracking.h"

// Puts the outside studio's contents on their pictures: a copy of the template of its kind on each, made when the
// picture is first seen. A call and a game take the whole screen while they last; then no other content begins.
namespace korrimo {

class ARPrefabControl : public Component {
 public:
  static Ref<ARPrefabControl> Instance();  // null outside of the AR scene

  const std::string& CardName() const { return cardName_; }         // of the picture that was placed last
  int32_t CurrentMemberCode() const { return currentMemberCode_; }  // 0 to 6, of the content that is shown
  Ref<Object> CurrentMainGO() const { return currentMainGO_; }      // that has the screen
  void SetCurrentMainGO(Ref<Object>);                               // none: the next content may begin

  // False: the picture is none of the studio's, or has no content yet.
  bool UpdateContentObject(const TrackedPicture&);
  bool OffContentObject(const TrackedPicture&);
  bool DestroyPrefabFromDic(const Ref<Object>&);  // forgets it; its owner destroys it

  void whenCreated() override;
  void whenFirstFrame() override;
  void whenDestroyed() override;
  FIELDS(ARPrefabControl, Component)

 private:
  std::map<std::string, Ref<Object>, std::less<>> _objectList;  // the templates, by the name of their kind
  std::map<std::string, Ref<Object>, std::less<>> _prefabDic;   // the copies, by their picture's name
  std::string cardName_;
  Ref<Object> currentMainGO_;
  int32_t currentMemberCode_ = 0;
  bool isActivated_ = false;  // a content was made and is not yet over
};

}  // namespace korrimo
