#pragma once
#include "ui/view.h"

// How the inventory's cards are sorted, and which of them are shown. It decides nothing: the scene hears its events,
// and tells it what became of them. The layout is the fragment "inventory/sort".
class InvenSortView : public View {
 public:
  enum class EVENT : int32_t { Open, Close, LowGrade, HighGrade, Newest, Group, Material, Lock, Prism };
  enum class TYPE : int32_t { LowGrade, HighGrade, Newest };
  enum class SWITCH_INDEX : int32_t { Group, Material, Lock, Prism };

  struct SortButtonInfo {
    Ref<Object> normalObj, selectedObj;
    std::vector<Ref<Label>> texts;
    GROUP_FIELDS(SortButtonInfo, normalObj, selectedObj, texts)
  };
  struct SwitchButtonInfo {
    Ref<Object> offObj, onObj;
    std::vector<Ref<Label>> texts;
    GROUP_FIELDS(SwitchButtonInfo, offObj, onObj, texts)
  };

  // The names of the sort orders and of the switches, in the order of their enumerations. Then it is closed.
  void Init(int32_t type, const std::vector<std::string>& typeName, const std::vector<std::string>& switchNames);
  void Open(int32_t type, const std::array<bool, 4>& isSwitch);
  void Close(int32_t type);
  using View::Refresh;
  void Refresh(int32_t index, bool isSwitch);  // one switch
  bool IsOpened() const { return isOpened_; }

  void OnSort() { DoEvent(isOpened_ ? EVENT::Close : EVENT::Open); }
  void OnLowGrade() { Choose(TYPE::LowGrade, EVENT::LowGrade); }
  void OnHighGrade() { Choose(TYPE::HighGrade, EVENT::HighGrade); }
  void OnNewest() { Choose(TYPE::Newest, EVENT::Newest); }
  void OnGroup() { DoEvent(EVENT::Group); }
  void OnMaterial() { DoEvent(EVENT::Material); }
  void OnLock() { DoEvent(EVENT::Lock); }
  void OnPrism() { DoEvent(EVENT::Prism); }

  Ref<Label> sortText;                              // the present order
  Ref<Object> opened;                               // the open panel
  std::vector<SortButtonInfo> sortButtonsInfo;      // by TYPE
  std::vector<SwitchButtonInfo> switchButtonsInfo;  // by SWITCH_INDEX
  FIELDS(InvenSortView, View, sortText, opened, sortButtonsInfo, switchButtonsInfo, OnSort, OnLowGrade, OnHighGrade,
         OnNewest, OnGroup, OnMaterial, OnLock, OnPrism)

 private:
  bool isOpened_ = false;

  void Choose(TYPE, EVENT);
};
