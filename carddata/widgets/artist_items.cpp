#include "carddata/widgets/artist_items.h"

#include "carddata/rules/profile_places.h"

static Ref<Object> Copy(const Ref<Object>& type, const Ref<Object>& parent, const std::string& name, Vec2 at) {
  auto item = type->clone(parent);
  item->name = name;
  item->setLocalScale({1, 1, 1});
  item->setAnchoredPosition(at);
  item->setActive(true);
  return item;
}

void ArtistItems::Fill(const Look& look, const Contents& contents) {
  Clear();
  auto artist = look.eachArtist->object();
  look.itemType->setActive(false);
  artist->setActive(false);
  look.base->setAnchoredPosition({look.base->anchoredPosition().x, look.firstItem});
  auto places = PlaceProfiles(contents.count, contents.continuesArtist, look.columns);
  for (int32_t i = 0; i < contents.count; ++i) {
    auto& place = places[size_t(i)];
    isLastRowFull_ = place.column + 1 == look.columns;
    moreHeight_ = look.interval.y * place.row + double(look.artistInterval) * place.section;
    auto item = Copy(look.itemType, look.base, std::to_string(i), {look.interval.x * place.column, -moreHeight_});
    items_.push_back(item);
    contents.made(i, item);
    if (!place.isFirst) continue;
    auto name = Copy(artist, look.contents, fmt::format("EachArtist{}", i),
                     {artist->anchoredPosition().x, look.firstArtist - moreHeight_});
    names_.push_back(name);
    if (contents.named) contents.named(i, name->get<EachArtist>());
  }
}

void ArtistItems::Clear() {
  for (auto* made : {&items_, &names_})
    for (auto& object : *made) EngineExtension::Destroy(object);
  *this = {};
}
