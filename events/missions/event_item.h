#pragma once
#include "content/types.h"
#include "events/hub/event_management_control.h"
#include "ui/view.h"

// An event of the hub, as a row: its banner, how long it runs, and help.
class MissionEventItem : public View {
 public:
  enum class EVENT : int32_t { Item, Detail, Refresh };  // touched; its help; its day or the event is over

  struct Param {
    int16_t code = 0;  // of the hub's row
    std::string title;
    bool isNew = false;
    Shared<DownloadPath> bannerPath;
    std::string remainedFormat;  // {0}: days, {1}: the rest
    DateTime endTime;
    bool isEndTimeOff = false;  // it has no end, and says so:
    std::string unlimitedTimeTxt;
    EventManagementType eventType{};
    bool isHide = false;  // a special event that is done
    std::function<void(EVENT, int16_t code)> callback;
  };
  using View::Refresh;
  void Refresh(const Param&);
  void OnRefreshNewMark(bool isNew);
  const Param& GetParam() const { return param_; }

  void OnClickItem() { Tell(EVENT::Item); }
  void OnClickDetail() { Tell(EVENT::Detail); }

  void eachFrame() override;

  Ref<RawImage> bannerImage;
  Ref<Label> remainedText, endText;
  Ref<Object> newIcon;
  FIELDS(MissionEventItem, View, bannerImage, remainedText, endText, newIcon, OnClickItem, OnClickDetail)

 private:
  Param param_;
  DateTime lastTime_;          // of the last Refresh
  int64_t shownSeconds_ = -1;  // that stand there
  void Tell(EVENT);
};

// "{0}d {1}": the days, and the rest as 05:06:07.
std::string RemainedText(std::string_view format, TimeSpan remaining);
