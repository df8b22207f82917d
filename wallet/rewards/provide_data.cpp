#include "wallet/rewards/provide_data.h"

#include "foundation/log.h"
#include "net/guarded.h"

namespace {

template <class T>
std::vector<T> ListOf(const ProvideData& reward) {
  if (reward.Context().isNull()) return {};
  try {
    return fromJson<std::vector<T>>(reward.Context());
  } catch (const JsonError& error) {
    DebugX::LogError("The reward {0} of {1} can't be read: {2}", int32_t(reward.PaymentCat()), reward.Tag(),
                     PlaceOf("context", error));
    return {};
  }
}

}  // namespace

std::vector<Card> ProvideData::ToCard() const { return ListOf<Card>(*this); }
std::vector<ConsumableItemCount> ProvideData::ToConsumableItem() const { return ListOf<ConsumableItemCount>(*this); }
std::vector<ProfileContext> ProvideData::ToProfile() const { return ListOf<ProfileContext>(*this); }
std::vector<LiveThemeCardContext> ProvideData::ToLiveThemeCard() const { return ListOf<LiveThemeCardContext>(*this); }
std::vector<SoundContext> ProvideData::ToSound() const { return ListOf<SoundContext>(*this); }
std::vector<VideoContext> ProvideData::ToVideo() const { return ListOf<VideoContext>(*this); }
std::vector<MyLobbyBgContext> ProvideData::ToMyLobbyBg() const { return ListOf<MyLobbyBgContext>(*this); }
std::vector<PointRewardSelectContext> ProvideData::ToPointRewardSelect() const {
  return ListOf<PointRewardSelectContext>(*this);
}
std::vector<ArtistPackContext> ProvideData::ToAritstPack() const { return ListOf<ArtistPackContext>(*this); }

std::string ProvideData::ToString() const { return toText(*Account); }
