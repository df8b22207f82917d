/*
 * Feeds hand-made vertex lists straight to a draw call, or whole panels to a headless game, and
 * checks the mesh, materials and drawing order that come out. For the former, Buffers holds the
 * lists, MakeDrawCall gives a call with a material, and the results are read from the MeshRenderer
 * on the call's own object. The faulty lists share one game and so its list of errors, which is
 * why a new error is counted by difference.
 */
#include "tests/widgets/stage.h"
#include "widgets/ui_draw_call.h"

namespace {

struct Buffers {
  BetterList<Vec3f> verts;
  BetterList<Vec2f> uvs;
  BetterList<Color32> cols;
  Buffers(int vertices, int colors) {
    for (int i = 0; i < vertices; ++i) verts.Add({float(i), 0, 0}), uvs.Add({0, 0});
    // Counted apart from the vertices, so that a case can hand over lists of unequal length, such
    // as 4 vertices with 3 colors.
    for (int i = 0; i < colors; ++i) cols.Add({});
  }
  void SetOn(UIDrawCall& call) const { call.Set(verts, nullptr, nullptr, uvs, cols); }
};

Ref<UIDrawCall> MakeDrawCall(std::string_view shader = "Unlit/Transparent Colored") {
  auto call = Object::create("call")->add<UIDrawCall>();
  call->material = Material::create(shader);
  return call;
}

}  // namespace

