#pragma once
#include "content/preload.h"
#include "wallet/rewards/provide_control.h"

// What the files of ProvideControl share; nobody else looks at it.
struct ProvideState {
  bool isOpened = false;
  std::map<std::string, Shared<Provide>> ProvideList;  // by tag; "all" for the empty one
  std::deque<ProvideParam> ViewQueue;                  // popups still to open
  ProvideControl::Closed Callback;
  bool isUsing = false;  // something is used at once
  std::vector<int32_t> DuplicateBgCodes, DuplicateProfileCodes;
  std::vector<std::string> DuplicateRewardString;
  int32_t DuplicateRewardQuantity = 0;
};
extern ProvideState provideState;

// The steps of the sequence: the popups of one kind of reward, and of cards alone.
Task ShowRewards(Shared<Provide>, ProvideParam, std::string tag);
Task ShowCards(Shared<Provide>, ProvideParam, std::string tag);
answered<> Preloaded(AssetControl::DownloadPaths);  // under the loading indicator

// The accumulators' key for a tag.
inline std::string ProvideKey(const std::string& tag) { return tag.empty() ? "all" : tag; }
