/*
 * Checks the caches that gather an object's parts, such as graphic, animation, label or button,
 * behind one handle. A layout or a constructor binds a cache to an object; its calls then switch
 * parts on and off, write texts and play clips. Parts may be absent and the object may die, and
 * the calls must bear both. AnimationAutoHide has to be asked again until the clip is over, as it
 * hides nothing before that.
 */
#include "ui/ui_cache.h"

#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

class Dialog : public Component {
 public:
  UICache effect;
  ButtonCache btnBuy;
  // The layout binds by these names: its children effect and btnBuy go to the fields called the
  // same.
  FIELDS(Dialog, Component, effect, btnBuy)
};
COMPONENT(Dialog)

const ResourceFiles& files() {
  // Made on the first call and kept for the rest of the run. In shine, scale.x rises from 1 to 2
  // in one second, so the scale tells the time played: 1.5 means half a second.
  static const ResourceFiles files{
      {"clips/shine.clip",      "length 1\nself scale.x 0:1 1:2"},
      {"clips/other.clip",      "length 1  wrap Hold"           },
      {"layouts/Dialog.layout", R"(Dialog  Dialog
  effect  Image Animation clip=shine clips=shine;other autoPlay=false
  btnBuy  Image Button
    Base
      Box  Image
      Disabled  Image active=false
      Text  Label text=Buy
      Price  Image
        Text  Label text=100
      Sweep  Animation
)"               }
  };
  return files;
}

}  // namespace

TEST(ButtonCache, boundByALayoutAndCloned) {
  files();
  Headless game;
  // The clone's cache must point into the clone and not back at the first dialog, hence the same
  // checks on both roots.
  auto first = Layouts::make("Dialog"), second = first->clone();
  for (auto& root : {first, second}) {
    auto& btnBuy = root->get<Dialog>()->btnBuy;
    EXPECT_EQ(btnBuy.gameObject, root->find("btnBuy"));
    EXPECT_EQ(btnBuy.label, root->find("btnBuy/Base/Text")->get<Label>());
    EXPECT_EQ(btnBuy.Text() + " " + btnBuy.Price(), "Buy 100");
    EXPECT_FALSE(btnBuy.IsSweep());
    btnBuy.SetIsSweep(true);
    EXPECT_TRUE(root->find("btnBuy/Base/Sweep")->activeSelf());
    btnBuy.SetInteractable(false);
    EXPECT_FALSE(btnBuy.Interactable() || btnBuy.box->object()->activeSelf());
    EXPECT_TRUE(btnBuy.disabled->object()->activeSelf());
    btnBuy.SetInteractable(true);
    EXPECT_TRUE(btnBuy.Interactable() && btnBuy.box->object()->activeSelf());
    EXPECT_FALSE(btnBuy.disabled->object()->activeSelf());
  }
}

TEST(ButtonCache, everyPartMayBeMissing) {
  Headless game;
  // Parts may lie right under the button or under Base. With the empty name nothing is left out,
  // which makes 2 x 8 cases.
  for (std::string base : {"", "Base/"})
    for (std::string missing : {"", "Box", "Disabled", "Text", "Price", "Price/Text", "Sweep", "Button"}) {
      SCOPED_TRACE(base + missing);
      auto object = Object::create("btn");
      if (missing != "Button") object->add<Button>();
      auto above = base.empty() ? object : Object::create("Base", object);
      // The pointer is null and serves just to carry the type T.
      auto add = [&]<class T>(std::string_view path, T*) {
        if (missing == path) return;
        auto slash = path.find('/');
        auto parent = slash == path.npos ? above : above->find(path.substr(0, slash));
        // Without a slash, npos + 1 wraps to 0 and the whole path is the name. A missing Price
        // gives no parent, so its Text is left out too.
        if (parent) Object::create(path.substr(slash + 1), parent)->template add<T>();
      };
      add("Box", (Image*)nullptr), add("Disabled", (Image*)nullptr), add("Text", (Label*)nullptr);
      add("Price", (Image*)nullptr), add("Price/Text", (Label*)nullptr), add("Sweep", (Animation*)nullptr);

      ButtonCache btn(object);
      btn.SetText("Buy"), btn.SetPrice("100"), btn.SetInteractable(false), btn.SetIsSweep(true);
      EXPECT_EQ(btn.Text(), missing == "Text" ? "" : "Buy");
      EXPECT_EQ(btn.Price(), missing.starts_with("Price") ? "" : "100");
      EXPECT_EQ(btn.IsSweep(), missing != "Sweep");
      EXPECT_EQ(btn.Interactable(), false);
      btn.SetInteractable(true);
      EXPECT_EQ(btn.Interactable(), missing != "Button");
      EXPECT_EQ(bool(btn.box), missing != "Box");
      EXPECT_EQ(bool(btn.disabled), missing != "Disabled");
    }
}

