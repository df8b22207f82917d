#pragma once
#include "content/types.h"
#include "foundation/signal.h"

// Larger files, fetched when the player asks for them. Each answers while it runs, once a frame, and at its end; not
// any more when its signal is cancelled. What is on the device already isn't fetched again.
namespace AssetControl {

struct FeatureProgress {
  float progress;  // 0..1
  bool isDone, isFailed;
};
using OnProgress = std::function<void(const FeatureProgress&)>;

struct MusicFiles {  // of one song; null: it has none
  Shared<DownloadPath> image, sound, seqEasy, seqNormal, seqHard, seqMusicBattle;
};
Shared<CancellableSignal> DownloadMusic(const MusicFiles&, OnProgress);
Shared<CancellableSignal> DownloadMusicBattle(std::span<const MusicFiles>, OnProgress);
Shared<CancellableSignal> DownloadMusicContent(Shared<DownloadPath>, OnProgress);  // a picture or a video of a song

using Files = std::vector<Shared<DownloadPath>>;
Shared<CancellableSignal> DownloadLiveTheme(Files, OnProgress);
Shared<CancellableSignal> DownloadZoomUpCard(Files, OnProgress);  // pictures and videos
Shared<CancellableSignal> Download3DCardResources(Files, OnProgress);
// The outside studio's files are films, whatever their records say.
Shared<CancellableSignal> DownloadARContent(Files, bool isKORRIMO, OnProgress);
Shared<CancellableSignal> DownloadArtistPack(const Files& signatures, const Files& voices, OnProgress);

}  // namespace AssetControl
