/*
 * Times a step of the headless game with different loads: half-transparent quads, pictures from
 * mixed sheets, a flung list and labels that change, and then the cloning of objects and the use
 * of a Ref. Each function makes its own games and fills them through MakeElement. Quads, Rows and
 * Scrolling step once before they measure, so that the first frame of a new scene stays out of the
 * numbers.
 */
#include "benchmarks/element.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "engine/gl.h"

namespace {

void Quads() {
  for (double size : {24.0, 64.0, 128.0}) {
    Headless game;
    for (int i = 0; i < 2000; ++i) {
      // 50 columns and 40 rows, from (-540, -310) to (538, 314). The spacing of 22 by 16 is less
      // than the smallest size, 24, so neighbours overlap in all three rounds.
      auto object = MakeElement({}, {i % 50 * 22 - 540.0, i / 50 * 16 - 310.0}, {size, size});
      object->add<Image>()->color = {float(i % 7) / 7, float(i % 11) / 11, 1, 0.5f};
    }
    game.step();
    screenPicture();  // the first one starts the renderer
    double collected = Measure([&] { game.step(); });
    double drawn = Measure([&] { screenPicture()->pixels(); });
    fmt::print("2,000 quads of {:>3} pixels     {:.2f} ms a frame, {:.1f} ms with its picture\n", size, 1e3 * collected,
               1e3 * drawn);
  }
}

// Each picture of a row lies over the one before it, and comes from another sheet.
void Rows() {
  Headless game;
  std::array<Shared<Sprite>, 4> sheets;
  for (auto& sheet : sheets) {
    sheet = std::make_shared<Sprite>();
    sheet->texture = Texture::create(8, 8);
    sheet->rect = {0, 0, 8, 8};
  }
  for (int i = 0; i < 125; ++i)
    for (size_t part = 0; part < sheets.size(); ++part) {
      // Sizes of 40, 32, 24 and 16, so a rim of each picture stays visible. Places are 44 apart
      // and don't touch, so drawing sheet by sheet would give the same picture as drawing place by
      // place.
      double size = 40 - 8 * double(part);
      auto object = MakeElement({}, {i % 25 * 44 - 530.0, i / 25 * 44 - 100.0}, {size, size});
      object->add<Image>()->sprite = sheets[part];
    }
  game.step();
  double frame = Measure([&] { game.step(); });
  fmt::print("500 pictures of 4 sheets       {:.2f} ms a frame, {} draw calls\n", 1e3 * frame, game.draws().size());
}

void Scrolling() {
  Headless game;
  auto view = MakeElement({}, {}, {600, 600}), content = MakeElement(view, {}, {600, 50'000});
  view->add<Image>();
  view->add<Mask>();
  auto scroll = view->add<ScrollView>();
  scroll->content = content;
  scroll->slowing = 1;
  for (int i = 0; i < 500; ++i) {
    // Row centres run from -24,950 to 24,950, which fills the content's height of 50,000 with 500
    // rows and gaps of 10.
    auto row = MakeElement(content, {0, i * 100 - 24'950.0}, {580, 90});
    row->add<Image>();
    MakeElement(row, {}, {500, 60})->add<Label>()->text = fmt::format("row {}", i);
  }
  game.step();
  double frame = Measure([&] {
    // Flings the list again once it has nearly stopped, in a direction chosen by the half it is
    // in, so that the measured frames are of a moving list.
    if (std::abs(scroll->velocity.y) < 1) scroll->velocity.y = scroll->normalized().y < 0.5 ? -3000 : 3000;
    game.step();
  });
  fmt::print("scroll view of 500, flung      {:.2f} ms a frame\n", 1e3 * frame);
}

void Texts() {
  Headless game;
  std::vector<Ref<Label>> labels;
  for (int i = 0; i < 200; ++i)
    labels.push_back(MakeElement({}, {i % 10 * 110 - 500.0, i / 10 * 30 - 300.0}, {110, 30})->add<Label>());
  int round = 0;
  double frame = Measure([&] {
    ++round;
    // The round is part of the text, so each label really changes in each frame.
    for (size_t i = 0; i < labels.size(); ++i) labels[i]->text = fmt::format("{} of {}", i, round);
    game.step();
  });
  fmt::print("200 texts changed              {:.2f} ms a frame\n", 1e3 * frame);
}

void Objects() {
  Headless game;
  auto popup = MakeElement({}, {}, {600, 400});
  for (int i = 0; i < 299; ++i) MakeElement(popup, {}, {50, 50})->add<Image>();
  // The copy is destroyed within the timing, or copies would pile up in the game.
  double clone = Measure([&] { popup->clone()->destroyNow(); });
  fmt::print("clone of 300 objects           {:.2f} ms, with its end\n", 1e3 * clone);

  double uses = Measure([&] {
    int active = 0;
    for (int i = 0; i < 1'000'000; ++i) active += popup->activeSelf();
    if (active != 1'000'000) throw std::logic_error("the popup went away");
  });
  fmt::print("1,000,000 uses of a Ref        {:.2f} ms\n", 1e3 * uses);
}

Bench x{"engine", [] {
          Quads();
          Rows();
          Scrolling();
          Texts();
          Objects();
        }};

}  // namespace
