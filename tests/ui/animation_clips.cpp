/*
 * Plays clips from resource files on a layout and checks that choosing a clip by index doesn't
 * start it. It also checks that events fired by a playing clip reach both the EventListener
 * delegate and the Lamp named in the layout. The list is lose;win, so index 1 means win.
 */
#include "ui/animation_clips.h"

#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

class Lamp : public Component, public AnimationEventListener {
 public:
  int flashes = 0;
  void OnAnimationEvent() override { ++flashes; }
  FIELDS(Lamp, Component)
};
COMPONENT(Lamp)

}  // namespace

TEST(AnimationClips, selectsAndTellsOfEvents) {
  ResourceFiles files{
      {"clips/win.clip",     "length 1\ncall 0.2 OnEvent 4\ncall 0.3 OnTrigger"},
      {"clips/lose.clip",    "length 1"                                        },
      {"layouts/End.layout",
       "End  AnimationClips animation=self AnimationEvent listener=@Lamp Animation clips=lose;win "
       "autoPlay=false\n  Lamp  Lamp"                                          }
  };
  Headless game;
  auto root = Layouts::make("End");
  auto clips = root->get<AnimationClips>();
  ASSERT_TRUE(AnimationClips::IsValid(clips));
  EXPECT_EQ(clips->AniClips().size(), 2u);
  std::string heard;
  clips->EventListener.add([&](int index) { heard += fmt::format("{} ", index); });

  clips->SetSelectedIndex(1);
  game.run(0.5);
  EXPECT_EQ(clips->Ani()->clip, clips->AniStates()[1].clip);
  EXPECT_EQ(heard, "");  // selecting plays nothing
  // Both calls of the clip, at 0.2 and 0.3, fall within the 0.5 run below.
  EngineExtension::ForcePlay(clips->Ani(), true);
  game.run(0.5);
  EXPECT_EQ(heard, "4 ");
  EXPECT_EQ(root->find("Lamp")->get<Lamp>()->flashes, 1);

  for (int outside : {-1, 2}) {
    // On either side of the list the index is stored as given, while the Animation keeps its last
    // clip.
    clips->SetClip(outside);
    EXPECT_EQ(clips->SelectedIndex(), outside);
    EXPECT_EQ(clips->Ani()->clip->name, "win");
  }
  clips->RemoveAllEvents();
  clips->OnEvent(4);
  EXPECT_EQ(heard, "4 ");
  EXPECT_FALSE(AnimationClips::IsValid(nullptr));
  EXPECT_FALSE(AnimationClips::IsValid(Object::create("Bare")->add<AnimationClips>()));
}
