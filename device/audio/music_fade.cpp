#include "device/audio/music_fade.h"

#include "device/audio/bgm_player.h"

Task RaiseMusic(std::function<bool()> isCut) {
  for (float volume = BgmPlayer::BgmSound_begin_volume; volume < BgmPlayer::BgmSound_volume && !(isCut && isCut());
       volume += BgmPlayer::BgmSound_add_volume) {
    BgmPlayer::SetVolume(volume);
    co_await nextFrame();
  }
  BgmPlayer::SetVolume(BgmPlayer::BgmSound_volume);
}
