// How a play gets its chart, its song and its notes: from the loading, or, for development, from files.
#include <charconv>

#include "device/audio/mini_audio.h"
#include "foundation/log.h"
#include "foundation/system.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"
#include "rhythm/screens/ingame_background.h"
#include "widgets/widget_position.h"

void IngameView::Load(bool isChallengeMission) {
  Open();
  IsAutoPlay = !setting("play.tool").empty();
  ShowBackground();
  IsChallengeMission = isChallengeMission;
  LoadCard();
  LoadSfxs(false);
  if (IngameLoadingDatas::IsSucceed(LoadingDatas))
    TakeLoadingDatas();
  else if (!LoadStandalone())
    return;
  LongNoteInfo::ReleaseOrphans(*Notes);
  fingers_.reserve(2 * Lanes::touchCount);

  Walk.Open(Sequencer, Notes, RhythmPorts::IsMultiTempo());
  StartBattle();
  bool isMission = EnableTopScore && EnableMission && IsLogin && LoadingDatas;
  Effects().SetTopMission(isMission ? std::max(LoadingDatas->LoadedMissionValue, 0) : 0);
  Reset();
  Walk.Timing.ApplyJudgeTimming();
  if (RhythmPorts::IsMusicBattle()) RhythmPorts::BattleOnSyncStart(RhythmPorts::BattleStartSyncSeconds());
  IsLoaded = true;
}

void IngameView::ShowBackground() {
  if (!Background) return;
  auto picture = LoadingDatas ? LoadingDatas->LoadedBG : nullptr;
  if (picture) {
    Background->SetMainTexture(picture);
    IngameBackground::Fit(*Background);
  }
  Background->object()->setActive(IsLogin && picture);
}

void IngameView::TakeLoadingDatas() {
  auto& datas = *LoadingDatas;
  Song.Take(datas.LoadedAudio);
  Context = datas.LoadedContext;
  Sequencer = datas.LoadedSequencer;
  SequenceInfo = datas.LoadedSequenceInfo;
  LoadTrackInfo(0);
  Notes = datas.LoadedNotes;
  PlayNoteCount = datas.LoadedPlayNoteCount;
  Speed = datas.LoadedSpeed;
  Score = datas.LoadedScore;
  FeverTable = datas.LoadedFeverTable;
  if (RhythmPorts::IsBluetooth()) ApplyBluetoothDelay();
  Effects().SetRehearsalBPM(int32_t(datas.LoadedTempo.beatPerMinute));
}

void IngameView::LoadTrackInfo(int32_t startTick) {
  Tracks.Open(Lanes::ModeOf(SequenceInfo.type));
  PlaceLanes();
  TestPlayTime = Context->TickToSec(startTick);
}

Rect IngameView::TouchArea() const {
  Vec2 low = WidgetPosition::TouchPosToWidgetLocalPos({0, 0});
  Vec2 high = WidgetPosition::TouchPosToWidgetLocalPos({double(Screen::width()), double(Screen::height())});
  double left = std::min(TouchTrackArea.x, low.x), right = std::max(TouchTrackArea.xMax(), high.x);
  double bottom = std::min(TouchTrackArea.y, low.y);
  return {left, bottom, right - left, TouchTrackArea.yMax() - bottom};
}

// The lanes are laid out around their centres, which the track has.
void IngameView::PlaceLanes() {
  screen_ = {Screen::width(), Screen::height()};
  Walk.TouchArea = TouchArea();
  int32_t stride = Tracks.TouchTrackStride, last = Lanes::laneCount - 1;
  double width = Effects().LaneCenter(stride).x - Effects().LaneCenter(0).x;
  Lanes::Places places{Walk.TouchArea, {}, {}};
  auto column = [&](double left, double right) {
    return Rect{left, places.area.y, std::max(right - left, 0.0), places.area.height};
  };
  for (int32_t lane = 0; lane <= last; lane += stride) {
    double center = Effects().LaneCenter(lane).x;
    places.lanes.push_back(column(center - width / 2, center + width / 2));
  }
  places.sides = {column(places.area.xMin(), places.lanes.front().xMin()),
                  column(places.lanes.back().xMax(), places.area.xMax())};
  Tracks.Place(std::move(places));
}

// --- Without a loading.

namespace {

struct Chart {
  std::string path, song;
  std::optional<int32_t> startTick{};
};

Chart TestChart(IngameView::DIFFICULT_MODE mode) {
  constexpr std::string_view endings[] = {"_4.seq", "_7.seq", "_13.seq"};
  auto folder = Paths::shipped() / "test";
  return {(folder / fmt::format("music_ek_ove{}", endings[size_t(mode)])).string(),
          (folder / "music_ek_ove.a.bytes").string()};
}

// "CHART START_TICK"
std::optional<Chart> ToolChart(std::string_view arguments) {
  auto gap = arguments.rfind(' ');
  if (gap == arguments.npos) return std::nullopt;
  auto tick = arguments.substr(gap + 1);
  int32_t startTick = 0;
  auto [end, error] = std::from_chars(tick.data(), tick.data() + tick.size(), startTick);
  if (error != std::errc() || end != tick.data() + tick.size()) return std::nullopt;
  return Chart{std::string(arguments.substr(0, gap)), "", startTick};
}

// Object 1 of a chart is its song: the name of a file beside it.
std::string SongOf(const SeqContext& context, const std::string& chartPath) {
  auto* object = context.GetObject(1);
  if (!object || !object->data) return "";
  std::string name(static_cast<const char*>(object->data), size_t(object->dataLen));
  name.resize(std::min(name.size(), name.find('\0')));
  return (std::filesystem::path(chartPath).parent_path() / name).string();
}

}  // namespace

bool IngameView::LoadStandalone() {
  IsTestMode = true;
  auto chart = ToolChart(setting("play.tool"));
  IsLoadFromTool = chart.has_value();
  if (IsLoadFromTool) {
    Screen::setResolution(1136, 640, false);
  } else {
    Difficult = TestKey;
    chart = TestChart(TestKey);
  }
  auto context = std::make_shared<SeqContext>();
  auto datas = std::make_shared<IngameLoadingDatas>();
  datas->LoadedCardRandomList = Cards.Order();
  try {
    context->Open(chart->path);
    datas->TakeChart(context, Difficult, this);
  } catch (const std::exception& error) {
    DebugX::LogError("{0}", error.what());
    datas->Clear();
    context->Close();
    return false;
  }
  datas->LoadedAudio = MiniAudioCS::OpenOneshot(IsLoadFromTool ? SongOf(*context, chart->path) : chart->song, false);
  for (auto& note : *datas->LoadedNotes)
    if (IsLoadFromTool && note.ObjectId == 1 && note.Property != 0) datas->LoadedSpeed = float(note.Property) / 10;
  LoadingDatas = datas;
  int32_t startTick = chart->startTick.value_or(context->SecToTick(TestPlayTime));
  TakeLoadingDatas();
  LoadTrackInfo(startTick);
  return true;
}

void IngameView::ResyncNotes() {
  if (!Notes || !Context) return;
  for (auto& note : *Notes) note.Resync(*Context, NoteSyncSec(), CalibrationSec());
}