TEST(UICache, diesWithItsObject) {
  Headless game;
  auto object = Object::create("Icon", {}, true);
  object->add<Image>();
  UICache icon(object);
  EXPECT_EQ(icon.ToString(), "{GO:Icon, TRANS:Icon, G:Image, RT:Icon, ANIM:null, A_S:null}");
  // Due after one second: alive at 0.5, gone at 1.5, when the references in the cache read as
  // null.
  UICache::Destroy(icon, 1);
  game.run(0.5);
  EXPECT_TRUE(icon && UICache::IsValid(icon) && icon.graphic);
  game.run(1);
  EXPECT_FALSE(icon || UICache::IsValid(icon) || icon.graphic);
  EXPECT_EQ(icon.ToString(), "{GO:null, TRANS:null, G:null, RT:null, ANIM:null, A_S:null}");
  icon.AnimationPlayAndShow(true, true);
  icon.Rebuild(true);
  EXPECT_FALSE(icon.AnimationAutoHide());
  UICache::Destroy(icon);
}

TEST(UICache, showsAnEffectWhileItsClipRuns) {
  files();
  Headless game;
  auto& effect = Layouts::make("Dialog")->get<Dialog>()->effect;
  auto scale = [&] { return effect.gameObject->localScale().x; };
  ASSERT_TRUE(effect.DefaultAnimState());
  EXPECT_EQ(effect.DefaultAnimState()->clip->name, "shine");

  effect.AnimationPlayAndShow(false, false);
  EXPECT_FALSE(effect.gameObject->activeSelf() || effect.AnimationAutoHide());
  effect.AnimationPlayAndShow(true, false);
  game.run(0.5);
  double before = scale();
  EXPECT_GT(before, 1.2);
  effect.AnimationPlayAndShow(true, false);  // runs on
  EXPECT_EQ(scale(), before);
  EXPECT_FALSE(effect.AnimationAutoHide());
  effect.AnimationPlayAndShow(true, true);
  EXPECT_EQ(scale(), 1);
  // A number in place of the flag gives the starting point: 0.9 puts the scale at 1.9, and 0.2 s
  // later the clip is over.
  effect.AnimationPlayAndShow(true, 0.9);
  EXPECT_GT(scale(), 1.8);
  game.run(0.2);
  EXPECT_TRUE(effect.AnimationAutoHide());
  EXPECT_FALSE(effect.gameObject->activeSelf());

  effect.ChangeAnim("missing");
  EXPECT_EQ(effect.DefaultAnimState()->clip->name, "shine");
  effect.ChangeAnim("other");  // goes on after its end
  EXPECT_EQ(effect.DefaultAnimState()->clip->name, "other");
  effect.AnimationPlayAndShow(true, true);
  game.run(0.9);
  EXPECT_FALSE(effect.AnimationAutoHide());
  game.run(0.2);
  // A Hold clip plays on past its end, so hiding goes by the clip's length: not yet at 0.9 s, but
  // at 1.1 s.
  EXPECT_TRUE(effect.animation->isPlaying());
  EXPECT_TRUE(effect.AnimationAutoHide());

  effect.animation->clip = nullptr;
  // Shows the object that AnimationAutoHide has hidden, even while the player has no clip.
  effect.Rebuild(true);
  EXPECT_TRUE(effect.gameObject->activeSelf());
  effect.animation->clip = Resources::load<Clip>("shine");
  EXPECT_EQ(effect.DefaultAnimState()->clip->name, "shine");  // given to the player afterwards
}
