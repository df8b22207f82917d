#pragma once
#include "ui/view.h"

// A line that gives the waiting player one tip after the other.
class TipView : public View {
 public:
  using OnMessageCallback = std::function<std::string()>;  // the next tip; an empty one leaves the last
  Ref<Label> message;
  bool isSetup = false;  // clearing it ends the tips, as Stop does

  // The view appears after `delayTime` seconds and changes its tip every `displayTerm` seconds; 0: never.
  void Setup(float delayTime, float displayTerm, OnMessageCallback);
  std::optional<std::string> SetText(const std::string&);
  void Stop();
  FIELDS(TipView, View, message)

 private:
  int run_ = 0;  // the latest Setup: its tips alone go on
  static Task ShowTips(Ref<TipView>, int run, float delayTime, float displayTerm, OnMessageCallback);
};
