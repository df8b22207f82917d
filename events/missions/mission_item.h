#pragma once
#include "app/texts/flow_title.h"
#include "content/types.h"
#include "data/records/mission.h"
#include "events/missions/mission_types.h"

// A mission of any kind, as a row with one thing to touch at its end.
class MissionItem : public View {
 public:
  enum class STATUS : int32_t { Go, Receipt, Complete };  // its buttons, in the order of MISSION_RESULT_TPYE

  struct Params {
    std::string title, detail;
    int32_t progress = 0, max = 0;
    Shared<DownloadPath> iconPath;  // of the reward
    std::string itemName;
    int32_t itemValue = 0;
    int32_t status = 0;  // a MISSION_RESULT_TPYE
    std::optional<MissionType> missionIcon;
    bool lockActive = false;
    std::string lockText, inCompleteLocale, receiptLocale;  // the latter two stand on the buttons
    std::function<void(STATUS)> clickedCallback;
  };
  using View::Refresh;
  void Refresh(const Params&);

  void OnClickedGo() { Tell(STATUS::Go); }
  void OnClickedReceipt() { Tell(STATUS::Receipt); }

  Ref<CanvasGroup> innerGroup;  // fades when its reward was taken
  Ref<Image> box, typeIcon;
  Ref<FlowTitle> title, detail;
  Ref<Slider> sliderProgress;
  Ref<Label> txtProgress, itemName, itemValue, lockText;
  Ref<RawImage> itemIcon;
  std::vector<Ref<Object>> statusObject;  // by status
  Ref<Object> lockObj;
  FIELDS(MissionItem, View, innerGroup, box, typeIcon, title, detail, sliderProgress, txtProgress, itemName, itemValue,
         lockText, itemIcon, statusObject, lockObj, OnClickedGo, OnClickedReceipt)

 private:
  std::function<void(STATUS)> clicked_;
  void Tell(STATUS);
};
