#pragma once
#include "engine/std.h"

// The offerwall of all regions: a placement whose name says which server and age it is for. Its rules are agreed with
// the service behind it, the prefix that can stand twice included.
class OfferwallBasic {
 public:
  void Init();
  void SetPlacement();
  void Release() { isPlaced_ = false; }
  void RequestOfferwall(std::function<void(bool)>);
  // False without a placement; the next time there is one.
  void ShowOfferwall(std::function<void(bool)>, std::function<void()> closed);
  const std::string& Name() const { return name_; }

 private:
  std::string name_;
  bool isPlaced_ = false;
};
