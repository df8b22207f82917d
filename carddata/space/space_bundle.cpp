#include "carddata/space/space_bundle.h"

#include "content/loading/zip_file.h"

namespace {

Vec3 ToVec3(const SpacePlan::Place& place) { return {double(place.x), double(place.y), double(place.z)}; }

Ref<Object> Part(const std::string& name, const Ref<Object>& parent) {
  auto part = Object::create(name, parent);
  part->layer = parent->layer;
  return part;
}

void Show(const SpacePlan::Picture& picture, const Shared<Texture>& texture, const Ref<Object>& variant) {
  auto object = Part(picture.file, variant);
  object->setLocalPosition(ToVec3(picture.middle));
  object->setLocalScale({double(picture.width) / texture->width, double(picture.height) / texture->height, 1});
  object->add<SpriteRenderer>()->sprite = WholeOf(texture, 1);
}

}  // namespace

Shared<Sprite> WholeOf(Shared<Texture> texture, double pixelsPerUnit) {
  auto sprite = std::make_shared<Sprite>();
  sprite->rect = {0, 0, double(texture->width), double(texture->height)};
  sprite->texture = std::move(texture);
  sprite->pixelsPerUnit = pixelsPerUnit;
  return sprite;
}

SpaceBundle::SpaceBundle(const std::filesystem::path& file, const std::string& name) : name_(name) {
  ZipFile archive(file);
  auto read = [&](const std::string& wanted) {
    auto entry = std::ranges::find(archive.Entries(), wanted, &ZipFile::Entry::name);
    if (entry == archive.Entries().end()) throw ZipFile::Damaged(fmt::format("{} has no {}", file.string(), wanted));
    return archive.ReadAll(size_t(entry - archive.Entries().begin()));
  };
  plan_ = fromText<SpacePlan>(read(name + ".json"));
  std::ranges::stable_sort(plan_.variants, {}, &SpacePlan::Variant::from);
  for (auto& variant : plan_.variants)
    for (auto& picture : variant.pictures) {
      auto [place, isNew] = pictures_.try_emplace(picture.file);
      if (!isNew) continue;
      auto bytes = read(picture.file);
      place->second = Texture::decode(std::as_bytes(std::span(bytes)));
      if (!place->second) throw ZipFile::Damaged(fmt::format("{} of {} is no picture", picture.file, file.string()));
    }
}

Ref<Object> SpaceBundle::Create(const Ref<Object>& parent) const {
  auto space = Part(name_, parent);
  auto controller = space->add<SpaceController>();
  for (auto& variant : plan_.variants) {
    auto object = Part(fmt::format("from {}", variant.from), space);
    for (auto& picture : variant.pictures) Show(picture, pictures_.at(picture.file), object);
    controller->infos.push_back({object, SpaceController::Hour(variant.from)});
  }
  Part("Artist", space)->setLocalPosition(ToVec3(plan_.artist));
  return space;
}
