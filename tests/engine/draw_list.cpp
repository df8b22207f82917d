#include "engine/draw_list.h"

#include "tests/support/test.h"

// A quad joins an earlier call of its texture, unless that would put it behind what it was drawn over.
TEST(DrawList, fewCallsInTheRightOrder) {
  struct Quad {
    char texture;
    double x;  // 10 wide
  };
  struct Case {
    std::vector<Quad> quads;
    std::string calls;  // with the quads of each
    bool flat = true, orthographic = true;
  } cases[] = {
      {{{'a', 0}, {'b', 0}, {'a', 20}, {'b', 20}, {'a', 40}}, "a:024 b:13 "},
      {{{'a', 0}, {'b', 0}, {'a', 5}, {'b', 20}, {'a', 10}}, "a:0 b:13 a:24 "},
      {{{'a', 0}, {'b', 0}, {'c', 20}, {'a', 25}, {'b', 40}}, "a:0 b:14 c:2 a:3 "},
      {{{'a', 0}, {'b', 10}, {'a', 20}}, "a:02 b:1 "}, // they only touch
      {{{'a', 0}, {'b', 0}, {'a', 20}}, "a:0 b:1 a:2 ", false},
      {{{'a', 0}, {'b', 0}, {'a', 20}}, "a:0 b:1 a:2 ", true, false},
  };
  Headless game;
  std::map<char, Shared<Texture>> textures;
  for (char name : {'a', 'b', 'c'}) textures[name] = std::make_shared<Texture>();
  auto place = Object::create("place");
  auto camera = Object::create("camera")->add<Camera>();
  camera->object()->setPosition({0, 0, -500});
  camera->size = 320;
  for (auto& c : cases) {
    camera->orthographic = c.orthographic;
    DrawList list;
    list.begin(*camera);
    list.setObject(*place);
    list.setFlat(c.flat);
    for (auto& quad : c.quads)
      list.quad(textures[quad.texture], nullptr, Rect{quad.x, 0, 10, 10}, Rect{0, 0, 1, 1}, {});
    list.end();
    std::string calls;
    for (auto& call : list.calls()) {
      auto isIts = [&](auto& named) { return named.second == call.texture; };
      calls += fmt::format("{}:", std::ranges::find_if(textures, isIts)->first);
      for (int i = 0; i < call.indexCount; i += 6)
        calls += std::to_string(list.indices()[size_t(call.firstIndex + i)] / 4);
      calls += ' ';
    }
    EXPECT_EQ(calls, c.calls);
  }
}
