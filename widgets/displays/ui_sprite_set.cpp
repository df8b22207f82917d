/*
 * Lends out pooled sprites by key, frame by frame. BeginUpdate clears the marks, each Render call
 * finds or takes an entry for its key and marks it, and EndUpdate hides and gives back what stayed
 * unmarked. A key that is used in successive frames therefore keeps its sprite, and with it the
 * time and picture of its animation.
 */
#include "widgets/displays/ui_sprite_set.h"

#include "foundation/format.h"
#include "foundation/log.h"
#include "widgets/kit/widget_math.h"

COMPONENT(UISpriteSet)

// --- Its sprites.

void UISpriteSet::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!Atlas) DebugX::LogError("{0} has no atlas", object()->path());
  // Happens once, so a name put in later must already contain the prefix.
  for (auto& name : SpriteNames) name = SpriteNamePrefix + name.Text();
  OnMakePool();
}

void UISpriteSet::OnMakePool() {
  pool_.Allocator = [this](Pool& pool) { return MakeSprite(pool); };
  pool_.Reserve(SpriteMaxCount);
}

UISpriteSet::SpriteCache UISpriteSet::MakeSprite(const Pool& pool) const {
  auto made = Object::create(Text::Format("{0}_s{1:D3}", object()->name, pool.Count()));
  made->setActive(false);
  // ObjectBase goes before Panel, and without both the sprites stand below this object. Layer and
  // parent are set only here, so a base changed later doesn't move sprites already made.
  auto base = ObjectBase ? ObjectBase : Panel ? Panel->object() : object();
  made->layer = base->layer;
  made->setParent(base);
  auto sprite = made->add<UISprite>();
  sprite->SetAtlas(Atlas);
  if (auto first = Atlas ? Atlas->SpriteAt(0) : nullptr) sprite->SetSpriteName(first->name);
  sprite->pivot = SpritePivot;
  return {.sprite = sprite};
}

// --- A frame.

void UISpriteSet::BeginUpdate() {
  for (auto node = pool_.First(); node; node = node->Next()) node->Value.use = false;
}

void UISpriteSet::EndUpdate() {
  for (auto node = pool_.Last(); node;) {
    // Read first, since the node may leave the list below.
    auto before = node->Previous();
    if (!node->Value.use) {
      if (auto& sprite = node->Value.sprite) sprite->object()->setActive(false);
      pool_.Remove(node);
    }
    node = before;
  }
}

UISpriteSet::SpriteCache& UISpriteSet::GetSpriteCache(int32_t key) {
  for (auto node = pool_.First(); node; node = node->Next()) {
    // An entry whose sprite was destroyed doesn't count; the key gets another one.
    if (node->Value.key != key || !node->Value.sprite) continue;
    node->Value.use = true;
    return node->Value;
  }
  auto& entry = pool_.AllocLast()->Value;
  if (!entry.sprite) entry = MakeSprite(pool_);  // somebody has destroyed it
  entry.sprite->object()->setActive(true);
  entry.key = key;
  entry.use = true;
  return entry;
}

Ref<UISprite> UISpriteSet::RenderSprite(int32_t key, Vec2 pos, double w, double h, int32_t sprIdx, int32_t depth) {
  auto& entry = GetSpriteCache(key);
  entry.sprIdx = sprIdx;
  entry.sprite->SetSpriteName(SpriteNames.at(size_t(sprIdx)));
  entry.sprite->depth = depth;
  entry.sprite->object()->setLocalPosition({pos.x, pos.y, 1});
  entry.sprite->object()->setLocalScale({w, h, 1});
  return entry.sprite;
}

Ref<UISprite> UISpriteSet::RenderSpriteAutoAnim(int32_t key, Vec2 pos, double w, double h, double fps, int32_t depth) {
  auto count = int32_t(SpriteNames.size());
  if (count < 2) throw InvalidOperation(fmt::format("ERROR: spriteset animate error. sprite len = {}", count));
  auto& entry = GetSpriteCache(key);
  if (fps > 0) {
    auto period = float(1 / fps);
    entry.deltaTime += float(Time::delta());
    // At 10 fps the period is 0.1 s: 0.08 plus a frame of 0.03 makes 0.11, the next picture comes
    // and 0.01 is kept. One call moves on by one picture at most.
    if (entry.deltaTime > period) {
      entry.deltaTime -= period;
      entry.sprIdx = (entry.sprIdx + 1) % count;
    }
  }
  return RenderSprite(key, pos, w, h, entry.sprIdx, depth);
}

Rect UISpriteSet::CalcSpriteUV(int32_t sprIdx, double xMinOffset, double yMinOffset, double xMaxOffset,
                               double yMaxOffset) const {
  // An index outside SpriteNames throws; only a missing atlas or sprite gives the empty rectangle.
  auto sprite = Atlas ? Atlas->GetSprite(SpriteNames.at(size_t(sprIdx))) : nullptr;
  if (!sprite) return {};
  return Atlas->ToTexCoords(AddEdges(sprite->outer, FromEdges(xMinOffset, yMinOffset, xMaxOffset, yMaxOffset)));
}
