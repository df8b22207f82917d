/*
 * Hands out the entries of a fixed list and takes them back. NextIndex only finds a free entry;
 * ShowCache switches it on and marks it used, and HideCache undoes both. An entry's use_ and its
 * place in visibledList_ must change together, since RemainCount is worked out from the list.
 * whenCreated gives the entries their index and owner, and image entries find their shared sprites
 * through that owner.
 */
#include "ui/pool/pool.h"

#include "foundation/format.h"

COMPONENT(PoolCache)
COMPONENT(Pool)
COMPONENT(GraphicCache)
COMPONENT(GraphicPool)
COMPONENT(ImagePool)
COMPONENT(ImageCache)
COMPONENT(AnimatedImagePool)
COMPONENT(AnimatedImageCache)

// --- PoolCache

void PoolCache::SetUse(bool use) {
  static int64_t uniqueKeyCounter = 0;
  // Pools share the counter. Only the step from free to used draws a number, so showing a used
  // entry again keeps its key, and 0 means never used.
  if (use && !use_) uniqueKey_ = ++uniqueKeyCounter;
  use_ = use;
}

std::string PoolCache::ToString() const {
  return Text::Format("{{Type:{0}, Index:{1}, UniqueKey:{2}, Used:{3}}}", typeOf().name, index_, uniqueKey_, use_);
}

// --- Pool

void Pool::whenCreated() {
  Super::whenCreated();
  visibledList_.Reserve(Count());
  for (int i = 0; i < Count(); ++i) {
    if (!pool[size_t(i)]) continue;
    pool[size_t(i)]->index_ = i;
    pool[size_t(i)]->pool_ = this;
    // An entry that nobody has taken yet is just switched off by this; the list isn't touched.
    HideCache(i);
  }
}

Ref<PoolCache> Pool::operator[](int index) const {
  return index >= 0 && index < Count() ? pool[size_t(index)] : nullptr;
}

int Pool::NextIndex() {
  // One round at most, passing over empty slots. With 3 entries, the counter at 2 and entry 2 in
  // use, it goes to 3, wraps to 0 and tries entry 0. The counter stays on the entry found, so
  // asking twice without ShowCache in between gives the same index.
  for (int tries = 0; tries < Count(); ++tries) {
    if (nextIndexCounter_ >= Count()) nextIndexCounter_ = 0;
    auto& entry = pool[size_t(nextIndexCounter_)];
    if (entry && !entry->use_) return nextIndexCounter_;
    ++nextIndexCounter_;
  }
  Log::write(LogLevel::Warning,
             fmt::format("GRAHPIC_POOL_WARN:TOO_MANY_USING_CACHE:{}, POOL_COUNT:{}", typeOf().name, Count()));
  return -1;
}

Ref<PoolCache> Pool::ShowCache(int index) {
  auto entry = Pool::operator[](index);
  if (!entry) return {};
  entry->Show();
  if (!entry->use_) {
    entry->SetUse(true);
    visibledList_.AddLast(entry);
  }
  return entry;
}

bool Pool::HideCache(int index) {
  auto entry = Pool::operator[](index);
  if (!entry) return false;
  // Runs for a free entry too, which whenCreated relies on; only the result tells whether it was
  // in use.
  entry->Hide();
  if (!entry->use_) return false;
  entry->SetUse(false);
  visibledList_.Remove(entry);
  return true;
}

void Pool::HideAll() {
  // Walks the pool and not visibledList_, because HideCache removes from that list on the way.
  for (int i = 0; i < Count(); ++i)
    if (pool[size_t(i)] && pool[size_t(i)]->use_) HideCache(i);
}

std::string Pool::ToString() const {
  return Text::Format("{{Type:{0}, Name:{1}, Count:{2}, Remain:{3}}}", typeOf().name, object()->name, Count(),
                      RemainCount());
}

// --- Pictures and clips

Ref<GraphicCache> GraphicPool::ShowCache(int index, Vec2 position) {
  auto entry = ShowCache(index).as<GraphicCache>();
  if (entry) entry->object()->setAnchoredPosition(position);
  return entry;
}

static std::string setText(Ref<SpritesComponent> sprites) { return sprites ? sprites->spriteListName : ""; }

std::string ImagePool::ToString() const {
  return Text::Format("{{{0}, Sprites:{1}}}", Super::ToString(), setText(sprites));
}

Ref<SpritesComponent> ImageCache::SharedSprites() const {
  auto images = OwnPool().as<ImagePool>();
  return images ? images->sprites : nullptr;
}

void ImageCache::SetSpriteIndex(int index) {
  auto sprites = SharedSprites();
  // The index starts at -1, so a first call with 0 gets through. Without shared sprites it isn't
  // remembered, and a later call can still apply it.
  if (!sprites || index == spriteIndex_) return;
  spriteIndex_ = index;
  if (auto image = Image()) image->sprite = sprites->GetSpriteCache(index).sprite;
}

std::string ImageCache::ToString() const {
  return Text::Format("{{{0}, SharedSprites:{1}, SpriteIndex:{2}}}", PoolCache::ToString(), setText(SharedSprites()),
                      spriteIndex_);
}

void AnimatedImageCache::SetAnimationIndex(int index) {
  if (!anims || index == animIndex_) return;
  animIndex_ = index;
  anims->SetClip(index);
}

bool AnimatedImageCache::Play() const { return AnimationClips::IsValid(anims) && anims->Ani()->isPlaying(); }
void AnimatedImageCache::SetPlay(bool play) {
  if (!AnimationClips::IsValid(anims)) return;
  if (play)
    EngineExtension::ForcePlay(anims->Ani(), true);
  else
    EngineExtension::ForceStop(anims->Ani(), false);
}

std::string AnimatedImageCache::ToString() const {
  return Text::Format("{{{0}, Anims:{1}, AnimationIndex:{2}, Play:{3}}}", Super::ToString(),
                      anims ? anims->object()->name : "", animIndex_, Play());
}