TEST(DrawCall, faultyListsShowNothingUntilTheNextGoodOnes) {
  Headless game;
  auto call = MakeDrawCall();
  struct Case {
    int vertices, colors;
    const char* error;
  } cases[] = {
      {0,      0,      "UIWidgets must fill the buffer with 4 vertices per quad. Found 0"},
      {6,      6,      "UIWidgets must fill the buffer with 4 vertices per quad. Found 6"},
      {4,      3,      "UIWidgets must fill the buffer with 4 vertices per quad. Found 4"},
      {65'000, 65'000, "Too many vertices on one panel: 65000"                           },
  };
  // 64'996 is the last multiple of four below the refused 65'000. It makes 16'249 quads of two
  // triangles, the 32'498 expected at the end.
  Buffers good(8, 8), most(64'996, 64'996);
  for (auto& c : cases) {
    // Good lists before each faulty case: the 0 triangles below are then the work of the faulty
    // lists, and their error is due again even if the last case has just reported one.
    good.SetOn(*call);
    EXPECT_EQ(call->Triangles(), 4);
    Buffers faulty(c.vertices, c.colors);
    auto errors = game.errors().size();
    for (int i = 0; i < 3; ++i) faulty.SetOn(*call);
    EXPECT_EQ(call->Triangles(), 0);
    ASSERT_EQ(game.errors().size(), errors + 1) << "told once, not in every frame";
    EXPECT_NE(game.errors().back().find(c.error), std::string::npos) << game.errors().back();
  }
  most.SetOn(*call);
  EXPECT_EQ(call->Triangles(), 32'498);
}

TEST(DrawCall, twoMeshesInTurn) {
  Headless game;
  auto call = MakeDrawCall();
  Buffers buffers(8, 8);
  std::vector<const Mesh*> meshes;
  for (int i = 0; i < 4; ++i) {
    buffers.SetOn(*call);
    meshes.push_back(call->object()->get<MeshRenderer>()->mesh.get());
  }
  // A new set of lists goes into the mesh that was not shown last, so the calls alternate between
  // two. Only the addresses are compared here.
  EXPECT_NE(meshes[0], meshes[1]);
  EXPECT_EQ(meshes[0], meshes[2]);
  EXPECT_EQ(meshes[1], meshes[3]);
  auto indices = meshes[0]->indices;
  // Two triangles a quad, which share the corners 0 and 2. The second quad repeats the pattern
  // with 4 added.
  EXPECT_EQ(std::vector(indices.begin(), indices.end()), (std::vector<uint32_t>{0, 1, 2, 2, 3, 0, 4, 5, 6, 6, 7, 4}));
}

TEST(DrawCall, shadersThatCutOff) {
  Headless game;
  struct Case {
    const char *shader, *clipped;
  } cases[] = {
      {"Unlit/Transparent Colored",               "Unlit/Transparent Colored"              },
      {"Unlit/Transparent Colored (Packed)",      "Unlit/Transparent Colored (Packed)"     },
      {"Unlit/Transparent Colored (DynamicFont)", "Unlit/Transparent Colored (DynamicFont)"},
      {"Unlit/Transparent SrcAlpha One",          "Unlit/Transparent SrcAlpha One"         },
      {"Unlit/Additive Colored",                  "Unlit/Additive Colored"                 },
      {"Unlit/Texture",                           nullptr                                  }, // has none: drawn as a whole
  };
  // Indexed by the value of the clipping itself, so the order must follow that of the enum and not
  // that of the loop below.
  constexpr const char* endings[] = {"", " (HardClip)", " (AlphaClip)", " (SoftClip)"};
  for (auto& c : cases) {
    auto call = MakeDrawCall(c.shader);
    Buffers(4, 4).SetOn(*call);
    auto& materials = call->object()->get<MeshRenderer>()->materials;
    // None comes last: it shows that the call's own material returns after clipping, and the depth
    // pass below relies on it.
    for (auto clipping : {UIDrawCall::HardClip, UIDrawCall::SoftClip, UIDrawCall::AlphaClip, UIDrawCall::None}) {
      call->clipping = clipping;
      call->clipRange = {10, 20, 50, 40};
      call->clipSoftness = {25, 0};
      // A new texture in each round, so a clipped copy of the material that kept its first texture
      // would be noticed.
      call->material->mainTexture = Texture::create(1, 1);
      call->beforeDraw();
      ASSERT_EQ(materials.size(), 1u);
      auto& drawn = *materials[0];
      EXPECT_EQ(drawn.mainTexture, call->material->mainTexture);
      if (clipping == UIDrawCall::None || !c.clipped) {
        EXPECT_EQ(materials[0], call->material);
        continue;
      }
      EXPECT_EQ(drawn.shader, std::string(c.clipped) + endings[clipping]);
      // The offset is -10 / 50 and -20 / 40, the scale one over 50 and 40. The sharpness is 50 /
      // 25 = 2 in x, and 1000 in y, where the softness is 0.
      EXPECT_EQ(drawn.textureOffset, (Vec2{-0.2, -0.5}));
      EXPECT_EQ(drawn.textureScale, (Vec2{1 / 50.0, 1 / 40.0}));
      EXPECT_EQ(std::get<Vec4>(drawn.values.at("_ClipSharpness")), (Vec4{2, 1000, 0, 0}));
    }
    call->depthPass = true;
    call->beforeDraw();
    ASSERT_EQ(materials.size(), 2u);
    EXPECT_EQ(materials[0]->shader, "Unlit/Depth Cutout");
    EXPECT_EQ(materials[0]->mainTexture, call->material->mainTexture);
    EXPECT_EQ(materials[1], call->material);
  }
}

// Of draw calls in one queue: the panel farther away first, then the older one, then its materials as they came.
TEST(DrawCall, orderAcrossPanels) {
  Stage stage;
  auto other = MakeAtlas("other");
  auto near = stage.AddPanel("near"), older = stage.AddPanel("older"), newer = stage.AddPanel("newer");
  older->object()->setLocalPosition({0, 0, 7});
  newer->object()->setLocalPosition({0, 0, 7});
  stage.AddSprite(near, "s0");
  stage.AddSprite(newer, "s1");
  stage.AddSprite(older, "s2");
  // Another atlas means another material and so a second draw call in the same panel. Its z of 90
  // does not bring it forward: "s2" came first and stays first.
  Stage::AddSprite(older->object(), other, "s3", {0, 0, 90}, {16, 8});
  auto drawn = [&] {
    stage.game.step();
    std::string names;
    // A sprite's u is a multiple of a quarter, so 750 thousandths give the 3 of "s3".
    for (auto& quad : Drawn()) names += fmt::format("{}", quad.u / 250);
    return names;
  };
  EXPECT_EQ(drawn(), "2310");
  // Now farther away than the two panels at 7, so its sprite moves from the last place to the
  // first.
  near->object()->setLocalPosition({0, 0, 8});
  EXPECT_EQ(drawn(), "0231");
}
