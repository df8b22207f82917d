#pragma once
#include "device/kits/video_kit.h"
#include "net/enums.h"

// Rewarded videos, one for each place that shows them: loads them ahead, shows them, and says how it ended. Knows
// nothing of cooldowns and rewards.
class RewardedAdsScript : public Component {
 public:
  enum class AdResult : int32_t { Success, Fail, NotReady };
  struct Outcome {
    AdResult result;
    std::string text;
  };
  using OnOutcome = std::function<void(Outcome)>;
  struct Loaded {
    bool isOk;
    std::string text;
  };
  using OnLoaded = std::function<void(Loaded)>;

  static Ref<RewardedAdsScript> Instance();  // on the game's root object; null without one
  static void InitMediation(std::function<void(std::string)> completed = {});
  void StartPreload();  // of the usual places, once
  void ShowAD(ADType, OnOutcome);
  void LoadAD(ADType, OnLoaded = {});

  void whenCreated() override;
  FIELDS(RewardedAdsScript, Component)

 private:
  enum class LoadingState : int32_t { None, Loading, Loaded };
  struct RewardedAdInfo {
    std::string AdUnitId;
    LoadingState state = LoadingState::None;
    Shared<IRewardedAd> ad{};

    bool IsReady() const { return state == LoadingState::Loaded && ad && ad->CanShow(); }
    void Clear() { state = LoadingState::None, ad = nullptr; }
  };
  std::map<ADType, RewardedAdInfo> units_;
  ADType requestedType_{};  // loaded or shown last: what is loaded again when a video has ended
  bool startPreload_ = false, isCompletePreloading_ = false;

  void SetAdUnitId();
  RewardedAdInfo* Find(ADType);  // null: nothing is shown there
  void Load(RewardedAdInfo&, OnLoaded);
  using Tell = std::function<void(AdResult, const std::string& text)>;
  void Show(RewardedAdInfo&, const Tell&);
  Task ShowWhenLoaded(ADType, OnOutcome);
  Task PreloadAll();
};
