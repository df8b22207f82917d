#include "device/kits/video_kit.h"

#include "device/kits/stand_ins.h"

// A panel in place of a video. The stand-in "video" steers it.
class VideoPanel : public Component {
 public:
  IRewardedAd::Events events;

  void OnClose() { End(false); }  // before its end
  void eachFrame() override {
    played_ += Time::delta();
    if (played_ >= 3) End(!StandIns::Is("video", "closed"));
  }
  FIELDS(VideoPanel, Component, OnClose)

 private:
  double played_ = 0;

  void End(bool isPaid) {
    auto told = std::exchange(events, {});
    object()->destroy();
    if (isPaid && told.paid) told.paid();
    if (told.closed) told.closed();
  }
};
COMPONENT(VideoPanel)

namespace {

struct LocalAd : IRewardedAd {
  bool CanShow() const override { return !StandIns::Is("video", "expired"); }
  void Show(Events events) override {
    App::runOnMain([events = std::move(events)] {
      if (auto error = StandIns::Argument("video", "showError")) return events.failed(*error);
      auto panel = Layouts::make("StandIn/Video");
      panel->keepAcrossScenes();
      panel->get<VideoPanel>()->events = events;
    });
  }
};

void AfterFrames(int32_t frames, std::function<void()> act) {
  App::runOnMain([frames, act = std::move(act)] { frames > 1 ? AfterFrames(frames - 1, act) : act(); });
}

struct LocalVideoKit : IVideoKit {
  void Initialize(const std::string&, std::function<void(std::string)> done) override {
    StandIns::Note("video", "initialize");
    App::runOnMain([done] { done("given"); });
  }
  void Load(const std::string& unitId, std::function<void(Shared<IRewardedAd>, std::string)> done) override {
    StandIns::Note("video", "load " + unitId);
    AfterFrames(StandIns::Number("video", "loadFrames", 2), [done] {
      auto error = StandIns::Argument("video", "loadError");
      bool isThere = !error && !StandIns::Is("video", "noAd");
      done(isThere ? std::make_shared<LocalAd>() : nullptr, error.value_or(""));
    });
  }
};

Shared<IVideoKit> attached;

}  // namespace

IVideoKit& VideoKit() {
  static LocalVideoKit local;
  return attached ? *attached : local;
}
void AttachVideoKit(Shared<IVideoKit> kit) { attached = std::move(kit); }
